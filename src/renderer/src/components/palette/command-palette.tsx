/*
 * Shows a search field over a list of entries and runs the one that is chosen by key or pointer.
 * The typed text goes to the Bible lookup at once and, deferred, to `findEntries`, whose result is
 * the list on screen. The pick is held as an id, and no pick means the first entry. Enter may have
 * to wait for a reference that is still being looked up; a second Enter during that wait asks for
 * the entry to be taken to the show as well. Running an entry closes the palette first.
 */
import { Fragment, type KeyboardEvent, useDeferredValue, useEffect, useMemo, useRef, useState } from 'react'
import { useShallow } from 'zustand/react/shallow'
import { useT } from '../../i18n.tsx'
import { setPaletteOpen } from '../../store/panels.ts'
import { take } from '../../store/show.ts'
import { getState, useStore } from '../../store/state.ts'
import { cn, Icon, Kbd, Modal } from '../../ui/index.ts'
import { indexSongs } from '../../utils/library/song-search.ts'
import { type Entry, findEntries, GROUP_LABEL, type Sources } from './entries.ts'
import { usePassages } from './use-passages.ts'

const LIST_ID = 'palette-list'
const elementId = ({ id }: Entry) => `palette-${id}`

const close = () => setPaletteOpen(false)

/**
 * Does nothing without an entry or once the palette is closed, so a second click on a row during
 * the exit does not run it again. `take` follows the entry directly and does not wait for what
 * `entry.run()` returns.
 */
function run(entry: Entry | undefined, andTake = false): void {
  if (!entry || !getState().paletteOpen) return
  close()
  entry.run()
  if (andTake) void take()
}

function useSources(): Sources {
  const t = useT()
  const songs = useStore((state) => state.songs)
  // The selector builds a new object on every call. The shallow comparison gives back the former
  // one while the four fields are unchanged, without which the memo below would never hold.
  const facts = useStore(
    useShallow(({ serviceItems, mediaItems, isLive, isBlack }) => ({
      serviceItems,
      mediaItems,
      isLive,
      isBlack,
    })),
  )
  return useMemo(() => ({ ...facts, songIndex: indexSongs(songs), t }), [facts, songs, t])
}

function EntryRow({
  entry,
  index,
  active,
  onPoint,
}: {
  entry: Entry
  index: number
  active: boolean
  onPoint: () => void
}) {
  const t = useT()
  const ref = useRef<HTMLDivElement>(null)
  // `nearest` scrolls only as far as it must, so a row that is already in full view stays where it
  // is.
  useEffect(() => {
    if (active) ref.current?.scrollIntoView({ block: 'nearest' })
  }, [active])
  return (
    // oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/interactive-supports-focus -- the field holds the focus and the keys
    <div
      ref={ref}
      id={elementId(entry)}
      role="option"
      aria-selected={active}
      data-index={index}
      className={cn(
        'flex min-h-9 scroll-mt-8 scroll-mb-1.5 items-center gap-2.5 rounded-field px-2.5 py-1',
        active && 'bg-surface-3',
      )}
      onMouseMove={onPoint}
      onMouseDown={(event) => event.preventDefault()}
      onClick={() => run(entry)}
    >
      <Icon name={entry.icon} size={16} className={active ? 'text-brand-ink' : 'text-ink-3'} />
      <div className="min-w-0 flex-1">
        <div className="truncate font-medium">{entry.label}</div>
        {entry.detail && <div className="truncate text-2xs text-ink-3">{entry.detail}</div>}
      </div>
      {active && entry.group !== 'actions' && entry.group !== 'service' && (
        <span className="shrink-0 text-2xs text-ink-3">{t('palette.enterHint')}</span>
      )}
    </div>
  )
}

