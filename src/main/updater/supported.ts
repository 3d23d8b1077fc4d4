export interface UpdateEnv {
  isPackaged: boolean
  isDev: boolean
  platform: NodeJS.Platform
  appImage?: string | undefined
  disabled?: string | undefined
}

/** On Linux only an AppImage can replace itself. */
export function updatesSupported({ isPackaged, isDev, platform, appImage, disabled }: UpdateEnv): boolean {
  return isPackaged && !isDev && disabled !== '1' && (platform !== 'linux' || Boolean(appImage))
}
