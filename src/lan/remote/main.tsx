/*
 * Starts the phone remote: it sets the theme, attaches the page-wide key and click handlers, draws
 * the page and then boots the link. The token in the link store decides whether the remote is
 * mounted beside the hidden pairing form.
 */
import './styles/index.css'
import { createRoot } from 'react-dom/client'
import { type Pairing, PairingForm } from '../shared/pairing-form.tsx'
import { STAGE_TOKEN_KEY, store } from '../shared/storage.ts'
import { keepFocus } from './focus.ts'
import { handleKey } from './keys.ts'
import { Remote } from './remote.tsx'
import { adopt, boot, useLink } from './show.ts'
import { guardTap } from './taps.ts'
import { L } from './texts.ts'

function onPaired({ token, scope }: Pairing): void {
  // Any other scope belongs to the stage page, which gets the token through storage. `replace`
  // keeps this page out of the history.
  if (scope === 'control') return adopt(token)
  store(STAGE_TOKEN_KEY, token)
  location.replace('/stage')
}

function RemotePage() {
  const paired = useLink(({ token }) => token !== null)
  const expired = useLink((link) => link.expired)
  return (
    <>
      <PairingForm texts={L} hidden={paired} expired={expired} onPaired={onPaired} />
      {paired && <Remote />}
    </>
  )
}

const lightScheme = matchMedia('(prefers-color-scheme: light)')
function followScheme(): void {
  document.documentElement.dataset.theme = lightScheme.matches ? 'light' : 'dark'
}
followScheme()
// Safari 13 has no `addEventListener` here.
lightScheme.addListener(followScheme)

document.addEventListener('keydown', handleKey)
// Captured at the document, so it runs before the handlers of any control.
document.addEventListener('click', guardTap, true)
document.addEventListener('click', keepFocus)
createRoot(document.getElementById('root')!).render(<RemotePage />)
void boot()
