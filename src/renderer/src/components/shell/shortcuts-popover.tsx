/*
 * Lists the keyboard shortcuts in a popover that opens from an icon button. The groups are plain
 * data: titles and labels are message keys, translated while drawing, and each row carries the
 * keys to show. Nothing here binds a key, so a change to the table alters the list and not what
 * the keys do.
 */
import { Fragment } from 'react'
import { type MessageKey, useT } from '../../i18n.tsx'
import { IconButton, Kbd, Popover, usePopover } from '../../ui/index.ts'
import { SHORTCUT_KEYS as KEYS } from '../../utils/input/shortcuts.ts'

/**
 * The first entry is the label and the rest are alternative keys. `['shortcuts.clear', 'F5',
 * KEYS.clear]` is drawn as one label with two key caps and a slash between them.
 */
type ShortcutRow = [label: MessageKey, ...keys: string[]]

/**
 * Entries taken from `KEYS` follow the shared shortcut table, while literals such as 'PageDown' or
 * 'Shift+B' have to be edited here by hand when the handling changes. Titles serve as React keys
 * across the groups, and labels within a group, so neither may repeat there.
 */
const GROUPS: { title: MessageKey; rows: ShortcutRow[] }[] = [
  {
    title: 'shell.shortcutsNavigate',
    rows: [
      ['shortcuts.next', KEYS.next, 'ArrowRight', 'ArrowDown', 'PageDown'],
      ['shortcuts.prev', KEYS.prev, 'ArrowUp', 'PageUp'],
      ['shortcuts.first', KEYS.first],
      ['shortcuts.last', KEYS.last],
      ['shortcuts.take', KEYS.take],
    ],
  },
  {
    title: 'shell.shortcutsOutput',
    rows: [
      ['shortcuts.black', KEYS.black],
      ['shortcuts.clearSlide', KEYS.clearSlide],
      ['shortcuts.clearMedia', KEYS.clearMedia],
      ['shortcuts.clearBackground', KEYS.clearBackground],
      ['shortcuts.clearMessage', KEYS.clearMessage],
      ['shortcuts.clearProps', KEYS.clearProps],
      ['shortcuts.clearTimer', KEYS.clearTimer],
      ['shortcuts.clear', 'F5', KEYS.clear],
      ['shortcuts.standby', KEYS.standby],
    ],
  },
  {
    title: 'shell.shortcutsSections',
    rows: [
      ['shortcuts.groupVerse', '1…9'],
      ['shortcuts.groupChorus', 'C'],
      ['shortcuts.groupPreChorus', 'P'],
      ['shortcuts.groupBridge', 'Shift+B'],
    ],
  },
  {
    title: 'shell.shortcutsGeneral',
    rows: [
      ['shortcuts.focusMessage', KEYS.focusMessage],
      ['shortcuts.newSong', KEYS.newSong],
      ['shortcuts.search', KEYS.search],
      ['shortcuts.deleteRow', 'Backspace'],
      ['shortcuts.closeDialog', 'Esc'],
    ],
  },
]

/**
 * The slash is drawn from the second key on and is hidden from screen readers. Each key string is
 * also the React key, so a row must not list the same key twice. The title gives the full label
 * when the text is cut.
 */
function Row({ label, keys }: { label: string; keys: string[] }) {
  return (
    <div className="flex h-5.5 items-center justify-between gap-3 text-caption">
      <dt title={label} className="truncate text-ink-2">
        {label}
      </dt>
      <dd className="flex shrink-0 items-center gap-1 text-ink-4">
        {keys.map((key, index) => (
          <Fragment key={key}>
            {index > 0 && <span aria-hidden>/</span>}
            <Kbd keys={key} />
          </Fragment>
        ))}
      </dd>
    </div>
  )
}

export function ShortcutsPopover() {
  const t = useT()
  const { trigger, props } = usePopover()
  return (
    <>
      <IconButton {...trigger} icon="keyboard" size="sm" label={t('shortcuts.button')} tooltipSide="bottom" />
      <Popover
        {...props}
        align="end"
        label={t('shortcuts.title')}
        className="max-h-[calc(100vh-60px)] w-max max-w-110 min-w-80 overflow-y-auto p-3"
      >
        <h2 className="font-display text-title font-semibold">{t('shortcuts.title')}</h2>
        <p className="text-2xs text-ink-3 contain-inline-size">{t('shell.shortcutsHint')}</p>
        {GROUPS.map(({ title, rows }) => (
          <section key={title} aria-label={t(title)} className="mt-3">
            <h3 className="mb-1 eyebrow">{t(title)}</h3>
            <dl>
              {rows.map(([label, ...keys]) => (
                <Row key={label} label={t(label)} keys={keys} />
              ))}
            </dl>
          </section>
        ))}
      </Popover>
    </>
  )
}
