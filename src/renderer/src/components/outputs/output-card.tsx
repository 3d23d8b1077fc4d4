/*
 * Shows one output as a card: its switch, name, status, target and layers, then the settings that
 * its target and kind call for. It has no state of its own: it renders the output from the props
 * and sends each edit as a function through onChange. Such a function gets the output as it is
 * when its turn to be saved comes, so edits made in quick succession build on each other. Edits to
 * the look go through one helper that merges them into the rest of the look.
 */
import { OUTPUT_NAME_MAX, OUTPUT_TARGETS, outputHasAlpha, targetOf } from '#core/outputs/config.ts'
import {
  normalizeLowerThirdLook,
  normalizeStageLook,
  OUTPUT_LAYERS,
  type OutputLook,
} from '#core/outputs/look.ts'
import { statusOf } from '#core/outputs/primary-output.ts'
import { useT } from '../../i18n.tsx'
import {
  Button,
  Callout,
  Chip,
  ChoiceField,
  cn,
  DraftInput,
  Icon,
  IconButton,
  Switch,
  Tooltip,
} from '../../ui/index.ts'
import { lookPatch, type OutputProps, targetPatch } from './changes.ts'
import { LAYER_LABEL } from './layer-labels.ts'
import { LowerThirdSettings } from './lower-third-settings.tsx'
import { OutputFields } from './output-fields.tsx'
import { StageSettings } from './stage-settings.tsx'
import { StatusBadge } from './status-badge.tsx'
import { TARGET_KEY, TargetSettings } from './target-settings.tsx'

interface OutputCardProps extends OutputProps {
  /** A new output lies below the others, mostly out of sight. */
  justAdded: boolean
  /**
   * False disables the remove button but leaves it in place.
   */
  canRemove: boolean
  onRemove: () => void
}

/**
 * Defined outside the component so that the ref keeps its identity: an inline function would be
 * called on each render and scroll the card into view again and again. React passes null when the
 * card goes, hence the optional call. With 'nearest' a card that is fully visible does not move.
 */
function reveal(card: HTMLElement | null): void {
  card?.scrollIntoView({ block: 'nearest' })
}

export function OutputCard({ justAdded, canRemove, onRemove, ...props }: OutputCardProps) {
  const t = useT()
  const { output, snapshot, onChange } = props
  const target = targetOf(output)
  const status = statusOf(snapshot, output.id)
  // Only an enabled output that is meant for a display can lack one. An output that is switched
  // off, or goes to a window, NDI or a browser, does not show the callout, whatever issue its
  // status holds.
  const lacksScreen =
    output.enabled &&
    target === 'display' &&
    (status?.issue === 'no-display' || status?.issue === 'display-missing')
  // The change gets the look at the time of saving, not the one on screen. Two quick clicks on a
  // layer chip therefore turn it from true to false and back to true; worked out from the rendered
  // look, both would ask for false.
  const changeLook = (change: (look: OutputLook) => Partial<OutputLook>) =>
    onChange((now) => lookPatch(now, change(now.look)))

  // A name is saved only if it is neither empty nor the current one. Stage and lower third
  // settings appear only for their own kind, and their looks are normalized both for display and
  // before a patch is merged in. The lower third handler returns its promise, because the opacity
  // slider holds its value until the save settles; the stage handler drops it.
  return (
    <section
      ref={justAdded ? reveal : undefined}
      aria-label={output.name}
      className={cn('flex flex-col gap-3 px-4 pt-3 pb-5 transition', !output.enabled && 'opacity-75')}
    >
      <div className="flex items-center gap-2">
        <Tooltip label={t('outputs.enabled')}>
          <Switch
            checked={output.enabled}
            aria-label={`${t('outputs.enabled')} · ${output.name}`}
            onCheckedChange={(enabled) => void onChange(() => ({ enabled }))}
          />
        </Tooltip>
        <DraftInput
          value={output.name}
          aria-label={t('outputs.name')}
          maxLength={OUTPUT_NAME_MAX}
          onCommit={(name) => onChange((now) => (name && name !== now.name ? { name } : null))}
          className="truncate border-transparent bg-transparent px-2 font-display text-title font-semibold focus:bg-field"
        />
        <StatusBadge status={status} />
        <IconButton
          icon="trash"
          label={t('outputs.remove')}
          disabled={!canRemove}
          onClick={onRemove}
          className="-mr-1.5 text-danger-ink hover:bg-danger-tint hover:text-danger-ink"
        />
      </div>

      {lacksScreen && (
        <Callout
          tone="info"
          role="status"
          action={
            <Button
              variant="outline"
              size="sm"
              onClick={() => void onChange((now) => targetPatch(now, 'window'))}
            >
              <Icon name="monitor" size={14} />
              {t('outputs.useWindow')}
            </Button>
          }
        >
          {t(snapshot.displays.length > 1 ? 'outputs.targetHintWindow' : 'outputs.noScreenCallout')}
        </Callout>
      )}

      <ChoiceField
        label={t('outputs.target')}
        size="default"
        value={target}
        options={OUTPUT_TARGETS.map((value) => ({ value, label: t(TARGET_KEY[value]) }))}
        onChange={(choice) => void onChange((now) => targetPatch(now, choice))}
      />

      <OutputFields {...props} />

      <div role="group" aria-label={t('outputs.layers')} className="my-1 flex flex-wrap items-center gap-2">
        <span aria-hidden className="mr-1 eyebrow">
          {t('outputs.layers')}
        </span>
        {OUTPUT_LAYERS.map((layer) => (
          <Chip
            key={layer}
            selected={output.look.layers[layer]}
            icon={output.look.layers[layer] ? 'check' : undefined}
            onClick={() =>
              void changeLook(({ layers }) => ({ layers: { ...layers, [layer]: !layers[layer] } }))
            }
          >
            {t(LAYER_LABEL[layer])}
          </Chip>
        ))}
      </div>

      <TargetSettings {...props} />
      {output.kind === 'stage' && (
        <StageSettings
          look={normalizeStageLook(output.look.stage)}
          onChange={(patch) =>
            void changeLook(({ stage }) => ({ stage: { ...normalizeStageLook(stage), ...patch } }))
          }
        />
      )}
      {output.kind === 'lowerThird' && (
        <LowerThirdSettings
          look={normalizeLowerThirdLook(output.look.lowerThird)}
          alpha={outputHasAlpha(output)}
          onChange={(patch) =>
            changeLook(({ lowerThird }) => ({
              lowerThird: { ...normalizeLowerThirdLook(lowerThird), ...patch },
            }))
          }
        />
      )}
    </section>
  )
}
