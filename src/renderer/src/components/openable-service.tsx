import { type ReactNode, useId } from 'react'
import { Button, type ButtonProps, Icon } from '../ui/index.ts'

interface OpenableServiceProps {
  title: string
  /** Those that are missing are left out. The last one is never cut. */
  facts: (string | null)[]
  open: ButtonProps
  menu?: ReactNode
}

/** The row of a whole service that can replace the running order: a saved copy, or a plan from the cloud. */
export function OpenableService({ title, facts, open, menu }: OpenableServiceProps) {
  const titleId = useId()
  const details = facts.filter(Boolean)
  return (
    <div className="flex h-12 items-center gap-2">
      <Icon name="list" className="mr-1 text-ink-3" />
      <div className="min-w-0 flex-1">
        <p id={titleId} title={title} className="truncate font-medium text-ink">
          {title}
        </p>
        <p title={details.join(' · ')} className="flex text-2xs whitespace-pre text-ink-3 tabular-nums">
          <span className="truncate">{details.slice(0, -1).join(' · ')}</span>
          <span>
            {details.length > 1 && ' · '}
            {details.at(-1)}
          </span>
        </p>
      </div>
      <Button variant="outline" size="sm" aria-describedby={titleId} {...open} />
      {menu}
    </div>
  )
}
