/*
 * Shows the settings dialog as a vertical tab list beside one panel. The store decides whether it
 * is open and may ask for a section, while the chosen tab is local state that starts at the
 * language section. The chosen id links each tab to its panel through ids built on one base id,
 * and picks the view from the slots that Pane renders. Pane renders nothing for a section without
 * a view, so its panel stays empty. The panel is keyed by section, so a switch mounts a fresh one,
 * scrolled to the top.
 */
import { Fragment, type KeyboardEvent, useId, useState } from 'react'
import { type MessageKey, useT } from '../../i18n.tsx'
import { closeSettings } from '../../store/panels.ts'
import { type SettingsSection, useStore } from '../../store/state.ts'
import { Button, cn, Icon, type IconName, Modal, rove, VERTICAL_MOVES } from '../../ui/index.ts'
import { Pane } from '../shell/guards.tsx'
import { useSlots } from '../shell/slots.ts'

/**
 * The order here is both the order on screen and the order of the arrow keys. Each id also forms a
 * message key, `settings.` plus the id, so a new section needs its text as well as an icon.
 */
const SECTION_GROUPS: { heading: MessageKey; sections: [id: SettingsSection, icon: IconName][] }[] = [
  {
    heading: 'settings.groupGeneral',
    sections: [
      ['language', 'globe'],
      ['appearance', 'palette'],
      ['updates', 'refresh'],
    ],
  },
  {
    heading: 'settings.groupOnScreen',
    sections: [
      ['projection', 'monitor'],
      ['fonts', 'type'],
    ],
  },
  {
    heading: 'settings.groupContent',
    sections: [
      ['bible', 'book'],
      ['ccli', 'music'],
      ['migration', 'download'],
    ],
  },
  {
    heading: 'settings.groupConnections',
    sections: [
      ['remote', 'phone'],
      ['control', 'sliders'],
      ['calvesta', 'cloud'],
    ],
  },
]

/**
 * The ids in one flat list, without the headings, so that moving down from the last tab of a group
 * leads to the first of the next: from updates to projection.
 */
const SECTIONS = SECTION_GROUPS.flatMap(({ sections }) => sections.map(([id]) => id))

/** Every control saves at once, so there is nothing to confirm on the way out. */
export function SettingsModal() {
  const t = useT()
  const baseId = useId()
  const { settingsSections } = useSlots()
  const open = useStore((state) => state.settingsOpen)
  const requested = useStore((state) => state.settingsSection)
  const [selected, setSelected] = useState<SettingsSection>('language')
  // The last request acted upon. Without it a request still in the store would win at each render,
  // and a click on another tab would be undone at once.
  const [honoured, setHonoured] = useState<SettingsSection | null>(null)
  // Set while rendering rather than in an effect, so the requested section is there at the first
  // paint. A request that goes back to null is noted but leaves the chosen tab alone, and the same
  // section can then be asked for again.
  if (requested !== honoured) {
    setHonoured(requested)
    if (requested) setSelected(requested)
  }

  function onTabKey(event: KeyboardEvent) {
    const move = VERTICAL_MOVES[event.key]
    // Undefined for a key that is no vertical move, and then the key keeps its usual effect.
    const next = move && rove(SECTIONS, selected, move)
    if (!next) return
    event.preventDefault()
    setSelected(next)
    // The new tab still has a tabIndex of -1 at this point, which bars it from the Tab key but not
    // from being focused by script.
    document.getElementById(`${baseId}-tab-${next}`)?.focus()
  }

  return (
    <Modal
      open={open}
      onClose={closeSettings}
      size="lg"
      icon="settings"
      title={t('settings.title')}
      description={t('settings.subtitle')}
      bodyClassName="overflow-hidden border-t p-0"
      footer={<Button onClick={closeSettings}>{t('ui.done')}</Button>}
    >
      <div className="flex h-[clamp(320px,100vh-176px,540px)]">
        <div
          role="tablist"
          aria-orientation="vertical"
          aria-label={t('settings.sections')}
          className="flex w-50 shrink-0 flex-col gap-0.5 overflow-y-auto border-r p-2 short:gap-0"
        >
          {SECTION_GROUPS.map(({ heading, sections }) => (
            <Fragment key={heading}>
              <div
                role="presentation"
                aria-hidden
                className="shrink-0 px-2 py-1 eyebrow not-first:mt-2 short:py-0.5 short:not-first:mt-1"
              >
                {t(heading)}
              </div>
              {sections.map(([id, icon]) => (
                <button
                  key={id}
                  id={`${baseId}-tab-${id}`}
                  type="button"
                  role="tab"
                  aria-selected={id === selected}
                  aria-controls={`${baseId}-panel-${id}`}
                  tabIndex={id === selected ? 0 : -1}
                  className={cn(
                    'flex min-h-8 shrink-0 items-center gap-2 rounded-field px-2 py-1 text-left font-medium -outline-offset-2 transition short:min-h-7',
                    id === selected
                      ? 'bg-brand-tint text-brand-ink'
                      : 'text-ink-2 hover:bg-surface-3 hover:text-ink',
                  )}
                  onClick={() => setSelected(id)}
                  onKeyDown={onTabKey}
                >
                  <Icon name={icon} size={16} />
                  {t(`settings.${id}`)}
                </button>
              ))}
            </Fragment>
          ))}
        </div>
        <div
          key={selected}
          id={`${baseId}-panel-${selected}`}
          role="tabpanel"
          aria-labelledby={`${baseId}-tab-${selected}`}
          className="relative min-w-0 flex-1 scroll-py-4 animate-tab-in overflow-y-auto p-4"
        >
          <Pane view={settingsSections?.[selected]} />
        </div>
      </div>
    </Modal>
  )
}
