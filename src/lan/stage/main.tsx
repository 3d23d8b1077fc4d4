/*
 * Mounts the stage page and starts its connection. Without a token the pairing form shows, and
 * adopting the token it brings puts the stage in its place.
 */
import './stage.css'
import { createRoot } from 'react-dom/client'
import { PairingForm } from '../shared/pairing-form.tsx'
import { adopt, boot, L, useLink } from './show.ts'
import { Stage } from './stage.tsx'

function StagePage() {
  const { token, expired } = useLink()
  return (
    <>
      <PairingForm
        texts={L}
        hidden={token !== null}
        expired={expired}
        scope="stage"
        onPaired={(pairing) => adopt(pairing.token)}
      />
      {token && <Stage />}
    </>
  )
}

createRoot(document.getElementById('root')!).render(<StagePage />)
void boot()
