/*
 * Puts together the timers section of the library: header, quick buttons, the timer list or an
 * empty state, and the presets. The header, the empty state and the rows all open the same dialog
 * by handing a request to show. The dialog then works on that request, and its results come back
 * through the store.
 */
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { EmptyState, useDialogRequest } from '../../ui/index.ts'
import { HeaderAction } from '../library/header-action.tsx'
import { LibraryHeader } from '../library/library-header.tsx'
import { SplitBody } from '../library/split-body.tsx'
import { PresetList } from './preset-list.tsx'
import { QuickBar } from './quick-bar.tsx'
import type { EditorRequest } from './timer-actions.ts'
import { TimerList } from './timer-list.tsx'
import { TimerSpecDialog } from './timer-spec-dialog.tsx'
import { NEW_SPEC } from './timer-specs.ts'

export function TimersPanel() {
  const t = useT()
  const timers = useStore((state) => state.timers)
  // All three conditions must hold for the list to tick each second; otherwise it runs at its
  // slower pace.
  const active = useStore(
    ({ mode, libraryOpen, libraryTab }) => mode === 'show' && libraryOpen && libraryTab === 'timers',
  )
  // The request's key is used as the dialog's key, so a new one remounts it and its fields start
  // from the new spec.
  const { shown, show, close } = useDialogRequest<EditorRequest>()
  const newTimer = () => show({ kind: 'newTimer', spec: NEW_SPEC })

  return (
    <>
      <LibraryHeader
        tab="timers"
        actions={<HeaderAction onClick={newTimer}>{t('timers.newTimer')}</HeaderAction>}
      />
      <SplitBody saved={<PresetList onEdit={show} />}>
        <QuickBar />
        {timers.length > 0 ? (
          <TimerList timers={timers} active={active} onEdit={show} />
        ) : (
          <EmptyState
            compact
            icon="timer"
            title={t('timers.emptyTitle')}
            description={t('timers.emptyBody')}
            primary={{ label: t('timers.newTimer'), icon: 'plus', onClick: newTimer }}
          />
        )}
      </SplitBody>
      {shown && <TimerSpecDialog key={shown.key} request={shown.request} open={shown.open} onClose={close} />}
    </>
  )
}
