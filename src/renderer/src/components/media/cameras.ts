/*
 * Finds the cameras of the computer and wraps a chosen one as a live slide or as an item of the
 * running order. Listing asks for access first, then opens a camera briefly, then enumerates.
 */
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { LiveSource, Slide } from '#core/slide.ts'
import type { Translator } from '#i18n/index.ts'
import { newItemId } from '../../utils/ids.ts'

export type Camera = Required<LiveSource>

export async function listCameras(t: Translator): Promise<Camera[] | 'refused'> {
  try {
    if (!(await window.api.cameraAccess())) return 'refused'
    // Devices have names only after one of them has been opened.
    const probe = await navigator.mediaDevices.getUserMedia({ video: true, audio: false })
    // The probe's tracks are stopped at once; otherwise the camera would stay in use after the
    // listing.
    for (const track of probe.getTracks()) track.stop()
    return (await navigator.mediaDevices.enumerateDevices())
      .filter(({ kind, deviceId }) => kind === 'videoinput' && deviceId)
      .map(({ deviceId, label }, index) => ({
        deviceId,
        label: label || t('liveInput.unnamed', { n: index + 1 }),
      }))
  } catch (error) {
    // No camera at all is an empty list, not a refusal. Any other failure is answered as refused.
    if (error instanceof Error && error.name === 'NotFoundError') return []
    console.warn('Camera access failed', error)
    return 'refused'
  }
}

export const liveSlide = (id: string, label: string, live: Camera): Slide => ({
  id,
  label,
  lines: [],
  kind: 'live',
  live,
})

export function liveItem(camera: Camera, title: string): ServiceItem {
  return { id: newItemId(), type: 'live', title, slides: [liveSlide(`live-${newItemId()}`, title, camera)] }
}
