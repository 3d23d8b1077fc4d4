/*
 * Puts the Outputs button and its dialog on the show page. Snapshots that the dialog hands back go
 * into the shared `useShow` store, so the button and the monitor see them too. Errors and copy
 * results meet in one local notice that clears itself.
 */
import { useEffect, useState } from 'react'
import { DEFAULT_REMOTE_PORT } from '#core/remote.ts'
import { useT } from '../../i18n.tsx'
import { Callout } from '../../ui/index.ts'
import { OutputsButton } from '../outputs/outputs-button.tsx'
import { OutputsPanel } from '../outputs/outputs-panel.tsx'
import { useShow } from './store.ts'

const NOTICE_MS = 7000

/** Feeds the Outputs dialog from this page's store, and shows its notices, since the page has no toasts. */
export function OutputsTool() {
  const t = useT()
  const { outputs, library, state } = useShow()
  const [open, setOpen] = useState(false)
  // There is one notice at a time: a newer one replaces the one on screen.
  const [notice, setNotice] = useState<{ text: string; tone: 'info' | 'danger' } | null>(null)
  const showError = (text: string) => setNotice({ text, tone: 'danger' })

  // Every `setNotice` call passes a new object, so even a repeated text restarts the full 7
  // seconds. The cleanup stops the old timer from removing the newer notice early.
  useEffect(() => {
    if (!notice) return
    const timer = setTimeout(() => setNotice(null), NOTICE_MS)
    return () => clearTimeout(timer)
  }, [notice])

  // The outcome is known only once the clipboard promise settles, so `done` is shown on success
  // and never in advance.
  function copyText(text: string, done: string) {
    navigator.clipboard.writeText(text).then(
      () => setNotice({ text: done, tone: 'info' }),
      () => showError(t('common.copyFailed')),
    )
  }

  // Until the library has loaded, the dialog gets no themes and the default remote port.
  return (
    <div className="flex no-drag">
      <OutputsButton outputs={outputs} onClick={() => setOpen(true)} />
      <OutputsPanel
        open={open}
        onClose={() => setOpen(false)}
        api={window.api}
        outputs={outputs}
        setOutputs={(snapshot) => useShow.setState({ outputs: snapshot })}
        presentationThemes={library?.themes ?? []}
        timers={state.timers}
        remotePort={library?.settings.remotePort ?? DEFAULT_REMOTE_PORT}
        setRemoteStatus={() => {}}
        notify={showError}
        copyText={copyText}
      />
      {notice && (
        <div className="fixed bottom-4 left-4 z-(--z-toast) max-w-100 rounded-field bg-raised shadow-float">
          <Callout role="alert" tone={notice.tone}>
            {notice.text}
          </Callout>
        </div>
      )}
    </div>
  )
}
