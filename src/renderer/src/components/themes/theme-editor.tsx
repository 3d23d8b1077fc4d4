/*
 * Edits one theme in a side panel, with a name field, three tabs of settings and a live preview.
 * The outer component decides which theme a session opens with, and the inner one holds the draft
 * through `useThemeDraft`. The tabs change the draft through `edit`, and the preview draws that
 * same draft. Buttons and keys share one way to close and one way to save, so the question on
 * closing and the check of the name apply to both.
 */
import { useEffect, useId, useRef, useState } from 'react'
import type { PresentationTheme } from '#core/themes/theme.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { Badge, Button, cn, Field, Icon, IconButton, Input, SaveButton, Segmented } from '../../ui/index.ts'
import { useListener } from '../../utils/hooks/use-listener.ts'
import { onceOnClick } from '../../utils/input/double-click.ts'
import { isSaveKey } from '../../utils/input/keyboard.ts'
import { hasOpenModal } from '../../utils/input/modal-stack.ts'
import { BackgroundPanel } from './controls/background-panel.tsx'
import { LanguagesPanel } from './controls/languages-panel.tsx'
import { TextPanel } from './controls/text-panel.tsx'
import { storedTheme } from './theme-actions.ts'
import { blankTheme } from './theme-draft.ts'
import { ThemePreview } from './theme-preview.tsx'
import { useThemeDraft } from './use-theme-draft.ts'

const NAME_MAX = 120

/**
 * The tabs appear in this order. The labels are translation keys, translated on render, and `as
 * const` lets `Tab` be the union of the three values.
 */
const TABS = [
  { value: 'background', label: 'themeEditor.background', icon: 'image' },
  { value: 'text', label: 'themeEditor.text', icon: 'type' },
  { value: 'languages', label: 'themeEditor.tabLanguages', icon: 'globe' },
] as const
type Tab = (typeof TABS)[number]['value']

/** The panel is no dialog, so it takes a dialog's two keys itself. */
function useEditorKeys(onClose: () => void, onSave: () => void): void {
  // In another mode the listener is off, and Escape and the save key are left to that view.
  const inView = useStore((state) => state.mode === 'themes')
  function onKeyDown(event: KeyboardEvent) {
    const { key, ctrlKey, metaKey, shiftKey, altKey } = event
    const closes = key === 'Escape' && !(ctrlKey || metaKey || shiftKey || altKey)
    // Leaves alone a key that something else has handled, one that belongs to an input method's
    // composition, and one meant for an open modal. The test comes before `preventDefault`, so
    // those events pass on untouched.
    if (!(closes || isSaveKey(event)) || event.defaultPrevented || event.isComposing || hasOpenModal()) return
    event.preventDefault()
    if (closes) onClose()
    else onSave()
  }
  useListener(document, 'keydown', onKeyDown, { active: inView })
}

