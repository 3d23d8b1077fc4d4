import { useStore } from '../../store/state.ts'
import { EmptyState, type EmptyStateProps, PanelBody, SkeletonGrid } from '../../ui/index.ts'
import { GettingStarted } from './getting-started.tsx'

/** What stands in the slides' place while there is no item to show. */
export function NoSlides(empty: EmptyStateProps) {
  const isLoading = useStore((state) => state.isLoading)
  const aspect = useStore((state) => state.outputAspectRatio)
  return (
    <PanelBody className="flex flex-col bg-well">
      {isLoading ? (
        <SkeletonGrid aspect={aspect} />
      ) : (
        <GettingStarted fallback={<EmptyState {...empty} className="m-auto" />} />
      )}
    </PanelBody>
  )
}
