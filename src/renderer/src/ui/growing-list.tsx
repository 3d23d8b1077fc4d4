import { type ComponentProps, useEffect, useRef } from 'react'

/** A numbered list that is added to at its end: a new last entry is brought into view, ready to type in. */
export function GrowingList({ count, ...props }: Omit<ComponentProps<'ol'>, 'ref'> & { count: number }) {
  const ref = useRef<HTMLOListElement>(null)
  const lastCount = useRef(count)
  useEffect(() => {
    const added = count === lastCount.current + 1 ? ref.current?.lastElementChild : null
    added?.scrollIntoView({ block: 'nearest' })
    added?.querySelector('input')?.focus()
    lastCount.current = count
  }, [count])
  return <ol ref={ref} {...props} />
}