function EditorPanel({ opening, className }: { opening: PresentationTheme; className: string }) {
  const t = useT()
  const titleId = useId()
  const panel = useRef<HTMLElement>(null)
  const nameField = useRef<HTMLInputElement>(null)
  // The rest of the hook's result stays in `life`, so its `save` does not clash with the local
  // one, which checks the name first.
  const { draft, baseline, isNew, dirty, askToClose, edit, ...life } = useThemeDraft(opening)
  const isActive = useStore((state) => state.activeThemeId === draft.id)
  const [tab, setTab] = useState<Tab>('background')
  // Kept here and not in `TextPanel`, which is unmounted whenever another tab is shown and would
  // forget it.
  const [advancedOpen, setAdvancedOpen] = useState(false)
  const [bilingual, setBilingual] = useState(false)
  const [nameMissing, setNameMissing] = useState(false)

  // A stored theme puts the focus on the panel itself, which `tabIndex` -1 makes possible; a new
  // one puts it in the name field. The cleanup cancels a frame still waiting when the panel goes.
  useEffect(() => {
    const frame = requestAnimationFrame(() => (storedTheme(opening.id) ? panel : nameField).current?.focus())
    return () => cancelAnimationFrame(frame)
  }, [opening])

  function rename(name: string) {
    edit({ name })
    // Typing can clear the error but never raises it. An emptied name is reported only when a save
    // is tried.
    if (name.trim()) setNameMissing(false)
  }

  // A name of spaces alone counts as missing: nothing is saved, the field shows its error and
  // takes the focus.
  function save() {
    if (draft.name.trim()) return void life.save()
    setNameMissing(true)
    nameField.current?.focus()
  }
  useEditorKeys(askToClose, save)
  const closeOnClick = onceOnClick(askToClose)

  // Leaving the languages tab does not switch the sample back, and the preview's own control can
  // still change it on any tab.
  function showTab(next: Tab) {
    setTab(next)
    // The second language's settings show on a bilingual sample only.
    if (next === 'languages') setBilingual(true)
  }

  // The line under the title shows the baseline's name, so it does not follow the typing. Of the
  // two close controls in the header, container width decides which one is shown, with the change
  // at 760px.
  return (
    <section
      ref={panel}
      data-theme-editor
      tabIndex={-1}
      aria-labelledby={titleId}
      className={cn('@container flex min-h-0 flex-col bg-surface', className)}
    >
      <header className="flex h-12 shrink-0 items-center gap-2 border-b px-3">
        <Button
          variant="ghost"
          size="sm"
          onClick={closeOnClick}
          className="-ml-1.5 @min-[760px]/themes:hidden"
        >
          <Icon name="arrowLeft" size={14} />
          {t('themes.backToThemes')}
        </Button>
        <div id={titleId} className="min-w-0 flex-1">
          <h2 className="truncate font-display text-title font-semibold">
            {t(isNew ? 'themes.new' : 'themes.edit')}
          </h2>
          {!isNew && <p className="truncate text-2xs text-ink-3">{baseline.name}</p>}
        </div>
        <IconButton
          icon="x"
          size="iconSm"
          iconSize={16}
          label={t('common.close')}
          onClick={closeOnClick}
          className="-mr-1.5 @max-[760px]/themes:hidden"
        />
      </header>
      <div className="flex min-h-0 flex-1 flex-col @min-[640px]:flex-row-reverse">
        <ThemePreview theme={draft} bilingual={bilingual} onBilingual={setBilingual} />
        <div className="flex min-h-0 min-w-0 flex-1 scroll-py-3 flex-col gap-5 overflow-y-auto p-3">
          <Field label={t('themeEditor.name')} required error={nameMissing && t('themeEditor.nameRequired')}>
            <Input
              ref={nameField}
              inputSize="lg"
              value={draft.name}
              maxLength={NAME_MAX}
              placeholder={t('themeEditor.namePlaceholder')}
              onChange={(event) => rename(event.target.value)}
            />
          </Field>
          <Segmented
            fullWidth
            size="sm"
            ariaLabel={t('themeEditor.sections')}
            value={tab}
            options={TABS.map((option) => ({ ...option, label: t(option.label) }))}
            onChange={showTab}
          />
          {tab === 'background' && <BackgroundPanel theme={draft} edit={edit} />}
          {tab === 'text' && (
            <TextPanel
              theme={draft}
              edit={edit}
              advancedOpen={advancedOpen}
              onAdvancedToggle={() => setAdvancedOpen(!advancedOpen)}
            />
          )}
          {tab === 'languages' && <LanguagesPanel theme={draft} edit={edit} />}
        </div>
      </div>
      <footer
        data-saves-in-corner
        className="flex shrink-0 items-center justify-end gap-2 border-t px-3 py-2"
      >
        {isActive && !isNew && (
          <>
            <Badge tone="brand" icon="check">
              {t('themes.active')}
            </Badge>
            <p className="min-w-0 flex-1 text-2xs text-ink-3">{t('themeEditor.onAir')}</p>
          </>
        )}
        <Button variant="ghost" size="sm" onClick={closeOnClick}>
          {t(dirty ? 'common.cancel' : 'common.close')}
        </Button>
        <SaveButton size="sm" onClick={save} />
      </footer>
    </section>
  )
}

/** `themeId` null, or a theme that has gone, starts a new one. */
export default function ThemeEditor({ themeId, className }: { themeId: string | null; className: string }) {
  const t = useT()
  // Each call without a stored theme makes a blank one with a new id. It is therefore passed to
  // `useState` as a function, to run for the first render and not on every one.
  const start = () => ({ themeId, opening: storedTheme(themeId) ?? blankTheme(t('themeEditor.newName')) })
  const [session, setSession] = useState(start)
  // Setting state during render makes React render again before it goes on to the children, and
  // the matching ids then end it. For example, a session begun with null holds a blank theme with
  // id X. When `themeId` becomes X, the same `opening` is kept, and so is the panel's state. Any
  // other id calls `start`.
  const { opening } = session
  // A new theme that is saved comes back under its own id, and goes on as it is.
  if (themeId !== session.themeId) setSession(themeId === opening.id ? { themeId, opening } : start())
  // The key gives a different theme a fresh panel, so no draft, tab or error carries over from the
  // last one.
  return <EditorPanel key={opening.id} opening={opening} className={className} />
}
