import { useEffect, useRef } from 'react'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { cn, Icon, roveFocus } from '../../ui/index.ts'

/** Only the focus moves: a theme that followed it would flicker on the screens. */
interface ThemeChoicesProps {
  heading: string
  item: ServiceItem
  onChoose: (themeId: string | undefined) => void
}

export function ThemeChoices({ heading, item, onChoose }: ThemeChoicesProps) {
  const t = useT()
  const themes = useStore((state) => state.presentationThemes)
  const activeName = useStore((state) => themes.find(({ id }) => id === state.activeThemeId)?.name ?? '')
  const choices = [{ id: undefined, name: t('service.themeDefault', { name: activeName }) }, ...themes]
  const checkedId = themes.find(({ id }) => id === item.themeId)?.id

  const checkedRef = useRef<HTMLButtonElement>(null)
  useEffect(() => {
    const frame = requestAnimationFrame(() => checkedRef.current?.focus())
    return () => cancelAnimationFrame(frame)
  }, [])

  return (
    <>
      <p className="truncate px-3 pt-2.5 pb-1 eyebrow">{heading}</p>
      <div
        role="radiogroup"
        aria-label={heading}
        tabIndex={-1}
        onKeyDown={(event) => roveFocus(event, 'button')}
        className="max-h-64 overflow-y-auto p-1"
      >
        {choices.map(({ id, name }) => {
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
                'flex h-8 w-full items-center gap-2 rounded-field px-2 text-left -outline-offset-2 hover:bg-surface-3',
                checked ? 'font-semibold' : 'text-ink-2',
              )}
            >
              <span className="flex-1 truncate">{name}</span>
              {checked && <Icon name="check" size={14} className="text-brand-ink" />}
            </button>
          )
        })}
      </div>
    </>
  )
}
