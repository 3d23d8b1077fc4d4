/*
 * Edits the NDI options of an output: source name, frame rate and alpha. It also has the main
 * process look for the runtime while its presence is unknown, and shows a callout with an install
 * link once it is known to be missing. Changes are merged into the options of the output at the
 * time of saving, and not into the ones on screen.
 */
import { useEffect } from 'react'
import { PRODUCT_NAME } from '#core/brand/product.ts'
import { NDI_SOURCE_NAME_MAX } from '#core/limits.ts'
import {
  NDI_FRAME_RATES,
  type NdiFrameRate,
  ndiSourceName,
  type NdiTargetOptions,
} from '#core/outputs/config.ts'
import { useT } from '../../i18n.tsx'
import { Callout, ChoiceField, DraftInput, Field, Icon, SwitchRow } from '../../ui/index.ts'
import { ndiOptionsOf, type OutputProps } from './changes.ts'

const NDI_TOOLS_URL = 'https://ndi.video/tools/'

export function NdiSettings({ output, snapshot: { ndiAvailable }, onChange }: OutputProps) {
  const t = useT()
  const ndi = ndiOptionsOf(output)
  // Merging into the current options lets quick changes add up: a new frame rate followed by a
  // switch of alpha keeps both, even if the first is not on screen yet.
  const change = (patch: Partial<NdiTargetOptions>) =>
    void onChange((now) => ({ ndi: { ...ndiOptionsOf(now), ...patch } }))
  // A name equal to the current one gives null, so leaving the field untouched saves nothing.
  // Unlike the function above, this one hands the promise on to the input.
  const rename = (sourceName: string) =>
    onChange((now) =>
      sourceName === ndiOptionsOf(now).sourceName ? null : { ndi: { ...ndiOptionsOf(now), sourceName } },
    )

  // The main process loads the runtime only for an enabled output. What it finds comes with the next snapshot.
  useEffect(() => {
    // Null means not known yet, while false brings up the callout. A failed probe is ignored: the
    // value stays null, so no callout appears, and the effect does not run again until the value
    // changes or the component mounts anew.
    if (ndiAvailable === null) window.api.outputsProbeNdi().catch(() => {})
  }, [ndiAvailable])

  return (
    <>
      {ndiAvailable === false && (
        <Callout role="status">
          {t('outputs.ndiUnavailable')}{' '}
          <a
            href={NDI_TOOLS_URL}
            target="_blank"
            rel="noreferrer"
            className="inline-flex items-center gap-1 rounded-inner font-semibold underline underline-offset-2"
          >
            {t('outputs.ndiInstall')}
            <Icon name="externalLink" size={13} />
          </a>
        </Callout>
      )}
      <div className="grid items-end gap-3 sm:grid-cols-[1fr_auto_auto]">
        <Field label={t('outputs.ndiName')}>
          <DraftInput
            inputSize="sm"
            value={ndi.sourceName}
            maxLength={NDI_SOURCE_NAME_MAX}
            placeholder={ndiSourceName(undefined, output.name, PRODUCT_NAME)}
            onCommit={rename}
          />
        </Field>
        <ChoiceField
          label={t('outputs.ndiFps')}
          value={String(ndi.fps)}
          options={NDI_FRAME_RATES.map(String).map((value) => ({ value, label: value }))}
          onChange={(fps) => change({ fps: Number(fps) as NdiFrameRate })}
        />
        <SwitchRow
          label={t('outputs.alpha')}
          checked={ndi.alpha}
          onChange={(alpha) => change({ alpha })}
          className="min-h-8"
        />
      </div>
      {ndi.alpha && <p className="text-caption text-ink-3">{t('outputs.alphaHint')}</p>}
      <p className="text-2xs text-ink-4">{t('outputs.ndiTrademark')}</p>
    </>
  )
}
