/*
 * Chooses one message for a Bible tab without results. The checks run from the most basic need to
 * the least: a list, a Bible in it, its text, then a search that worked. The first that fails
 * decides.
 */
import { useT } from '../../i18n.tsx'
import { Callout, EmptyState, LoadingState, Skeleton, SkeletonRows } from '../../ui/index.ts'
import { importBible, useBibleList } from './bible-list.ts'

function BibleSkeleton() {
  return (
    <>
      <Skeleton className="mx-3 mt-1.5 h-12 rounded-cta" />
      <SkeletonRows rows={4} />
    </>
  )
}

/** What the section shows while it has no verses to show. */
export function Notice({ loading, error }: { loading: boolean; error: string | null }) {
  const t = useT()
  const bibles = useBibleList((list) => list.bibles)
  const importing = useBibleList((list) => list.importing)

  // Null must be told from empty: until the list has been read, the invitation to import would be
  // premature.
  if (!bibles) return <BibleSkeleton />
  if (bibles.length === 0) {
    return (
      <EmptyState
        icon="book"
        title={t('libraryDrawer.bible.emptyTitle')}
        description={t('bible.importHint')}
        primary={{
          label: t('libraryDrawer.bible.importAction'),
          icon: 'upload',
          busy: importing,
          onClick: () => void importBible(),
        }}
      />
    )
  }
  // Comes before the error, so a message is not shown while a load is still running.
  if (loading) {
    return (
      <>
        <LoadingState label={t('bible.loading')} className="px-3 py-1.5" />
        <BibleSkeleton />
      </>
    )
  }
  if (error) {
    return (
      <Callout tone="danger" role="alert" className="mx-3 mt-1.5">
        {error}
      </Callout>
    )
  }
  // Everything is ready and nothing has been found, so this explains how to search.
  return <EmptyState icon="book" title={t('libraryDrawer.bible.hintTitle')} description={t('bible.hint')} />
}
