/*
 * Shows the active theme on a button and opens a popover to pick, edit, delete or create one. The
 * button and the list both start from `useActiveTheme`, so the ticked row is the theme named on
 * the button. The popover's state lives in the outer component, which hands `closing` down to wrap
 * each action. The rows therefore never handle the popover themselves.
 */
import { useEffect, useRef } from 'react'
import type { PresentationTheme } from '#core/themes/theme.ts'
import { useT } from '../../i18n.tsx'
import { setMode } from '../../store/panels.ts'
import { useStore } from '../../store/state.ts'
import { openThemeEditor } from '../../store/themes.ts'
import {
  Button,
  cn,
  Icon,
  IconButton,
  LazyPane,
  PanelHeader,
  Popover,
  roveFocusFromMember,
  Tooltip,
  useConfirm,
  useNearView,
  usePopover,
} from '../../ui/index.ts'
import { ROW_ACTION_CLASS } from '../library/library-row.tsx'
import { activateTheme, askAndDeleteTheme, createTheme } from './theme-actions.ts'
import { isBuiltInTheme } from './theme-ids.ts'
import { ThemeSwatch } from './theme-swatch.tsx'
import { useActiveTheme } from './use-active-theme.ts'

/**
 * Matches only the main button of a row. The arrow keys are given this selector, so the edit and
 * delete buttons are not among its members.
 */
const OPTION = '[data-theme-option]'

/** Makes a click handler that closes the popover before it acts. */
type Closing = (action: () => unknown) => () => void

function ThemeOption({
  theme,
  shown,
  closing,
}: {
  theme: PresentationTheme
  shown: boolean
  closing: Closing
}) {
  const t = useT()
  const confirm = useConfirm()
  const row = useRef<HTMLLIElement>(null)
  // Only rows near the view draw a stage and their action buttons. The row's fixed height and the
  // swatch's fixed width keep the list from shifting when these appear.
  const near = useNearView(row)
  const action = { size: 'iconSm', tooltipSide: 'left', className: ROW_ACTION_CLASS } as const
  // A press makes the theme active at once. `aria-pressed` marks the one in use, and the list
  // looks for that attribute to place the focus on opening. Built-in themes get no delete button.
  return (
    <li ref={row} className="group/row flex h-9 items-center rounded-field pr-0.5 hover:bg-surface-3">
      <button
        type="button"
        data-theme-option
        aria-pressed={shown}
        onClick={closing(() => activateTheme(theme))}
        className={cn(
          'flex h-full min-w-0 flex-1 items-center gap-2.5 rounded-field px-1.5 text-left -outline-offset-2',
          shown && 'font-semibold text-brand-ink',
        )}
      >
        <span className="w-11 shrink-0">{near && <ThemeSwatch theme={theme} width={44} />}</span>
        <span className="flex-1 truncate">{theme.name}</span>
        {shown && <Icon name="check" size={14} label={t('themes.active')} />}
      </button>
      {near && (
        <IconButton
          {...action}
          icon="edit"
          label={t('themes.edit')}
          onClick={closing(() => openThemeEditor(theme.id))}
        />
      )}
      {near && !isBuiltInTheme(theme) && (
        <IconButton
          {...action}
          icon="trash"
          label={t('themes.delete')}
          onClick={closing(() => askAndDeleteTheme(confirm, theme))}
        />
      )}
    </li>
  )
}

function ThemeOptions({
  open,
  shownId,
  closing,
}: {
  open: boolean
  shownId: string | undefined
  closing: Closing
}) {
  const t = useT()
  const themes = useStore((state) => state.presentationThemes)
  const pane = useRef<HTMLDivElement>(null)

  // The popover's own `autoFocus` is off, so the focus is placed here, on the theme in use. It
  // waits a frame after `open` turns true, and closing before then cancels it. If no row is
  // pressed, the focus is left where it is.
  useEffect(() => {
    if (!open) return undefined
    const frame = requestAnimationFrame(() =>
      pane.current?.querySelector<HTMLElement>('[aria-pressed="true"]')?.focus(),
    )
    return () => cancelAnimationFrame(frame)
  }, [open])

  // Creating a theme and going to the Themes view also pass through `closing`, so the popover is
  // not left open over what follows.
  return (
    <>
      <PanelHeader title={t('themes.choose')} meta={t('themes.count', { count: themes.length })} />
      <LazyPane
        ref={pane}
        onKeyDown={(event) => roveFocusFromMember(event, OPTION)}
        className="max-h-[min(420px,60vh)] flex-auto scroll-py-1.5 p-1.5"
      >
        <ul>
          {themes.map((theme) => (
            <ThemeOption key={theme.id} theme={theme} shown={theme.id === shownId} closing={closing} />
          ))}
        </ul>
      </LazyPane>
      <div className="flex shrink-0 justify-between gap-1 border-t p-1.5">
        <Button variant="ghost" size="sm" onClick={closing(createTheme)}>
          <Icon name="plus" size={14} />
          {t('themes.new')}
        </Button>
        <Button variant="ghost" size="sm" onClick={closing(() => setMode('themes'))}>
          <Icon name="palette" size={14} />
          {t('themes.manage')}
        </Button>
      </div>
    </>
  )
}

/** The header's short way to another theme during a service. */
export function ThemeSelector() {
  const t = useT()
  // Can be undefined. The button then shows the fallback name and a palette icon, and no row is
  // marked.
  const theme = useActiveTheme()
  const { open, close, trigger, props } = usePopover()
  const name = theme?.name ?? t('themes.fallbackName')
  // The outer call happens on render and only wraps the action; the inner one runs on the click.
  // Closing comes first, so an action that asks a question or changes the view does not start with
  // the popover still set to open. `void` lets an action return a promise that is not awaited.
  const closing: Closing = (action) => () => {
    close()
    void action()
  }

  // The tooltip is disabled while the popover is open, so the two do not overlap.
  return (
    <>
      <Tooltip label={t('themes.selectorHint')} side="bottom" disabled={open}>
        <Button
          {...trigger}
          variant="subtle"
          size="sm"
          aria-label={t('themes.chooseCurrent', { name })}
          className="max-w-55 min-w-0 shrink gap-2 px-2 no-drag"
        >
          {theme ? <ThemeSwatch theme={theme} width={24} /> : <Icon name="palette" size={16} />}
          <span className="truncate">{name}</span>
          <Icon name="chevronDown" size={14} className={cn('transition-transform', open && 'rotate-180')} />
        </Button>
      </Tooltip>
      <Popover
        {...props}
        align="end"
        autoFocus={false}
        label={t('themes.choose')}
        className="flex w-84 flex-col"
      >
        <ThemeOptions open={open} shownId={theme?.id} closing={closing} />
      </Popover>
    </>
  )
}
