const UNUSED_FEATURES = [
  'Translate',
  'MediaRouter',
  'OptimizationHints',
  // The browser's own pages, which cost a second of processor time at every start.
  'PreloadTopChromeWebUI',
  'InitialWebUI',
  'WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
]

const ALWAYS = [
  '--remote-debugging-pipe',
  '--no-startup-window',
  '--keep-alive-for-test',
  // Without these two a page loads neither its modules from files nor anything from a custom scheme.
  '--allow-file-access-from-files',
  '--disable-web-security',
  '--autoplay-policy=no-user-gesture-required',
  '--disable-backgrounding-occluded-windows',
  '--disable-renderer-backgrounding',
  '--disable-background-timer-throttling',
  '--disable-back-forward-cache',
  '--disable-dev-shm-usage',
  // None of a browser's own business: no questions, no accounts, no network.
  '--no-first-run',
  '--no-default-browser-check',
  '--hide-crash-restore-bubble',
  '--password-store=basic',
  '--use-mock-keychain',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-component-extensions-with-background-pages',
  '--disable-extensions',
  '--disable-sync',
  `--disable-features=${UNUSED_FEATURES.join()}`,
  '--no-proxy-server',
  '--host-resolver-rules=MAP * ~NOTFOUND , EXCLUDE 127.0.0.1 , EXCLUDE localhost',
  ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
]

/** Keeps the warning about switches off the windows, and the hint how to leave full screen off the outputs. */
const HEADED = ['--kiosk']
const HEADLESS = ['--headless', '--screen-info={1600x900 label=Operator}{1920x1080 label=Projector}']

export const hasDisplay = (): boolean =>
  process.platform !== 'linux' || Boolean(process.env.DISPLAY || process.env.WAYLAND_DISPLAY)

export const asksForHeadless = (args: string[]): boolean => args.some((arg) => /^--headless(=|$)/.test(arg))

const given = process.argv.slice(2).filter((arg) => arg.startsWith('--'))

export const switchValue = (name: string): string | undefined =>
  given.findLast((arg) => arg.startsWith(`${name}=`))?.slice(name.length + 1)

export const isHeadless = asksForHeadless(given) || !hasDisplay()

/** Of two equal switches the later one holds. */
export const WINDOW_SWITCHES = [...ALWAYS, ...(isHeadless ? HEADLESS : HEADED), ...given]

export const OFFSCREEN_SWITCHES = [
  ...ALWAYS,
  ...given.filter((arg) => !/^--(remote-debugging-port|screen-info)=/.test(arg)),
  '--headless',
  '--mute-audio',
]
