import { targetOf, type OutputConfig } from '#core/outputs/config.ts'
import { display } from '#core/outputs/outputs.fixture.ts'
import type { OutputRenderState } from '#core/outputs/render-state.ts'
import type { OutputsSnapshot } from '#core/outputs/status.ts'
import type { CustomFont } from '#core/themes/custom-font.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { PresentationController } from '../presentation/controller.ts'
import { createBrowserOutput, type OutputFeed, type OutputFeedServer } from './browser-sink.ts'
import { FakeWindow } from './fake-window.fixture.ts'
import { OutputManager } from './manager.ts'
import { FakeSender } from './ndi/fake-sender.fixture.ts'
import type { NdiModule } from './ndi/module.ts'
import { createNdiOutput } from './ndi/ndi-sink.ts'
import { OutputPage } from './output-page.ts'
import type { OutputWindow, OutputWindowEvents } from './sink.ts'
import { OrdinaryWindowSink, ScreenSink } from './window-sink.ts'

/**
 * Ids equal the text of the slides, so a test can check either.
 */
const SONG = {
  id: 'song',
  title: 'Song',
  slides: ['one', 'two', 'three'].map((line) => ({ id: line, lines: [line] })),
}

/** The real controller, manager and sinks on fake displays, windows, NDI senders and LAN server. */
export class Hall {
  /**
   * Setting this directly tells the manager nothing; plug does both.
   */
  displayIds = [1, 2, 3]
  operatorDisplayId = 1
  /**
   * Milliseconds that move when a test moves them.
   */
  now = 0
  quitting = false
  serverRunning = true
  simpleFullScreen = false
  fonts: CustomFont[] = []
  ndi: NdiModule | null = { send: async () => new FakeSender() }

  /** Every window ever opened, with its output's id. */
  readonly opened: { id: string; window: FakeWindow }[] = []
  /**
   * A withdrawn feed stays as an entry with null, so it differs from one that was never set.
   */
  readonly feeds = new Map<string, OutputFeed | null>()
  /**
   * States of all browser outputs in one list, without their ids.
   */
  readonly pushed: OutputRenderState[] = []
  readonly reports: OutputsSnapshot[] = []
  /** The names of the dependencies that the manager has read. */
  readonly reads: string[] = []

  readonly controller = new PresentationController({
    themes: () => ({ themes: DEFAULT_THEMES, activeThemeId: null }),
    videoOnBlack: () => 'pause',
  })

  /**
   * Four dependencies are wrapped by #noted so that tests can count how often they are read. The
   * others are called without a trace.
   */
  readonly manager = new OutputManager({
    createWindow: (output, events) => this.#createSink(output, events),
    displays: this.#noted('displays', () => this.displayIds.map((id) => display(id))),
    operatorDisplayId: this.#noted('operator', () => this.operatorDisplayId),
    baseState: this.#noted('state', () => this.controller.state()),
    themes: this.#noted('themes', () => DEFAULT_THEMES),
    isLive: () => this.controller.snapshotState.isLive,
    goOffAir: () => this.controller.goOffAir(),
    resumeLive: () => this.controller.resumeLive(),
    changed: (snapshot) => this.reports.push(snapshot),
    now: () => this.now,
    customFonts: () => this.fonts,
    targetIssue: ({ target }) => {
      if (target === 'ndi' && !this.ndi) return 'ndi-unavailable'
      return target === 'browser' && !this.serverRunning ? 'server-off' : null
    },
  })

  readonly #server: OutputFeedServer = {
    setOutputFeed: (id, feed) => this.feeds.set(id, feed),
    pushOutput: (_id, state) => this.pushed.push(state),
    outputConnections: () => 3,
  }

  /**
   * The playlist and the preview are set before the listener is added, so the manager starts
   * without an update and the first goLive shows slide "one".
   */
  constructor() {
    this.controller.setPlaylist([SONG])
    this.controller.dispatch({ type: 'selectPreview', itemId: SONG.id, slideIndex: 0 })
    this.controller.onChange((state) => this.manager.update(state))
  }

  /** Applies the outputs and lets their pages load. */
  open(...outputs: OutputConfig[]): this {
    this.manager.setOutputs(outputs)
    // Goes through all windows, also those from earlier calls, so calling open again lets
    // replacements finish loading too.
    for (const { window } of this.opened) window.finishLoading()
    return this
  }

  do(type: 'goLive' | 'offAir' | 'black' | 'next'): this {
    this.controller.dispatch({ type })
    return this
  }

  plug(...displayIds: number[]): void {
    this.displayIds = displayIds
    this.manager.displaysChanged()
  }

  /** The newest window of an output. */
  window(id: string): FakeWindow {
    // A replaced window stays in the list, so the search runs from the end.
    const found = this.opened.findLast((entry) => entry.id === id)
    if (!found) throw new Error(`No window was opened for ${id}`)
    return found.window
  }

  /** The text on an output's page. */
  text(id: string): string | undefined {
    return this.window(id).states.at(-1)?.slide?.lines[0]
  }

  /** What the operator was last told of each output. */
  told(): string[] {
    // An issue takes precedence over the air state. The list is empty before the first report.
    return (this.reports.at(-1)?.status ?? []).map(
      ({ issue, onAir }) => issue ?? (onAir ? 'shown' : 'hidden'),
    )
  }

  #noted<T>(name: string, read: () => T): () => T {
    return () => {
      this.reads.push(name)
      return read()
    }
  }

  #createSink(output: OutputConfig, events: OutputWindowEvents): OutputWindow {
    const target = targetOf(output)
    // Returns before a window is made, so browser outputs never appear in opened.
    if (target === 'browser')
      return createBrowserOutput(
        output,
        events,
        () => this.#server,
        () => this.now,
      )
    const window = new FakeWindow()
    this.opened.push({ id: output.id, window })
    // Passed as a function, so that setting quitting later still reaches pages that are already
    // open.
    const page = new OutputPage(window.asPlatformWindow, output.id, events, () => this.quitting)
    if (target === 'window') return new OrdinaryWindowSink(page)
    if (target === 'ndi') {
      return createNdiOutput(output, events, { page, ndi: this.ndi, unpremultiply: async (frame) => frame })
    }
    // Noted among the window's own calls, which shows its place in their order.
    const focusOperator = () => void window.calls.push('focus operator')
    return new ScreenSink(page, { simpleFullScreen: this.simpleFullScreen, focusOperator })
  }
}
