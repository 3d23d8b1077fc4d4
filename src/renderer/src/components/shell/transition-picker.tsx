/*
 * Edits the default transition in the store, either in place or behind a button that sums it up
 * and opens the same fields in a popover. Both parts read the same store value and changes are
 * written straight to it, so the button's sample and text follow along while the popover is open.
 */
import { normalizeTransition } from '#core/show/transition.ts'
import { TransitionSample } from '#render/transition-sample.tsx'
import { useT } from '../../i18n.tsx'
import { setTransition } from '../../store/settings.ts'
import { useStore } from '../../store/state.ts'
import { Button, cn, Icon, Popover, usePopover } from '../../ui/index.ts'
import { transitionFacts } from './transition-choice.ts'
import { TransitionFields } from './transition-fields.tsx'

/** Edits the default transition. */
export function GlobalTransitionFields({ ariaLabel }: { ariaLabel: string }) {
  // No `inherited` is passed on, so there is no Default tile to choose. The check in `onChange`
  // drops a null, since the default itself has nothing to follow.
  const transition = useStore((state) => state.transition)
  return (
    <TransitionFields
      ariaLabel={ariaLabel}
      value={transition}
      onChange={(value) => value && setTransition(normalizeTransition(value))}
    />
  )
}

/**
 * `ariaLabel` names the button and the popover and is also the visible heading inside it.
 */
interface TransitionPickerProps {
  ariaLabel: string
  className?: string | undefined
  summaryClassName?: string | undefined
}

export function TransitionPicker({ ariaLabel, className, summaryClassName }: TransitionPickerProps) {
  const transition = useStore((state) => state.transition)
  // A cut gives one entry, its name; other kinds add a second with the duration. The button's
  // label joins them into one text, while on screen each gets its own span, with its text as the
  // React key.
  const facts = transitionFacts(useT(), transition)
  const { trigger, props } = usePopover()
  return (
    <>
      <Button
        {...trigger}
        variant="outline"
        size="sm"
        aria-label={`${ariaLabel}: ${facts.join('')}`}
        className={cn('px-2', className)}
      >
        <TransitionSample transition={transition} className="w-7.5 shrink-0 rounded-inner" />
        <span
          className={cn('whole-facts min-w-0 flex-1 text-left text-caption font-medium', summaryClassName)}
        >
          {facts.map((fact) => (
            <span key={fact}>{fact}</span>
          ))}
        </span>
        <Icon name="chevronUp" size={14} />
      </Button>
      <Popover {...props} side="top" align="end" label={ariaLabel} className="flex w-105 flex-col gap-2 p-3">
        <span className="eyebrow">{ariaLabel}</span>
        <GlobalTransitionFields ariaLabel={ariaLabel} />
      </Popover>
    </>
  )
}
