// The controls of the theme editor. Each draws one row of a table below, and writes the field that names the row.
import { CANVAS_WIDTH } from '#core/canvas.ts'
import { isFiniteNumber } from '#core/parse.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import { CAPTION_SIZE_PX } from '#render/layout/captions.ts'
import { followsText, INLINE_SIZE } from '#render/layout/reference.ts'
import { DEFAULT_MIN_SCALE, FALLBACK_THEME, SECONDARY_SIZE } from '#render/layout/theme-look.ts'
import { type MessageKey, useT } from '../../../i18n.tsx'
import {
  Button,
  ChoiceField,
  ColorInput,
  Field,
  Icon,
  RangeField,
  type RangeFieldProps,
} from '../../../ui/index.ts'
import { useTypedText } from '../../../utils/hooks/use-typed-text.ts'
import type { ThemePatch } from '../theme-draft.ts'

export interface Draft {
  theme: PresentationTheme
  /** Applies the patch to the newest draft. */
  edit: (patch: ThemePatch) => void
}

/**
 * One slider: how it is named, how far it goes and what it shows when the theme has no value.
 */
interface SliderRow {
  /** Has a place for the value. */
  label: MessageKey
  hint?: MessageKey
  /**
   * Lowest value, highest value and step, in the unit that the theme stores.
   */
  range: RangeFieldProps['range']
  /**
   * Formats the value for the label alone; `edit` gets the number as the slider gives it.
   */
  written: (value: number) => string | number
  /** What the renderer draws while the field is absent. */
  absent?: (theme: PresentationTheme) => number
}

/**
 * Rounding also hides floating-point remains: 0.55 * 100 is 55.00000000000001, and is shown as 55.
 */
const percent = (share: number) => Math.round(share * 100)
const twoDecimals = (value: number) => value.toFixed(2)
/**
 * Takes the decimals first and returns the formatter. Quarter steps need two, as 0.75 with one
 * decimal would read `0.8vw`.
 */
const width = (decimals: number) => (size: number) => `${size.toFixed(decimals)}vw`
/**
 * Puts a derived size on a stop of its slider: 4.3 with step 0.5 is 8.6 steps, rounded to 9, which
 * gives 4.5.
 */
const nearest = (value: number, step: number) => Math.round(value / step) * step

/**
 * `satisfies` checks each row but keeps the exact keys, so `ThemeSlider` accepts no field without
 * a row here.
 */
const SLIDERS = {
  backgroundOpacity: {
    label: 'themeEditor.mediaOpacity',
    hint: 'themeEditor.mediaOpacityHint',
    range: [0.1, 1, 0.05],
    written: percent,
    absent: () => 1,
  },
  fontSize: { label: 'themeEditor.size', range: [3, 12, 0.5], written: width(1) },
  lineHeight: { label: 'themeEditor.lineHeight', range: [1, 2.5, 0.05], written: twoDecimals },
  letterSpacing: { label: 'themeEditor.letterSpacing', range: [0, 0.15, 0.005], written: twoDecimals },
  paddingH: { label: 'themeEditor.paddingH', range: [2, 25, 1], written: Number },
  paddingV: { label: 'themeEditor.paddingV', range: [2, 25, 1], written: Number },
  minFontScale: {
    label: 'themeEditor.autoFit',
    range: [0.3, 1, 0.05],
    written: percent,
    absent: () => DEFAULT_MIN_SCALE,
  },
  secondaryFontSize: {
    label: 'themeEditor.size',
    range: [2, 10, 0.5],
    written: width(1),
    // Follows the main font size, so this slider moves with it until the theme gets a size of its
    // own.
    absent: ({ fontSize }) => nearest(fontSize * SECONDARY_SIZE, 0.5),
  },
  referenceFontSize: {
    label: 'themeEditor.size',
    range: [0.75, 6, 0.25],
    written: width(2),
    // A reference that follows the text scales with the font size. Any other has a fixed pixel
    // size, turned into a percentage of the canvas width: 48 px on a canvas of 1920 would be 2.5.
    absent: ({ fontSize, referencePlacement = 'bottom' }) =>
      followsText(referencePlacement)
        ? nearest(fontSize * INLINE_SIZE, 0.25)
        : (100 * CAPTION_SIZE_PX) / CANVAS_WIDTH,
  },
} satisfies Partial<Record<keyof PresentationTheme, SliderRow>>

/**
 * The first finite number wins: the stored value, the row's `absent`, the fallback theme, then the
 * lowest value of the range. A stored 0 counts, so a letter spacing of 0 is kept.
 */
export function ThemeSlider({ field, theme, edit }: Draft & { field: keyof typeof SLIDERS }) {
  const t = useT()
  // The annotation widens the row to `SliderRow`; without it, `hint` and `absent` could not be
  // read from rows that lack them.
  const { label, hint, range, written, absent }: SliderRow = SLIDERS[field]
  // Themes are stored unchecked.
  const value = [theme[field], absent?.(theme), FALLBACK_THEME[field]].find(isFiniteNumber) ?? range[0]
  return (
    <RangeField
      label={t(label, { value: written(value) })}
      hint={hint && t(hint)}
      range={range}
      value={value}
      onChange={(next) => edit({ [field]: next })}
    />
  )
}

