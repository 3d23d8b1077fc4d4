// A view that throws costs its own place only: the show bar and the keys go on working.
import { type ComponentType, memo, Suspense, useEffect } from 'react'
import { ErrorBoundary } from '#render/error-boundary.tsx'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { EmptyState } from '../../ui/index.ts'
import { useModalLayer } from '../../utils/input/modal-stack.ts'

interface GuardProps {
  view: ComponentType | undefined
}

function PaneFailed({ retry }: { retry: () => void }) {
  const t = useT()
  return (
    <EmptyState
      icon="alert"
      description={t('errors.panelFailed')}
      secondary={{ label: t('ui.retry'), onClick: retry }}
      className="flex-1"
    />
  )
}

const offerRetry = (retry: () => void) => <PaneFailed retry={retry} />
const retryOnChange = (retry: () => void) => <RetryOnChange retry={retry} />

export const Pane = memo(function Pane({ view: View }: GuardProps) {
  if (!View) return null
  return (
    <ErrorBoundary resetKey={View} fallback={offerRetry}>
      <Suspense>
        <View />
      </Suspense>
    </ErrorBoundary>
  )
})

/** What is typed for an editor whose code is still on its way must not run the show. */
function LoadingOverlay() {
  useModalLayer(true, () => {})
  return <div data-overlay-root className="fixed inset-0 z-(--z-dialog) cursor-progress" />
}

/** For dialogs and small tools, which have no room for a notice. A failed one is tried again at the next change. */
export function Overlay({ view: View }: GuardProps) {
  if (!View) return null
  return (
    <ErrorBoundary fallback={retryOnChange}>
      <Suspense fallback={<LoadingOverlay />}>
        <View />
      </Suspense>
    </ErrorBoundary>
  )
}

function RetryOnChange({ retry }: { retry: () => void }) {
  useEffect(() => useStore.subscribe(retry), [retry])
  return null
}
