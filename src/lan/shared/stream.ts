// The browser's own event-stream client cannot send the token in a header, so the stream is read by hand.

const FIRST_RETRY_MS = 1000
const LAST_RETRY_MS = 15_000
const SILENCE_CHECK_MS = 10_000
/** The server writes something every 25 seconds. */
const SILENCE_LIMIT_MS = 60_000

export interface StreamOptions {
  open: (signal: AbortSignal) => Promise<Response>
  onEvent: (name: string, data: string) => void
  onUp: () => void
  onDown: () => void
  /** Whether it may connect at all. */
  active: () => boolean
}

/** Answers a function that takes the bytes as they come, cut anywhere. */
function eventParser(onEvent: StreamOptions['onEvent']): (bytes: Uint8Array) => void {
  const decoder = new TextDecoder()
  let unfinished = ''
  let name = 'message'
  let data = ''

  function takeLine(line: string): void {
    if (line.startsWith('event: ')) name = line.slice('event: '.length)
    else if (line.startsWith('data: ')) data += line.slice('data: '.length)
    else if (line === '') {
      if (data) onEvent(name, data)
      name = 'message'
      data = ''
    }
  }

  return (bytes) => {
    const lines = decoder.decode(bytes, { stream: true }).split('\n')
    lines[0] = `${unfinished}${lines[0]}`
    unfinished = lines.pop() ?? ''
    for (const line of lines) takeLine(line)
  }
}

export function lanStream({ open, onEvent, onUp, onDown, active }: StreamOptions) {
  let current: AbortController | null = null
  let retry: ReturnType<typeof setTimeout> | undefined
  let retryMs = FIRST_RETRY_MS
  let lastBytesAt = 0
  let up = false

  function goDown(): void {
    if (up) onDown()
    up = false
  }

  async function read(signal: AbortSignal): Promise<void> {
    const { ok, body } = await open(signal)
    if (!ok || !body || signal.aborted) return
    retryMs = FIRST_RETRY_MS
    lastBytesAt = Date.now()
    up = true
    onUp()
    const reader = body.getReader()
    const parse = eventParser(onEvent)
    for (let chunk = await reader.read(); !chunk.done && !signal.aborted; chunk = await reader.read()) {
      lastBytesAt = Date.now()
      parse(chunk.value)
    }
  }

  function stop(): void {
    current?.abort()
    current = null
    clearTimeout(retry)
  }

  function start(): void {
    stop()
    if (!active()) return
    const request = (current = new AbortController())
    function failed(): void {
      if (request !== current || !active()) return
      goDown()
      retry = setTimeout(start, retryMs)
      retryMs = Math.min(retryMs * 2, LAST_RETRY_MS)
    }
    read(request.signal).then(failed, failed)
  }

  /** Also when the stream looks up: a phone that slept has lost its connection without being told. */
  function startAfresh(): void {
    retryMs = FIRST_RETRY_MS
    start()
  }

  setInterval(() => {
    if (!active() || !up || Date.now() - lastBytesAt <= SILENCE_LIMIT_MS) return
    goDown()
    start()
  }, SILENCE_CHECK_MS)
  document.addEventListener('visibilitychange', () => document.hidden || startAfresh())
  window.addEventListener('online', startAfresh)

  return { start, stop }
}
