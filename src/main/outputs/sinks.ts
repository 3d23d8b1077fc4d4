/*
 * Makes the sink for each configured output according to its target. Display, window and NDI
 * outputs get an Electron window with an `OutputPage` around it, opened by `openPage` and then
 * handed to the sink; a browser output is built from the feed server without a window here. The
 * open pages are remembered with their configs until their windows close, so that stage pages can
 * be loaded again when their captions change.
 */
import { Worker } from 'node:worker_threads'
import { app, BrowserWindow, screen, type BrowserWindowConstructorOptions } from 'electron'
import { PRODUCT_NAME } from '#core/brand/product.ts'
import { outputHasAlpha, targetOf, type OutputConfig } from '#core/outputs/config.ts'
import { compact } from '#core/parse.ts'
import type { Translator } from '#i18n/index.ts'
import type { RendererLocation } from '../security/trust.ts'
import { loadPage, sandboxedPage, WINDOW_ICON, workerFile } from '../shell/bundle.ts'
import { createBrowserOutput, type OutputFeedServer } from './browser-sink.ts'
import { installedNdi } from './ndi/installed.ts'
import { createNdiOutput } from './ndi/ndi-sink.ts'
import { offThreadUnpremultiply } from './ndi/off-thread.ts'
import { OutputPage } from './output-page.ts'
import type { OutputWindow, OutputWindowEvents } from './sink.ts'
import { translatedStageLabels } from './stage-labels.ts'
import { offscreenWindow, ordinaryWindow, SCREEN_WINDOW } from './window-options.ts'
import { OrdinaryWindowSink, ScreenSink } from './window-sink.ts'

/**
 * Passed as functions where the value can change, so each use gets the present translator, window
 * or server.
 */
export interface OutputSinkDeps {
  location: RendererLocation
  mainT: () => Translator
  mainWindow: () => BrowserWindow | null
  quitting: () => boolean
  remote: () => OutputFeedServer | null
}

export interface OutputSinks {
  create: (output: OutputConfig, events: OutputWindowEvents) => OutputWindow
  /** Loads these outputs' pages anew, with their captions in the current language. */
  reloadStagePages: (stageIds: ReadonlySet<string>) => void
  /**
   * On macOS only a process without a Dock icon floats over other applications' full-screen spaces.
   * The switch sends our windows to the back: call it before the operator window opens, or not at all.
   */
  hideDock: () => void
}

const IS_MAC = process.platform === 'darwin'

/**
 * One converter for the whole module, shared by all NDI outputs.
 */
const unpremultiplyOffThread = offThreadUnpremultiply(() => new Worker(workerFile('alpha-worker')))

export function createOutputSinks(deps: OutputSinkDeps): OutputSinks {
  // The config stays beside its page because a reload needs the output's id and transparency
  // again.
  const outputPages = new Map<OutputPage, OutputConfig>()
  let dockHidden = false

  /** An output page can ask for nothing, so what it needs before its first state travels in its address. */
  function load(page: OutputPage, output: OutputConfig): void {
    const labels = translatedStageLabels(deps.mainT())
    // `transparent` counts by being there: without alpha the spread adds no key at all.
    const query = { output: output.id, ...labels, ...(outputHasAlpha(output) && { transparent: '' }) }
    loadPage(page.window, deps.location, 'output', query).catch((error: unknown) => {
      // Closing a window during its load makes the load fail, which is no error when the page is
      // meant to go.
      if (!page.isLeaving()) console.error(`[output ${output.id}] page not loaded:`, error)
    })
  }

  function openPage(
    output: OutputConfig,
    events: OutputWindowEvents,
    options: BrowserWindowConstructorOptions,
  ): OutputPage {
    // The order matters: `options` override the defaults above them. `webPreferences` come last
    // and are merged by hand, because an offscreen window brings its own, which would otherwise
    // replace the sandbox settings.
    const window = new BrowserWindow({
      show: false,
      backgroundColor: '#000000',
      title: `${PRODUCT_NAME} — ${output.name}`,
      ...compact({ icon: WINDOW_ICON }),
      ...options,
      webPreferences: {
        ...sandboxedPage('output'),
        backgroundThrottling: false,
        autoplayPolicy: 'no-user-gesture-required',
        ...options.webPreferences,
      },
    })
    // On Windows and Linux a new window is cut down to the work area of the main display, an offscreen one too.
    if (options.useContentSize && options.width && options.height)
      window.setContentSize(options.width, options.height)
    // Made before the load starts, so that its listeners are in place when the page finishes or
    // crashes.
    const page = new OutputPage(window, output.id, events, deps.quitting)
    outputPages.set(page, output)
    // Without this, a reload would keep going through windows that are gone.
    window.on('closed', () => outputPages.delete(page))
    load(page, output)
    return page
  }

  function focusOperator(): void {
    const operator = deps.mainWindow()
    if (operator && !operator.isDestroyed()) operator.focus()
  }

  return {
    create(output, events) {
      switch (targetOf(output)) {
        case 'display': {
          const page = openPage(output, events, SCREEN_WINDOW)
          // Set on the window while it is still hidden, before the sink can show it.
          floatOverFullScreen(page.window)
          return new ScreenSink(page, { simpleFullScreen: IS_MAC, focusOperator })
        }
        case 'window': {
          // The size is given in scaled units: at a factor of 1.5, an output of 1920 by 1080 asks
          // for 1280 by 720.
          const options = ordinaryWindow(output, screen.getPrimaryDisplay().scaleFactor)
          return new OrdinaryWindowSink(openPage(output, events, options))
        }
        case 'ndi': {
          const page = openPage(output, events, offscreenWindow(output))
          // The page renders offscreen, and the sink gets it together with the installed runtime
          // and the shared converter.
          return createNdiOutput(output, events, {
            page,
            ndi: installedNdi(),
            unpremultiply: unpremultiplyOffThread,
          })
        }
        case 'browser':
          // There is no page here, so `reloadStagePages` does not reach these outputs. The server
          // is passed as a function and may be null.
          return createBrowserOutput(output, events, deps.remote, Date.now)
      }
    },

    reloadStagePages(stageIds) {
      for (const [page, output] of outputPages) {
        // `load` reads the translator anew, which is what brings the new captions into the
        // address.
        if (stageIds.has(output.id) && !page.window.isDestroyed()) load(page, output)
      }
    },

    hideDock() {
      // Repeated calls do nothing, so the windows are sent to the back once at most.
      if (!IS_MAC || dockHidden) return
      dockHidden = true
      app.dock?.hide()
    },
  }
}

/**
 * Electron would by default change the process type here, which briefly hides the windows and the
 * Dock. Skipping that leaves the matter to `hideDock`, which must therefore have run for the
 * window to float over full-screen spaces on macOS.
 */
function floatOverFullScreen(window: BrowserWindow): void {
  window.setAlwaysOnTop(true, 'screen-saver')
  window.setVisibleOnAllWorkspaces(true, { visibleOnFullScreen: true, skipTransformProcessType: true })
}
