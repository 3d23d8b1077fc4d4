import type { ReactNode } from 'react'
import { PanelBody } from '../../ui/index.ts'

/** A section's controls and what is saved for them: side by side, or one under the other in a narrow library. */
export function SplitBody({ children, saved }: { children: ReactNode; saved: ReactNode }) {
  return (
    <PanelBody className="@container scroll-py-2">
      <div className="grid @min-[600px]:min-h-full @min-[600px]:grid-cols-[3fr_2fr]">
        <div className="min-w-0 pb-2">{children}</div>
        <div className="min-w-0 border-t pb-1 @min-[600px]:border-t-0 @min-[600px]:border-l">{saved}</div>
      </div>
    </PanelBody>
  )
}

export function ListHeading({ title, children }: { title: string; children?: ReactNode }) {
  return (
    <div className="flex h-9 items-center justify-between pr-1.5 pl-3">
      <h3 className="truncate eyebrow">{title}</h3>
      {children}
    </div>
  )
}
