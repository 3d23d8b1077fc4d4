/*
 * Offers the themes for one item of the running order as a radio list, headed by a choice that
 * stands for the active theme. The checked choice is worked out from the item at each render, so
 * nothing about it is kept here. A click hands a theme id to `onChoose`, or undefined for the
 * default, and the caller does the storing. The arrow keys only move the focus.
 */
import { useEffect, useRef } from 'react'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { cn, Icon, LazyPane, roveFocus, useNearView } from '../../ui/index.ts'
import { ThemeSwatch } from '../themes/theme-swatch.tsx'

/**
 * The swatch is drawn only near the view, but its span keeps the width throughout, so names stay
 * aligned while swatches appear.
 */
function ThemeLabel({ theme, name }: { theme: PresentationTheme | undefined; name: string }) {
  const ref = useRef<HTMLSpanElement>(null)
  const near = useNearView(ref)
  return (
    <>
      <span ref={ref} className="w-11 shrink-0">
        {near && theme && <ThemeSwatch theme={theme} width={44} />}
      </span>
      <span className="flex-1 truncate">{name}</span>
    </>
  )
}

interface ThemeChoicesProps {
  heading: string
  item: ServiceItem
  onChoose: (themeId: string | undefined) => void
}

export function ThemeChoices({ heading, item, onChoose }: ThemeChoicesProps) {
  const t = useT()
  const themes = useStore((state) => state.presentationThemes)
  // Undefined when no theme has the active id. The default choice then has an empty name in its
  // label and no swatch.
  const active = useStore((state) => themes.find(({ id }) => id === state.activeThemeId))
  const choices = [
    { id: undefined, name: t('service.themeDefault', { name: active?.name ?? '' }), theme: active },
    ...themes.map((theme) => ({ id: theme.id, name: theme.name, theme })),
  ]
  // Looked up in the list rather than taken from the item. If the item names a theme that is no
  // longer there, this is undefined, which equals the id of the default choice. So there is a
  // checked radio, and with it a button that Tab can reach.
  const checkedId = themes.find(({ id }) => id === item.themeId)?.id

  const checkedRef = useRef<HTMLButtonElement>(null)
  useEffect(() => {
    // The focus moves in the next frame, not during the mount, and the cleanup cancels it if the
    // list closes first. The empty dependency list makes it happen once, so a later change of
    // theme does not pull the focus back.
    const frame = requestAnimationFrame(() => checkedRef.current?.focus())
    return () => cancelAnimationFrame(frame)
  }, [])

  return (
    <>
      <p className="truncate px-3 pt-2.5 pb-1 eyebrow">{heading}</p>
      <LazyPane
        role="radiogroup"
        aria-label={heading}
        tabIndex={-1}
        // Only the focus moves: a theme that followed it would flicker on the screens.
        onKeyDown={(event) => roveFocus(event, 'button')}
        className="max-h-64 flex-none p-1"
      >
        {choices.map(({ id, name, theme }) => {
          const checked = id === checkedId
          return (
            <button
              key={id ?? ''}
              ref={checked ? checkedRef : undefined}
              type="button"
              role="radio"
              aria-checked={checked}
              tabIndex={checked ? 0 : -1}
              onClick={() => onChoose(id)}
              className={cn(
                'flex h-9 w-full items-center gap-2.5 rounded-field px-2 text-left -outline-offset-2 hover:bg-surface-3',
                checked && 'font-semibold text-brand-ink',
              )}
            >
              <ThemeLabel theme={theme} name={name} />
              {checked && <Icon name="check" size={14} />}
            </button>
          )
        })}
      </LazyPane>
    </>
  )
}
