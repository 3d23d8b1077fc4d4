/*
 * Shows a checklist of language, songs, Bibles and screen where the slides would be, and gives way
 * to the caller's fallback once it no longer applies. GettingStarted looks at the dismissal alone;
 * FirstSteps reads the store and the Bible list and decides whether the library still counts as
 * new. The counts and the output snapshot become rows in useSteps, which StepRow draws. The test
 * image is presented as an item like any other, so both a failed start and the toast's button have
 * to take it out again.
 */
import { type ReactNode, useId, useState } from 'react'
import { statusOf } from '#core/outputs/primary-output.ts'
import { LOCALE_NAMES } from '#i18n/locale-names.ts'
import { useLocale, useT } from '../../i18n.tsx'
import { inShowOrder, sendIntent } from '../../store/intents.ts'
import { openSettings, openSongEditor, setLibraryTab, setOutputsPanelOpen } from '../../store/panels.ts'
import { presentNow, removeServiceItem } from '../../store/running-order.ts'
import { getState, storeT, useStore } from '../../store/state.ts'
import { notify } from '../../store/toasts.ts'
import { Button, cn, Icon, type IconName, TONE_CLASSES, useRetained } from '../../ui/index.ts'
import { useAnswer } from '../../utils/hooks/use-answer.ts'
import { recall, remember } from '../../utils/remembered.ts'
import { testPatternItem } from '../deck/test-pattern.ts'

const DISMISSED_KEY = 'orvanta.gettingStartedDone'
const TEST_TOAST_MS = 60_000
/** A new library holds one sample song. */
const SAMPLE_SONGS = 1

/**
 * Read beside the stored value, so a dismissal holds when the component mounts again even if
 * recall does not give the "1" back.
 */
let dismissedHere = false

/**
 * The icon is also the React key of its row and a button's label the key of the button, so neither
 * may repeat within its list.
 */
interface Step {
  icon: IconName
  done: boolean
  title: string
  status: string
  buttons: { label: string; icon?: IconName; disabled?: boolean; run: () => void }[]
}

/** The toast stays for a minute, and the show may have moved on by then. */
async function removeTestImage(id: string): Promise<void> {
  // The program is read inside the callback and not before it, so the check stands right beside
  // the intent that depends on it.
  await inShowOrder(async () => {
    // If another item has gone on air since, nothing is cleared and only the test item goes.
    if (getState().presentation.program?.itemId === id) await sendIntent({ type: 'clearAll' })
  })
  // Comes after the awaited clear, so the item is still listed while its image is being taken off
  // the output.
  removeServiceItem(id)
}

async function showTestImage(): Promise<void> {
  // This runs from a click, outside rendering, where the useT hook cannot be called.
  const t = storeT()
  const item = testPatternItem(t('start.testTitle'), t('start.testCaption'))
  // A presentation that fails leaves no test item behind and raises no toast.
  if (!(await presentNow(item)).ok) return removeServiceItem(item.id)
  notify(t('start.testOnAir'), 'success', {
    duration: TEST_TOAST_MS,
    action: { label: t('start.testRemove'), onClick: () => void removeTestImage(item.id) },
  })
}

function useSteps(songs: number, bibles: number): Step[] {
  const t = useT()
  const locale = useLocale()
  const snapshot = useStore((state) => state.outputs)
  // Until there is a snapshot of the outputs, the screen step counts as not done and its test
  // button stays disabled.
  const canGoLive = snapshot?.canGoLive ?? false
  // Counts enabled outputs without an issue; one that has no status counts too. Of three outputs,
  // one disabled and one with an issue, this gives 1. The status text below shows at least 1
  // whenever the show can go live, even if this count is 0.
  const ready =
    snapshot?.outputs.filter(({ id, enabled }) => enabled && !statusOf(snapshot, id)?.issue).length ?? 0
  return [
    {
      icon: 'globe',
      done: true,
      title: t('start.language'),
      status: LOCALE_NAMES[locale],
      buttons: [{ label: t('start.languageChange'), run: () => openSettings('language') }],
    },
    {
      icon: 'music',
      done: songs > SAMPLE_SONGS,
      title: t('start.songs'),
      status: t('start.songsCount', { count: songs }),
      buttons: [
        { label: t('start.songsImport'), icon: 'download', run: () => openSettings('migration') },
        { label: t('libraryDrawer.songs.newSong'), icon: 'plus', run: () => openSongEditor(null) },
      ],
    },
    {
      icon: 'book',
      done: bibles > 0,
      title: t('start.bible'),
      status: t('start.bibleCount', { count: bibles }),
      buttons: [{ label: t('start.bibleAdd'), icon: 'plus', run: () => setLibraryTab('bible') }],
    },
    {
      icon: 'monitor',
      done: canGoLive,
      title: t('start.screen'),
      status: canGoLive ? t('start.screenReady', { count: Math.max(1, ready) }) : t('start.screenMissing'),
      buttons: [
        { label: t('outputs.title'), run: () => setOutputsPanelOpen(true) },
        {
          label: t('start.screenTest'),
          icon: 'image',
          disabled: !canGoLive,
          run: () => void showTestImage(),
        },
      ],
    },
  ]
}

