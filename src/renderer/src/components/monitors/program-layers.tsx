/*
 * Shows a row of buttons that each clear one layer of the presentation, with a dot that tells
 * whether the layer holds something. The action of a row is the key to the rest: it finds the
 * layer to clear, the shortcut and the full label. Each button reads its own layer from the store,
 * so the group itself holds no state.
 */
import { useT } from '../../i18n.tsx'
import { clearLayer } from '../../store/show.ts'
import { useStore } from '../../store/state.ts'
import { Button, cn, Dot, Icon, Tooltip } from '../../ui/index.ts'
import { CLEAR_LAYER_FOR, SHORTCUT_KEYS } from '../../utils/input/shortcuts.ts'

/**
 * The order here is the order on screen. The word is the short visible text, while the tooltip and
 * the accessible name come from the action.
 */
const LAYERS = [
  { action: 'clearSlide', word: 'live.clearText', icon: 'type' },
  { action: 'clearMedia', word: 'live.clearMedia', icon: 'video' },
  { action: 'clearBackground', word: 'live.clearBackground', icon: 'image' },
  { action: 'clearMessage', word: 'live.clearMessage', icon: 'message' },
  { action: 'clearProps', word: 'live.clearProps', icon: 'layers' },
  { action: 'clearTimer', word: 'live.clearTimer', icon: 'timer' },
] as const

/** Red only for what reaches a screen; grey for what would. */
export function LoadedDot({ loaded }: { loaded: boolean }) {
  // Being live matters only for a loaded layer: an empty one gets 'off' either way.
  const isLive = useStore((state) => state.isLive)
  return <Dot tone={loaded ? (isLive ? 'live' : 'neutral') : 'off'} className="size-1.5" />
}

function LayerButton({ action, word, icon }: (typeof LAYERS)[number]) {
  const t = useT()
  const layer = CLEAR_LAYER_FOR[action]
  // Only null counts as empty. The selector gives a boolean, so the button depends on whether the
  // layer is filled and not on what fills it. An empty layer dims the text but leaves the button
  // enabled.
  const loaded = useStore((state) => state.presentation.layers[layer] !== null)
  const label = t(`shortcuts.${action}`)
  return (
    <Tooltip label={label} shortcut={SHORTCUT_KEYS[action]}>
      <Button
        variant="subtle"
        aria-label={label}
        onClick={() => void clearLayer(layer)}
        className={cn(
          'h-6.5 w-full justify-start gap-1.75 rounded-inner border-0 px-2 text-caption font-medium short:h-6 tall:h-7',
          loaded ? 'text-ink' : 'text-ink-3',
        )}
      >
        <LoadedDot loaded={loaded} />
        <Icon name={icon} size={13} className="hidden @min-[26rem]:block" />
        <span className="truncate">{t(word)}</span>
      </Button>
    </Tooltip>
  )
}

export function ProgramLayers() {
  const t = useT()
  return (
    <div role="group" aria-label={t('controls.clearGroup')} className="mt-2 short:mt-1 tall:mt-3.5">
      <p aria-hidden className="mb-1 eyebrow short:mb-0.5 tall:mb-1.5">
        {t('live.clearLayers')}
      </p>
      <div className="grid grid-cols-[repeat(auto-fit,minmax(92px,1fr))] gap-1">
        {LAYERS.map((row) => (
          <LayerButton key={row.action} {...row} />
        ))}
      </div>
    </div>
  )
}
