/*
 * Lets the operator size the slide cards. The slider keeps no value of its own: it reads
 * `thumbSize` from the stored layout and writes each change back through `setLayout`. Its limits
 * come from `UI_LAYOUT_LIMITS`, and it moves in steps of 10.
 */
import { UI_LAYOUT_LIMITS } from '#core/settings/ui-layout.ts'
import { useT } from '../../i18n.tsx'
import { setLayout } from '../../store/layout.ts'
import { useStore } from '../../store/state.ts'
import { cn, Icon, Slider } from '../../ui/index.ts'

export function ThumbSizeSlider({ className }: { className?: string }) {
  const t = useT()
  const value = useStore((state) => state.layout.thumbSize)
  return (
    <div className={cn('flex shrink-0 items-center gap-1.5 text-ink-4', className)}>
      <Icon name="grid" size={12} />
      <Slider
        {...UI_LAYOUT_LIMITS.thumbSize}
        step={10}
        value={value}
        onValueChange={(thumbSize) => setLayout({ thumbSize })}
        aria-label={t('grid.thumbSize')}
        className="w-18 text-ink-3"
      />
      <Icon name="grid" />
    </div>
  )
}
