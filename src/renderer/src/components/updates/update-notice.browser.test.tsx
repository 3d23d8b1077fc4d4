/*
 * Runs the notice and the news dialog together against a stubbed api, controlling when the first
 * answer and each push arrive.
 */
import { expect, test, vi } from 'vitest'
import type { UpdaterStatus } from '#core/updates/updater.ts'
import { button, byRole, expectGone, show } from '../../../gallery/testing.tsx'
import { UpdateNotice } from './update-notice.tsx'
import { WhatsNewModal } from './whats-new-modal.tsx'

const IDLE: UpdaterStatus = { state: 'idle', channel: 'stable', currentVersion: '1.0.0' }

test('a push beats the older first answer, and "On quit" puts off one version only', async () => {
  const firstAnswer = Promise.withResolvers<UpdaterStatus>()
  // Keeps the listener it is given, so the test can send pushes through it later.
  const onUpdaterStatus = vi.fn((_push: (status: UpdaterStatus) => void) => () => {})
  vi.stubGlobal('api', { updaterStatus: () => firstAnswer.promise, onUpdaterStatus })
  await show(
    <>
      <UpdateNotice />
      <WhatsNewModal />
    </>,
  )
  // Two mounted components must share one subscription.
  expect(onUpdaterStatus).toHaveBeenCalledOnce()
  const downloaded = (version: string) =>
    onUpdaterStatus.mock.calls[0]![0]({ ...IDLE, state: 'downloaded', version })

  downloaded('2.0.0')
  // The idle answer arrives after the push; had it won, there would be no button to click.
  firstAnswer.resolve(IDLE)
  await button('On quit').click()
  await expectGone(button('Restart now'))
  downloaded('2.0.1')
  await expect
    .element(byRole('status').getByText('Calvesta Orvanta 2.0.1 is ready to install.'))
    .toBeVisible()
})
