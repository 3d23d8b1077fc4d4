/*
 * Renders three fields in one row: one that depends on the output's destination, then the type and
 * the theme. They show what the `output` prop holds and keep no copy, so a refused save leaves the
 * old value in place. Edits leave through `onChange` as a function that returns the change. Where
 * that change builds on other settings it reads them from `now`, because the rendered output can
 * be older than the saves still in the queue.
 */
import {
  normalizeResolution,
  OUTPUT_KINDS,
  OUTPUT_RESOLUTIONS,
  type OutputKind,
  type OutputResolution,
  targetOf,
} from '#core/outputs/config.ts'
import { oneOf } from '#core/parse.ts'
import { type MessageKey, useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { Field, NativeSelect, Select, SwitchRow } from '../../ui/index.ts'
import { browserOptionsOf, kindPatch, lookPatch, type OutputProps } from './changes.ts'

const KIND_KEY: Record<OutputKind, MessageKey> = {
  audience: 'outputs.kindAudience',
  stage: 'outputs.kindStage',
  lowerThird: 'outputs.kindLowerThird',
}

/**
 * Keyed by height alone, so 1080 gives "Full HD"; two offered sizes of equal height would share a
 * name.
 */
const RESOLUTION_NAME: Record<number, string> = { 720: 'HD', 1080: 'Full HD', 2160: '4K' }
/**
 * Stands for a null `displayId`, since an option's value is text. It must be tested before
 * `Number()`, which would turn it into NaN.
 */
const DISPLAY_AUTO = 'auto'

/**
 * The option's value, such as "1920x1080". It must be built the same way for the options, the
 * current value and the lookup in `SizeField`, which compare it as text; the label uses × instead.
 */
const resolutionValue = ({ width, height }: OutputResolution) => `${width}x${height}`
const withSize = (name: string | undefined, { width, height }: OutputResolution) =>
  `${name} · ${width}×${height}`

/** The row that every output has: the one thing its destination needs most, its type and its theme. */
export function OutputFields(props: OutputProps) {
  const t = useT()
  const presentationThemes = useStore((state) => state.presentationThemes)
  const { output, onChange } = props
  // The table must have an entry for whatever `targetOf` returns: without one the tag below would
  // be undefined, which React cannot render.
  const DestinationField = { display: DisplayField, window: SizeField, ndi: SizeField, browser: AlphaField }[
    targetOf(output)
  ]

  return (
    <div className="grid items-end gap-3 sm:grid-cols-[4fr_3fr_3fr]">
      <DestinationField {...props} />
      <Field label={t('outputs.kind')}>
        <NativeSelect
          value={output.kind}
          onValueChange={(kind) =>
            void onChange((now) => kindPatch(now, oneOf(OUTPUT_KINDS, kind, 'audience')))
          }
        >
          {OUTPUT_KINDS.map((kind) => (
            <option key={kind} value={kind}>
              {t(KIND_KEY[kind])}
            </option>
          ))}
        </NativeSelect>
      </Field>
      <Field label={t('outputs.theme')}>
        <Select
          value={output.look.themeOverrideId ?? ''}
          // An override whose theme was deleted follows the item too.
          placeholder={t('outputs.themeFollow')}
          onValueChange={(id) => void onChange((now) => lookPatch(now, { themeOverrideId: id || null }))}
        >
          <option value="">{t('outputs.themeFollow')}</option>
          {presentationThemes.map(({ id, name }) => (
            <option key={id} value={id}>
              {name}
            </option>
          ))}
        </Select>
      </Field>
    </div>
  )
}

function DisplayField({
  output: { kind, displayId },
  snapshot: { displays, operatorDisplayId },
  onChange,
}: OutputProps) {
  const t = useT()
  // A null id means that no screen was picked, which is not the same as a missing one. With
  // screens 1 and 2 connected, a stored 7 is unplugged and gets an extra entry, so the field can
  // still show the choice.
  const unplugged = displayId !== null && !displays.some(({ id }) => id === displayId)
  return (
    <Field label={t('outputs.display')}>
      <Select
        // The entry that says why a screen must be chosen is too long for the closed field.
        value={displayId ?? (kind === 'audience' ? DISPLAY_AUTO : '')}
        placeholder={t('outputs.issueNeedsDisplay')}
        onValueChange={(value) =>
          void onChange(() => ({ displayId: value === DISPLAY_AUTO ? null : Number(value) }))
        }
      >
        <option value={DISPLAY_AUTO}>
          {t(kind === 'audience' ? 'outputs.displayAuto' : 'outputs.displayChoose')}
        </option>
        {displays.map(({ id, label, bounds }, index) => {
          // Screens without a label are numbered by their place in the list, from 1, not by id.
          const name = label || t('outputs.displayN', { n: index + 1 })
          // The operator's screen stays in the list but cannot be picked, and its label says why.
          const isOperators = id === operatorDisplayId
          return (
            <option key={id} value={id} disabled={isOperators}>
              {withSize(isOperators ? t('outputs.displayOperator', { name }) : name, bounds)}
            </option>
          )
        })}
        {unplugged && <option value={displayId}>{t('outputs.displayMissing')}</option>}
      </Select>
    </Field>
  )
}

function SizeField({ output, onChange }: OutputProps) {
  const t = useT()
  // Turns the option's text back into a size by searching the offered ones, so no text is parsed.
  const sizeOf = (value: string) =>
    normalizeResolution(OUTPUT_RESOLUTIONS.find((size) => resolutionValue(size) === value))
  return (
    <Field label={t('outputs.resolution')}>
      <NativeSelect
        value={resolutionValue(normalizeResolution(output.resolution))}
        onValueChange={(value) => void onChange(() => ({ resolution: sizeOf(value) }))}
      >
        {OUTPUT_RESOLUTIONS.map((size) => (
          <option key={size.height} value={resolutionValue(size)}>
            {withSize(RESOLUTION_NAME[size.height], size)}
          </option>
        ))}
      </NativeSelect>
    </Field>
  )
}

/**
 * The whole `browser` object is replaced, so the other options are copied from `now`; a bare `{
 * alpha }` would drop the token.
 */
function AlphaField({ output, onChange }: OutputProps) {
  const t = useT()
  return (
    <SwitchRow
      label={t('outputs.alpha')}
      checked={browserOptionsOf(output).alpha}
      onChange={(alpha) => onChange((now) => ({ browser: { ...browserOptionsOf(now), alpha } }))}
      className="min-h-9"
    />
  )
}