function PaletteBody() {
  const t = useT()
  const sources = useSources()
  const songsLoading = useStore((state) => state.songsLoading)
  const [text, setText] = useState('')
  // By id, so that verses which arrive above it do not move the pick to another entry.
  const [pickedId, setPickedId] = useState<string | null>(null)
  // Typing stays quick with a long list: React may draw the field with the new text first and the
  // entries for it afterwards.
  const listedText = useDeferredValue(text)
  const { passages, searching, pendingReference } = usePassages(text)
  const entries = useMemo(() => findEntries(listedText, sources, passages), [listedText, sources, passages])
  // Falls back to the first entry when nothing is picked or the picked one has left the list; an
  // empty list gives undefined.
  const pickedIn = (list: Entry[]) => list.find(({ id }) => id === pickedId) ?? list[0]
  const active = pickedIn(entries)
  const fieldRef = useRef<HTMLInputElement>(null)
  // The Enter that is waiting for the Bible, with the text it was pressed on. It is a ref because
  // the running `runPicked` must see a later change to `andTake`, and nothing on screen depends on
  // it.
  const waiting = useRef<{ text: string; andTake: boolean }>(null)

  // The list on screen may be a keystroke behind: the keys act on the field's own text.
  const currentEntries = () => (listedText === text ? entries : findEntries(text, sources, passages))

  async function runPicked() {
    // Had the Bible been quicker, this second Enter would have reached the show.
    if (pickedId === null && waiting.current?.text === text) return void (waiting.current.andTake = true)
    // Only an Enter without a pick waits; a row chosen by arrow or pointer runs at once. Typing
    // "John 3:16" and pressing Enter within the 120 ms pause gives a promise here, otherwise the
    // value is false or null.
    const reference = pickedId === null && pendingReference()
    if (!reference) return run(pickedIn(currentEntries()))
    // The object itself marks this wait. An Enter on another text that also has to wait puts its
    // own object here, and the older call then ends at the comparison after the await.
    const wait = (waiting.current = { text, andTake: false })
    const found = await reference
    if (waiting.current !== wait) return
    waiting.current = null
    // `text` is from the render in which Enter was pressed, so the field is asked for its present
    // value: if typing went on, nothing runs. A found passage is the first entry, and with no
    // entries at all `run` gets undefined and does nothing.
    if (fieldRef.current?.value === text) run(findEntries(text, sources, found)[0], wait.andTake)
  }

  function onKeyDown(event: KeyboardEvent) {
    // Enter is step 0, so the check below must compare with undefined and not test for falsy. An
    // Enter that confirms an input method's composition is left to the field.
    const step = { ArrowDown: 1, ArrowUp: -1, Enter: 0 }[event.key]
    if (step === undefined || event.nativeEvent.isComposing) return
    event.preventDefault()
    // A held Enter may be the one that opened the palette, and the first entry is Go live or Black.
    if (step === 0) return event.repeat ? undefined : void runPicked()
    const list = currentEntries()
    // Without a pick `findIndex` gives -1, which becomes 0, the row that is shown as active. The
    // first ArrowDown therefore goes to index 1.
    const from = Math.max(
      0,
      list.findIndex(({ id }) => id === pickedId),
    )
    // The ends do not wrap: with 8 entries, ArrowDown on index 7 finds nothing at 8 and stays on
    // 7. An empty list leaves the pick at null.
    setPickedId((list[from + step] ?? list[from])?.id ?? null)
  }

  return (
    <>
      <div className="flex h-12 shrink-0 items-center gap-2.5 border-b px-4">
        <Icon name="search" size={18} className="text-ink-3" />
        <input
          ref={fieldRef}
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- a frame later the first letters would be lost
          autoFocus
          role="combobox"
          aria-expanded
          aria-controls={LIST_ID}
          aria-activedescendant={active && elementId(active)}
          aria-label={t('palette.placeholder')}
          placeholder={t('palette.placeholder')}
          spellCheck={false}
          value={text}
          className="h-full min-w-0 flex-1 text-title outline-none placeholder:text-ink-4"
          onChange={(event) => {
            setText(event.target.value)
            // New text drops the pick, so the best place is again the first entry, and Enter may
            // wait for a reference again.
            setPickedId(null)
          }}
          onKeyDown={onKeyDown}
        />
        <Kbd keys="Esc" />
      </div>
      <div
        id={LIST_ID}
        role="listbox"
        aria-label={t('palette.title')}
        className="max-h-[60vh] overflow-y-auto p-1.5"
      >
        {entries.map((entry, index) => (
          <Fragment key={entry.id}>
            {entry.group !== entries[index - 1]?.group && (
              <div role="presentation" className="px-2.5 pt-2 pb-1 eyebrow">
                {t(GROUP_LABEL[entry.group])}
              </div>
            )}
            <EntryRow
              entry={entry}
              index={index}
              active={entry === active}
              onPoint={() => setPickedId(entry.id)}
            />
          </Fragment>
        ))}
        {entries.length === 0 && (
          <p className="px-2.5 py-4 text-center text-ink-3">
            {t(searching || songsLoading ? 'ui.loading' : 'ui.noResults')}
          </p>
        )}
      </div>
    </>
  )
}

/** One field for everything that is wanted during a service. */
export function CommandPalette() {
  const t = useT()
  const open = useStore((state) => state.paletteOpen)
  // It starts afresh even when it is opened again during its exit.
  const [opening, setOpening] = useState({ open, count: 0 })
  // Setting state during render makes React start over before it draws the children. The count
  // grows on opening only (closed to open takes 0 to 1, open to closed keeps 1), so the body keeps
  // its key and its content while the palette fades out.
  if (open !== opening.open) setOpening({ open, count: opening.count + Number(open) })
  return (
    <Modal open={open} onClose={close} hideClose atTop aria-label={t('palette.title')} bodyClassName="p-0">
      <PaletteBody key={opening.count} />
    </Modal>
  )
}
