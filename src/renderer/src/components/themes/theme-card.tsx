/*
 * Draws one theme as a card in the library grid, with its picture, its details and the actions
 * that apply to it. Data comes in through props and changes go out through the store and the theme
 * actions, so the card keeps no state of its own. `LibraryCard` passes `near` to the render
 * function, and the stage and the controls are drawn only while it is true. The ref to the main
 * button serves both the scroll to an edited card and the handing over of focus.
 */
import { memo, type MouseEvent, useEffect, useRef } from 'react'
import type { Slide } from '#core/slide.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import { SlideStage } from '#render/slide-stage/slide-stage.tsx'
import { useT } from '../../i18n.tsx'
import { openThemeEditor } from '../../store/themes.ts'
import { Badge, Button, cn, DropdownMenu, useConfirm } from '../../ui/index.ts'
import { onceOnClick } from '../../utils/input/double-click.ts'
import { isKeyboardFocused, restoreFocus } from '../../utils/input/focus-modality.ts'
import { CardButton, CardPicture, LibraryCard } from '../library/library-card.tsx'
import { editEntry } from '../library/row-entries.ts'
import { fontLabel } from './font-choices.ts'
import { activateTheme, askAndDeleteTheme, duplicateTheme } from './theme-actions.ts'
import { isBuiltInTheme } from './theme-ids.ts'

interface ThemeCardProps {
  theme: PresentationTheme
  active: boolean
  editing: boolean
  /** By how many items of the running order. */
  used: number
  sample: Slide
  aspect: number
}

/**
 * `memo` compares the props by identity, so a card redraws for its parent only when one of them is
 * a different value. A changed theme has to arrive as a new object.
 */
export const ThemeCard = memo(({ theme, active, editing, used, sample, aspect }: ThemeCardProps) => {
  const t = useT()
  const confirm = useConfirm()
  const button = useRef<HTMLButtonElement>(null)
  const builtIn = isBuiltInTheme(theme)
  // Parts that come out false are dropped by the `filter` before joining. An active theme with
  // `used` 0 shows no count, while an inactive one does show its 0.
  const details = [
    builtIn && t('themes.builtIn'),
    fontLabel(theme.fontFamily, t),
    // The items without a theme of their own follow the active one.
    (used > 0 || !active) && t('themes.usage', { count: used }),
  ]
  const edit = () => openThemeEditor(theme.id)
  const activate = () => void activateTheme(theme)

  /** The button goes with its press. Left on the page, the focus would turn the next Enter into Take. */
  function activateByButton({ currentTarget }: MouseEvent) {
    // This comes before `activate`, because the pressed button is drawn only while the theme is
    // inactive. How it was focused has to be read while it is still on the page.
    restoreFocus(button.current, isKeyboardFocused(currentTarget))
    activate()
  }

  // The editor takes columns from the grid, and the card moves.
  useEffect(() => {
    // With 'nearest', a card already fully in view does not move. The effect also runs on mount,
    // so a card first drawn while its theme is being edited is scrolled to as well.
    if (editing) button.current?.parentElement?.scrollIntoView({ block: 'nearest' })
  }, [editing])

  // A built-in theme passes no `onDelete`. The editing ring is tested first, so it wins on a card
  // that is also active. The name, the details and the active badge do not wait for `near`. Only
  // an animated background asks the stage for 'preview'; the others get 'thumbnail'.
  return (
    <LibraryCard
      name={theme.name}
      menu={[
        editEntry(t, edit),
        { label: t('themes.setActive'), icon: 'check', hidden: active, onSelect: activate },
        { label: t('ui.duplicate'), icon: 'copy', onSelect: () => void duplicateTheme(theme) },
      ]}
      onDelete={builtIn ? undefined : () => askAndDeleteTheme(confirm, theme)}
      className={cn(
        'scroll-my-3 focus-within:shadow-soft hover:shadow-soft motion-safe:hover:-translate-y-px',
        editing ? 'ring-2 ring-brand-1' : active && 'ring-brand-1',
      )}
    >
      {({ near, dropdown }) => (
        <>
          <CardButton
            ref={button}
            data-theme-card={theme.id}
            aria-label={t('themes.editNamed', { name: theme.name })}
            aria-current={editing || undefined}
            onClick={onceOnClick(edit)}
          >
            <CardPicture aspect={aspect}>
              {near && (
                <SlideStage
                  slide={sample}
                  theme={theme}
                  aspectRatio={aspect}
                  mode={theme.backgroundType === 'animated' ? 'preview' : 'thumbnail'}
                />
              )}
            </CardPicture>
            {near && (
              <Badge
                aria-hidden
                icon="edit"
                className={cn(
                  'absolute top-2 right-2 bg-raised text-ink',
                  !editing && 'opacity-0 group-hover/row:opacity-100',
                )}
              >
                {t(editing ? 'themes.editing' : 'common.edit')}
              </Badge>
            )}
          </CardButton>
          {active && (
            <Badge
              icon="check"
              className="pointer-events-none absolute top-2 left-2 bg-brand-1 text-on-solid"
            >
              {t('themes.active')}
            </Badge>
          )}
          <div className="flex h-8.5 items-end gap-0.5 pr-0.5 pl-2.5">
            <p title={theme.name} className="min-w-0 flex-1 truncate pb-1 font-semibold">
              {theme.name}
            </p>
            {near && !active && (
              <Button
                variant="outline"
                size="sm"
                onClick={activateByButton}
                className="h-7 px-1.5 text-caption"
              >
                {t('themes.setActive')}
              </Button>
            )}
            {near && <DropdownMenu {...dropdown} />}
          </div>
          <p className="px-2.5 pt-0.5 pb-2 wrap-break-word text-2xs text-ink-3">
            {details.filter(Boolean).join(' · ')}
          </p>
        </>
      )}
    </LibraryCard>
  )
})
