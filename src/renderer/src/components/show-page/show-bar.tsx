/*
 * Drives the show from the keyboard and from a row of buttons, both ending in the same store
 * calls. A key press passes the guards in `onKeyDown`, is mapped by `actionFor` to a function or
 * null, and only a mapped key is run. The buttons take their look from the presentation state in
 * the store, not from the click itself.
 */
import type { Intent } from '#core/show/intent.ts'
import { useT } from '../../i18n.tsx'
import { Button, Icon, Kbd } from '../../ui/index.ts'
import { isKeyboardFocused } from '../../utils/focus-modality.ts'
import { hasOpenModal } from '../../utils/modal-stack.ts'
import { useListener } from '../../utils/use-listener.ts'
import { send, takeOrStart, useShow } from './store.ts'

const NEXT_KEYS = [' ', 'ArrowRight', 'ArrowDown', 'PageDown']
const PREV_KEYS = ['ArrowLeft', 'ArrowUp', 'PageUp']

/**
 * Returns a function, so that the choice of an intent and its sending stay apart: `actionFor` can
 * pick without side effects.
 */
const sending = (intent: Intent) => () => send(intent)

/** A plain Escape never takes the show off air: it is pressed too easily. */
function actionFor({ key, shiftKey, repeat, target }: KeyboardEvent): (() => void) | null {
  // A button that was reached with Tab keeps the keys that press it.
  if ((key === 'Enter' || key === ' ') && isKeyboardFocused(target)) return null
  // Stepping is tested before `repeat`, so a held arrow or Page Down keeps moving through the
  // slides.
  if (NEXT_KEYS.includes(key)) return sending({ type: 'next' })
  if (PREV_KEYS.includes(key)) return sending({ type: 'prev' })
  // From here on a key acts once per press. A held B would otherwise toggle black over and over.
  if (repeat) return null
  if (key === 'Enter') return takeOrStart
  // Lowercasing lets B work with Caps Lock on, while Shift+B is left alone.
  if (key.toLowerCase() === 'b' && !shiftKey) return sending({ type: 'black' })
  return key === 'Escape' && shiftKey ? sending({ type: 'offAir' }) : null
}

function onKeyDown(event: KeyboardEvent): void {
  // Key combinations stay with the browser and the system, and an open dialog keeps its own keys.
  if (event.ctrlKey || event.metaKey || event.altKey || hasOpenModal()) return
  const action = actionFor(event)
  // Also for a held Enter, which would press the button that was clicked last.
  if (action || (event.key === 'Enter' && event.repeat)) event.preventDefault()
  // For a null action nothing is sent, and apart from a held Enter the browser handles the key as
  // usual.
  action?.()
}

/**
 * Enter and the main button share `takeOrStart`, which takes while live and goes live otherwise,
 * so the label follows `isLive` as well.
 */
export function ShowBar() {
  const t = useT()
  const isLive = useShow(({ state }) => state.isLive)
  const isBlack = useShow(({ state }) => state.isBlack)
  useListener(document, 'keydown', onKeyDown, { active: true })

  return (
    <section
      aria-label={t('controls.label')}
      className="flex h-(--h-show-bar) shrink-0 items-center gap-2 border-t px-3"
    >
      <Button variant="outline" onClick={sending({ type: 'prev' })}>
        <Icon name="chevronLeft" />
        {t('live.prev')}
      </Button>
      <Button variant="outline" className="mr-4" onClick={sending({ type: 'next' })}>
        {t('live.next')}
        <Icon name="chevronRight" />
      </Button>
      <Button variant={isLive ? 'cue' : 'live'} className="min-w-37" onClick={takeOrStart}>
        <Icon name={isLive ? 'take' : 'live'} />
        {t(isLive ? 'live.take' : 'live.goLive')}
        <Kbd keys="Enter" aria-hidden className="border-transparent bg-on-solid/20 text-on-solid" />
      </Button>
      <Button
        variant="outline"
        aria-pressed={isBlack}
        className="aria-pressed:bg-warning-tint aria-pressed:text-warning-ink"
        onClick={sending({ type: 'black' })}
      >
        <Icon name="black" />
        {t('live.black')}
        <Kbd keys="B" aria-hidden />
      </Button>
      <Button variant="outline" disabled={!isLive} onClick={sending({ type: 'offAir' })}>
        <Icon name="stop" />
        {t('macros.action.offAir')}
        <Kbd keys="Shift+Esc" aria-hidden />
      </Button>
    </section>
  )
}
