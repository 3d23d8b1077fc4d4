/*
 * Lists the plans that window.api returns, each with a button to open it. The status state, the
 * last sync time and a retry counter are joined into one revision string, and a change in any of
 * them fetches the list again. Which plan is being opened is the parent's state: it passes through
 * to the rows, where it marks one as busy and makes them all inactive.
 */
import { useEffect, useId, useState } from 'react'
import type { CalvestaPlanSummary, CalvestaStatus } from '#core/calvesta/status.ts'
import { useT } from '../../i18n.tsx'
import { Button, Callout, EmptyState, SkeletonRows } from '../../ui/index.ts'
import { OpenableService } from '../openable-service.tsx'
import { useWhen } from './use-when.ts'

interface OpeningProps {
  openingId: string | null
  onOpen: (planId: string) => void
}

/** Read again whenever `revision` changes; the rows stay meanwhile. */
function usePlans(revision: string): CalvestaPlanSummary[] | 'loading' | 'error' {
  // The revision is kept with the answer, so that a later render can tell whether it belongs to
  // the current request.
  const [answer, setAnswer] = useState<{ revision: string; plans: CalvestaPlanSummary[] | 'error' }>()
  useEffect(() => {
    // Cleared on cleanup, so a late answer to an earlier revision cannot replace a newer one.
    let wanted = true
    void window.api
      .calvestaListPlans()
      .catch(() => 'error' as const)
      .then((plans) => wanted && setAnswer({ revision, plans }))
    return () => {
      wanted = false
    }
  }, [revision])
  // Only rows outlive their revision. An earlier error or empty list does not: after a retry the
  // stored revision ends in 0 and the current one in 1, so the skeleton shows until the new answer
  // is there. If that answer is an error, it replaces the old rows too.
  const hasRows = answer && answer.plans !== 'error' && answer.plans.length > 0
  return answer && (hasRows || answer.revision === revision) ? answer.plans : 'loading'
}

function PlanRow({ plan, openingId, onOpen }: OpeningProps & { plan: CalvestaPlanSummary }) {
  const t = useT()
  const when = useWhen()
  const facts = [
    when(plan.serviceDate),
    plan.eventTitle && t('calvesta.event', { title: plan.eventTitle }),
    t('calvesta.items', { count: plan.itemCount }),
  ]
  return (
    <li>
      <OpenableService
        title={plan.title}
        facts={facts}
        open={{
          children: t('calvesta.open'),
          busy: openingId === plan.id,
          inactive: openingId !== null,
          onClick: () => onOpen(plan.id),
        }}
      />
    </li>
  )
}

export function UpcomingPlans({ status, ...opening }: OpeningProps & { status: CalvestaStatus }) {
  const t = useT()
  const headingId = useId()
  const [attempt, setAttempt] = useState(0)
  const plans = usePlans(`${status.state} ${status.lastSyncAt} ${attempt}`)

  function body() {
    if (plans === 'loading') return <SkeletonRows rows={3} className="px-0" />
    if (plans === 'error') {
      const retry = (
        <Button variant="ghost" size="sm" onClick={() => setAttempt(attempt + 1)}>
          {t('ui.retry')}
        </Button>
      )
      return (
        <Callout tone="danger" role="alert" action={retry} className="mt-2">
          {t('calvesta.plansFailed')}
        </Callout>
      )
    }
    if (plans.length === 0) return <EmptyState compact icon="inbox" description={t('calvesta.noPlans')} />
    return (
      <ul aria-labelledby={headingId} className="divide-y">
        {plans.map((plan) => (
          <PlanRow key={plan.id} plan={plan} {...opening} />
        ))}
      </ul>
    )
  }

  return (
    <section className="mt-3">
      <h3 id={headingId} className="border-b pb-2 eyebrow">
        {t('calvesta.plans')}
      </h3>
      {body()}
    </section>
  )
}