/**
 * `absent` is what the control shows for a field that is not set. It is not written to the theme
 * until the user picks an option.
 */
const CHOICES = {
  textTransform: {
    label: 'themeEditor.transform',
    absent: 'none',
    options: {
      none: 'themeEditor.transformNone',
      uppercase: 'themeEditor.transformUpper',
      lowercase: 'themeEditor.transformLower',
    },
  },
  textAlign: {
    label: 'themeEditor.align',
    absent: 'center',
    options: {
      left: 'themeEditor.alignLeft',
      center: 'themeEditor.alignCenter',
      right: 'themeEditor.alignRight',
    },
  },
  verticalAlign: {
    label: 'themeEditor.vertical',
    absent: 'center',
    options: {
      top: 'themeEditor.verticalTop',
      center: 'themeEditor.verticalCenter',
      bottom: 'themeEditor.verticalBottom',
    },
  },
  referenceFormat: {
    label: 'themeEditor.referenceFormat',
    absent: 'plain',
    options: {
      plain: 'themeEditor.referenceFormatPlain',
      parentheses: 'themeEditor.referenceFormatParentheses',
      dash: 'themeEditor.referenceFormatDash',
    },
  },
} as const

export function ThemeChoice({ field, theme, edit }: Draft & { field: keyof typeof CHOICES }) {
  const t = useT()
  const { label, absent, options } = CHOICES[field]
  return (
    <ChoiceField<string>
      label={t(label)}
      value={theme[field] ?? absent}
      options={Object.entries<MessageKey>(options).map(([value, key]) => ({ value, label: t(key) }))}
      onChange={(value) => edit({ [field]: value })}
    />
  )
}

/** Valid CSS, but it takes its colour from the page around it, which on an output is another. */
const BORROWED = /var\(|currentcolor|^(inherit|unset|revert)/i

type ColorFieldName = 'background' | 'fontColor' | 'secondaryFontColor' | 'referenceColor'

/** Only what the browser can draw reaches the draft: a preview keeps its last colour for the rest, a new slide has none. */
export function ThemeColor({ field, theme, edit }: Draft & { field: ColorFieldName }) {
  const t = useT()
  const isGround = field === 'background'
  const optional = !isGround && field !== 'fontColor'
  // An optional colour that is not set shows the font colour.
  const value = theme[field] ?? theme.fontColor ?? ''
  const { text, type, drop } = useTypedText(value)
  // The `background` property takes gradients as well, so `linear-gradient(...)` passes for the
  // ground and fails for a text colour. `CSS.supports` accepts any `var(...)` without resolving
  // it, which is why the second test is needed.
  const isValid = (css: string) =>
    CSS.supports(isGround ? 'background' : 'color', css) && !BORROWED.test(css.trim())
  // Clearing an optional field is a valid entry that means "not set", so it is not marked invalid.
  const emptied = optional && !text.trim()

  // An invalid entry stays in the field and leaves the draft alone. An empty one is invalid here
  // too, so clearing the field to type another colour does not drop the old one halfway.
  function change(entry: string) {
    if (!isValid(entry)) return type(entry)
    type(entry, entry.trim())
    edit({ [field]: entry.trim() })
  }
  // An emptied optional colour is unset here, on blur. For `background` and `fontColor` an empty
  // field changes nothing in the draft.
  function leave() {
    if (emptied) edit({ [field]: undefined })
    drop()
  }

  return (
    <Field label={t('themeEditor.color')} hint={isGround && t('themeEditor.colorHint')}>
      <ColorInput
        value={text}
        swatch={value}
        pickLabel={t('themeEditor.pickColor')}
        placeholder={isGround ? t('themeEditor.customCssPlaceholder') : undefined}
        aria-invalid={!(emptied || isValid(text)) || undefined}
        onChange={change}
        onBlur={leave}
      />
    </Field>
  )
}

/** Shown while any of the optional `fields` is set. */
export function ResetButton({
  fields,
  theme,
  edit,
}: Draft & { fields: readonly (keyof PresentationTheme)[] }) {
  const t = useT()
  if (fields.every((field) => theme[field] === undefined)) return null
  // Names each field with an explicit `undefined`, as in `{ referenceFontSize: undefined,
  // referenceColor: undefined }`. Once that is applied, the button hides itself.
  const reset = () => edit(Object.fromEntries(fields.map((field) => [field, undefined])))
  return (
    <Button variant="ghost" size="sm" className="self-start" onClick={reset}>
      <Icon name="undo" size={14} />
      {t('themeEditor.reset')}
    </Button>
  )
}
