/*
 * Runs the show from the keyboard. handleLiveKey first drops the events that belong to someone
 * else, then looks for a song group and after that for a general shortcut. controlKeepsKey lets a
 * focused control have its own keys, and run turns the remaining action into a call on the store.
 * An event is cancelled when it is used here, and a held key is cancelled even where its repeats
 * do nothing.
 */
import { openSettings, openSongEditor, setPaletteOpen } from '../../store/panels.ts'
import {
  clearLayer,
  clearPresentation,
  goStandby,
  jumpToGroup,
  navigateSlide,
  take,
  toggleBlack,
} from '../../store/show.ts'
import { getState } from '../../store/state.ts'
import { isKeyboardFocused } from '../../utils/input/focus-modality.ts'
import { isEditableTarget } from '../../utils/input/keyboard.ts'
import { hasOpenModal } from '../../utils/input/modal-stack.ts'
import {
  CLEAR_LAYER_FOR,
  DOCK_MESSAGE_INPUT_ID,
  groupShortcutFor,
  type LiveShortcut,
  liveShortcutFor,
  repeatsWhenHeld,
} from '../../utils/input/shortcuts.ts'

const NAV_KEYS = new Set([
  'ArrowLeft',
  'ArrowRight',
  'ArrowUp',
  'ArrowDown',
  'Home',
  'End',
  'PageUp',
  'PageDown',
])
const NAV_WIDGET =
  '[role="separator"], [role="tablist"], [role="radiogroup"], [role="slider"], input[type="range"]'
/**
 * Controls for which Enter means a press.
 */
const BUTTONISH =
  'button, a, summary, [role="button"], [role="option"], [role="tab"], [role="radio"], [role="menuitem"]'

/**
 * Closest starts at the target itself, so a match on the element counts as well as one on a
 * parent.
 */
const liesIn = (target: EventTarget | null, selector: string) =>
  target instanceof Element && !!target.closest(selector)

/** Without a standby screen it leads to where one is chosen. */
export function standbyOrChoose(): void {
  if (getState().standby) void goStandby()
  else openSettings('projection')
}

function focusMessage(): void {
  const field = document.getElementById(DOCK_MESSAGE_INPUT_ID)
  // The field may not be on the page, and then the shortcut does nothing.
  if (!(field instanceof HTMLInputElement)) return
  field.focus()
  field.select()
}

function run(action: LiveShortcut): void {
  switch (action) {
    case 'next':
    case 'prev':
    case 'first':
    case 'last':
      return navigateSlide(action)
    case 'take':
      return void take()
    case 'black':
      return void toggleBlack()
    case 'clear':
      return void clearPresentation()
    case 'standby':
      return standbyOrChoose()
    case 'focusMessage':
      return focusMessage()
    case 'newSong':
      return openSongEditor(null)
    case 'search':
      return setPaletteOpen(true)
    // What is left are the shortcuts that clear a single layer. A new action without a case of its
    // own ends up here and needs an entry in CLEAR_LAYER_FOR.
    default:
      return void clearLayer(CLEAR_LAYER_FOR[action])
  }
}

function controlKeepsKey({ key, target }: KeyboardEvent): boolean {
  // Focus that did not come from the keyboard gives no claim to the key, so after a mouse click on
  // a tab the arrows go on changing slides.
  if (!isKeyboardFocused(target)) return false
  return key === 'Enter' ? liesIn(target, BUTTONISH) : NAV_KEYS.has(key) && liesIn(target, NAV_WIDGET)
}

/** Listens on the document, after every control has had the key. */
export function handleLiveKey(event: KeyboardEvent): void {
  const { target, repeat } = event
  // While an input method is composing, a key belongs to the text being written.
  if (event.defaultPrevented || event.isComposing || hasOpenModal() || isEditableTarget(target)) return
  // The theme editor is a form without being an overlay.
  if (liesIn(target, '[data-theme-editor]')) return

  const group = groupShortcutFor(event)
  if (group) {
    event.preventDefault()
    // Holding the key down jumps once; the repeats are swallowed.
    if (!repeat) void jumpToGroup(group)
    return
  }
  const action = liveShortcutFor(event)
  if (!action) return
  if (repeat && !repeatsWhenHeld(action)) return event.preventDefault()
  // Has to come before the cancelling, or the focused button would not receive its Enter.
  if (controlKeepsKey(event)) return
  event.preventDefault()
  run(action)
}
