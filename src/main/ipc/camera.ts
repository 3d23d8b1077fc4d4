import type { SystemPreferences } from 'electron'
import type { MainContext } from '../context.ts'

type CameraPermission = Pick<SystemPreferences, 'getMediaAccessStatus' | 'askForMediaAccess'>

/** `permission` is null where the system has no question of its own to ask: everywhere but on macOS. */
export function registerCameraIpc(
  ctx: Pick<MainContext, 'handle'>,
  permission: CameraPermission | null,
): void {
  ctx.handle('camera-access', () => {
    if (!permission) return true
    const status = permission.getMediaAccessStatus('camera')
    return status === 'not-determined' ? permission.askForMediaAccess('camera') : status === 'granted'
  })
}
