/*
 * Builds the operator window in two parts: `connectWindow` attaches listeners and connects the
 * areas outside React, and `drawWindow` mounts the view. The parts meet in one promise, which the
 * mounted view fulfils with its confirm function. An area can therefore ask a question before the
 * view exists, and the question waits. The areas' slots are merged once, at load, and supply both
 * the slots context and the overlays.
 */
import { useEffect, useMemo } from 'react'
import { flushSync } from 'react-dom'
import { FaultTextsContext } from '#render/contexts.ts'
import { AREAS } from './areas.ts'
import { CommandPalette } from './components/palette/command-palette.tsx'
import { SettingsModal } from './components/settings/settings-modal.tsx'
import { Overlay } from './components/shell/guards.tsx'
import { handleLiveKey } from './components/shell/live-keys.ts'
import { Shell } from './components/shell/shell.tsx'
import { SlidePreviewModal } from './components/shell/slide-preview-modal.tsx'
import { mergeSlots, SlotsContext } from './components/shell/slots.ts'
import { Toaster } from './components/shell/toaster.tsx'
import { I18nProvider, useT } from './i18n.tsx'
import { mount } from './mount.tsx'
import { whenLoaded } from './store/first-load.ts'
import { useStore } from './store/state.ts'
import {
  confineRepeatedClicks,
  type ConfirmFn,
  ConfirmProvider,
  ContextMenuProvider,
  keepLostFocus,
  useConfirm,
} from './ui/index.ts'
import { trackFocusModality } from './utils/input/focus-modality.ts'
import { pasteLineBreaks } from './utils/input/paste-line-breaks.ts'

const SLOTS = mergeSlots(AREAS)
/**
 * Order matters twice. Overlays are drawn in key order, and for a repeated name the later entry
 * wins, so an area can replace one of the first three but not the Toaster.
 */
const OVERLAYS = { SlidePreviewModal, SettingsModal, CommandPalette, ...SLOTS.overlays, Toaster }

const mountedConfirm = Promise.withResolvers<ConfirmFn>()

/** Some fields save when they are left, and a closing window leaves none by itself. */
function leaveField(): void {
  // blur() fires its event synchronously, so a field's save handler starts before the unload goes
  // on.
  if (document.activeElement instanceof HTMLInputElement) document.activeElement.blur()
}

/** Once for the page's life, and outside React, which may mount a view twice. */
export function connectWindow(): void {
  trackFocusModality()
  keepLostFocus()
  confineRepeatedClicks()
  document.addEventListener('keydown', handleLiveKey)
  document.addEventListener('paste', pasteLineBreaks)
  window.addEventListener('beforeunload', leaveField)
  // Each call waits for the view's confirm function, then passes the question on and returns its
  // answer.
  const confirm: ConfirmFn = async (question) => (await mountedConfirm.promise)(question)
  // Areas are connected in the order of AREAS; `connect` is optional.
  for (const { connect } of AREAS) connect?.({ confirm })
  // The main process keeps a deep link until now: it must not meet a running order that is still unread.
  whenLoaded()
    .then(() => window.api.calvestaRendererReady())
    .catch((error: unknown) => console.error('Failed to report the window ready:', error))
}

/**
 * Separate from App because its hooks read the providers that App renders around it.
 */
function OperatorWindow() {
  const t = useT()
  const confirm = useConfirm()
  // A promise settles once, so the first confirm function is the one kept; later runs of this
  // effect change nothing.
  useEffect(() => mountedConfirm.resolve(confirm), [confirm])
  // Memoised so that the context value keeps its identity until `t` changes, which spares its
  // consumers needless renders.
  const faultTexts = useMemo(() => ({ image: t('media.cannotShow'), video: t('video.cannotPlay') }), [t])
  return (
    <FaultTextsContext value={faultTexts}>
      <Shell />
      {Object.entries(OVERLAYS).map(([name, view]) => (
        <Overlay key={name} view={view} />
      ))}
    </FaultTextsContext>
  )
}

function App() {
  return (
    <I18nProvider locale={useStore((state) => state.locale)}>
      <ConfirmProvider>
        <ContextMenuProvider>
          <SlotsContext value={SLOTS}>
            <OperatorWindow />
          </SlotsContext>
        </ContextMenuProvider>
      </ConfirmProvider>
    </I18nProvider>
  )
}

/**
 * flushSync makes React finish the mount's updates before returning, instead of scheduling them
 * for later.
 */
export const drawWindow = (): void => flushSync(() => mount(<App />))