function StepRow({ icon, done, title, status, buttons }: Step) {
  return (
    <li className="flex items-start gap-3 border-b py-2.5">
      <span
        className={cn(
          'grid size-8 shrink-0 place-items-center rounded-field',
          TONE_CLASSES[done ? 'success' : 'neutral'],
        )}
      >
        <Icon name={done ? 'check' : icon} size={16} />
      </span>
      <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-3 gap-y-2">
        <div className="grow">
          <h3 className="font-semibold">{title}</h3>
          <p className="text-2xs text-ink-3">{status}</p>
        </div>
        <div className="flex flex-wrap gap-1">
          {buttons.map((button) => (
            <Button
              key={button.label}
              variant="outline"
              size="sm"
              disabled={button.disabled}
              onClick={button.run}
            >
              {button.icon && <Icon name={button.icon} size={14} />}
              {button.label}
            </Button>
          ))}
        </div>
      </div>
    </li>
  )
}

function FirstSteps({ fallback, onDismiss }: { fallback: ReactNode; onDismiss: () => void }) {
  const t = useT()
  const titleId = useId()
  const songs = useStore((state) => state.songs.length)
  // Songs that are still loading count as not blank, so a full library does not flash the
  // checklist before its songs arrive.
  const isBlank = useStore((state) => state.serviceItems.length === 0 && !state.songsLoading)
  const version = useStore((state) => state.bibleListVersion)
  const list = useRetained(
    useAnswer(version, () => window.api.getBibleList().catch(() => 'unknown' as const)),
  )
  // A failed request answers "unknown", which ends up as null just like an answer that is not
  // there yet. Null means the count is not known and keeps the fallback; 0 means an empty list and
  // may show the checklist.
  const bibles = Array.isArray(list) ? list.length : null
  // Called before the early return because hooks must run in the same order on each render. The 0
  // that replaces null is never seen, as the next line returns the fallback then.
  const steps = useSteps(songs, bibles ?? 0)
  // One song and two Bibles keep the checklist; two songs and one Bible end it. The screen step
  // has no say here.
  if (!isBlank || bibles === null || (songs > SAMPLE_SONGS && bibles > 0)) return fallback

  return (
    <div className="min-h-0 flex-1 overflow-y-auto bg-surface">
      <section aria-labelledby={titleId} className="mx-auto max-w-xl animate-fade-in px-3 pt-4 pb-2">
        <h2 id={titleId} className="font-display text-heading font-semibold">
          {t('start.title')}
        </h2>
        <p className="mt-0.5 text-caption text-ink-3">{t('start.subtitle')}</p>
        <ol className="mt-3 border-t">
          {steps.map((step) => (
            <StepRow key={step.icon} {...step} />
          ))}
        </ol>
        <div className="mt-2 flex justify-end">
          <Button variant="ghost" size="sm" className="-mr-2.5" onClick={onDismiss}>
            {t('start.dismiss')}
          </Button>
        </div>
      </section>
    </div>
  )
}

/** Stands where the slides will be, for as long as the library is new and the running order empty. */
export function GettingStarted({ fallback }: { fallback: ReactNode }) {
  // Passed as a function so that storage is read on mount and not on each render.
  const [dismissed, setDismissed] = useState(() => dismissedHere || recall(DISMISSED_KEY) === '1')
  function dismiss() {
    rememberDismissal()
    setDismissed(true)
  }
  // FirstSteps is not mounted after a dismissal, so the Bible list is not requested for a
  // checklist that nobody will see.
  return dismissed ? fallback : <FirstSteps fallback={fallback} onDismiss={dismiss} />
}

/**
 * The variable serves later mounts in this session, the stored value the sessions after it.
 */
function rememberDismissal(): void {
  dismissedHere = true
  remember(DISMISSED_KEY, '1')
}
