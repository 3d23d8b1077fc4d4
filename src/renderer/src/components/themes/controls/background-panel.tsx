/*
 * Draws the background section of the theme editor: a choice of type, and below it the controls
 * that belong to that type. The panel holds no state of its own. It reads the draft theme from its
 * props, and each control sends a patch up through `edit`, whose result comes back as the next
 * `theme`. Plain and animated backgrounds share the preset buttons, while images and videos share
 * one media picker.
 */
import type { ReactNode } from 'react'
import { BACKGROUND_ANIMATION_LIMITS } from '#core/limits.ts'
import {
  type BackgroundAnimation,
  normalizeBackgroundAnimation,
  type PresentationTheme,
} from '#core/themes/theme.ts'
import { useT } from '../../../i18n.tsx'
import { getState } from '../../../store/state.ts'
import {
  Button,
  ChoiceField,
  cn,
  ColorSwatch,
  Icon,
  IconButton,
  RangeField,
  Tooltip,
} from '../../../ui/index.ts'
import { MediaPicker } from '../../media/media-picker.tsx'
import { backgroundTypePatch } from '../theme-draft.ts'
import { ThemeSwatch } from '../theme-swatch.tsx'
import { type Draft, ThemeColor, ThemeSlider } from './fields.tsx'
import { ANIMATION_PALETTES, NEW_ANIMATION_COLOR, PRESET_BACKGROUNDS } from './presets.ts'

/**
 * The labels are message keys, translated on render. `as const` keeps them and the values as
 * literals, so that `t` and the type choice can check them.
 */
const TYPES = [
  { value: 'color', label: 'themeEditor.bgColor', icon: 'palette' },
  { value: 'image', label: 'themeEditor.bgImage', icon: 'image' },
  { value: 'video', label: 'themeEditor.bgVideo', icon: 'video' },
  { value: 'animated', label: 'themeEditor.bgAnimated', icon: 'loop' },
] as const

function Row({ label, children }: { label: string; children: ReactNode }) {
  return (
    <fieldset>
      <legend className="mb-1.5 font-semibold text-ink-2">{label}</legend>
      <div className="flex flex-wrap items-center gap-2">{children}</div>
    </fieldset>
  )
}

interface PresetButtonProps {
  label: string
  look: PresentationTheme
  pressed: boolean
  onClick: () => void
}

/**
 * `look` is a whole theme, so the swatch shows the preset together with the rest of the draft. The
 * swatch is a picture without a name, hence both the tooltip and the `aria-label`.
 */
function PresetButton({ label, look, pressed, onClick }: PresetButtonProps) {
  return (
    <Tooltip label={label}>
      <button
        type="button"
        aria-label={label}
        aria-pressed={pressed}
        onClick={onClick}
        className="rounded-inner"
      >
        <ThemeSwatch
          theme={look}
          width={56}
          className={cn(pressed ? 'ring-2 ring-brand-1' : 'hover:ring-ink-4')}
        />
      </button>
    </Tooltip>
  )
}

/**
 * A preset counts as pressed when its CSS string equals the draft's exactly: a typed `#0A0A0A` is
 * the same colour as the preset `#0a0a0a` but does not press it. The swatch sets the type to
 * `color` itself, since the draft's type may be absent.
 */
function ColorControls({ theme, edit }: Draft) {
  const t = useT()
  return (
    <>
      <ThemeColor field="background" theme={theme} edit={edit} />
      <Row label={t('themeEditor.presets')}>
        {PRESET_BACKGROUNDS.map(([label, background]) => (
          <PresetButton
            key={label}
            label={t(label)}
            look={{ ...theme, backgroundType: 'color', background }}
            pressed={theme.background === background}
            onClick={() => edit({ background })}
          />
        ))}
      </Row>
    </>
  )
}

/**
 * Palettes are compared by their joined colours, so the same colours in another order press no
 * button. The preset swatches are drawn as `aurora` whatever the style is; a click changes the
 * colours and leaves the style alone.
 */
function AnimationControls({ theme, edit }: Draft) {
  const t = useT()
  const { minColors, maxColors, minCycleSeconds, maxCycleSeconds } = BACKGROUND_ANIMATION_LIMITS
  // The controls work on the normalized animation, not on the stored one. The colour row keys by
  // index because colours may repeat: pressing the add button twice appends the same colour twice.
  const animation = normalizeBackgroundAnimation(theme.backgroundAnimation)
  const { colors, cycleSeconds } = animation
  // Sends the complete animation with the change laid over it, so moving the cycle slider also
  // writes the normalized style and colours. Callers must pass a new array, as `with`, `toSpliced`
  // and the spread do: a chosen palette puts the array from the presets into the draft, and
  // changing it in place would change the preset.
  const set = (change: Partial<BackgroundAnimation>) =>
    edit({ backgroundAnimation: { ...animation, ...change } })
  return (
    <>
      <ChoiceField
        label={t('themeEditor.animationStyle')}
        hint={t('themeEditor.animationHint')}
        value={animation.style}
        options={[
          { value: 'flow', label: t('themeEditor.animationFlow') },
          { value: 'aurora', label: t('themeEditor.animationAurora') },
        ]}
        onChange={(style) => set({ style })}
      />
      <Row label={t('themeEditor.presets')}>
        {ANIMATION_PALETTES.map(([label, palette]) => (
          <PresetButton
            key={label}
            label={t(label)}
            look={{ ...theme, backgroundAnimation: { ...animation, style: 'aurora', colors: palette } }}
            pressed={palette.join() === colors.join()}
            onClick={() => set({ colors: palette })}
          />
        ))}
      </Row>
      <Row label={t('themeEditor.animationColors')}>
        {colors.map((color, index) => (
          <div key={index} className="flex items-center">
            <ColorSwatch
              value={color}
              label={t('themeEditor.pickColor')}
              onChange={(picked) => set({ colors: colors.with(index, picked) })}
              className="size-8"
            />
            <IconButton
              icon="x"
              size="iconSm"
              label={t('themeEditor.animationRemoveColor')}
              inactive={colors.length <= minColors}
              onClick={() => set({ colors: colors.toSpliced(index, 1) })}
            />
          </div>
        ))}
        <Button
          variant="outline"
          size="sm"
          inactive={colors.length >= maxColors}
          onClick={() => set({ colors: [...colors, NEW_ANIMATION_COLOR] })}
        >
          <Icon name="plus" size={14} />
          {t('themeEditor.animationAddColor')}
        </Button>
      </Row>
      <RangeField
        label={t('themeEditor.animationCycle', { value: cycleSeconds })}
        value={cycleSeconds}
        range={[minCycleSeconds, maxCycleSeconds, 5]}
        onChange={(seconds) => set({ cycleSeconds: seconds })}
      />
    </>
  )
}

/**
 * The media list is read with `getState` at the moment the type changes, so the panel does not
 * subscribe to it. Removing the file clears `backgroundMedia` but keeps the type, which leaves the
 * picker in view. The picker's `key` remounts it between image and video, so no state of one kind
 * carries over to the other.
 */
export function BackgroundPanel(draft: Draft) {
  const t = useT()
  const { theme, edit } = draft
  // A theme without a type is treated as a plain colour.
  const type = theme.backgroundType ?? 'color'
  return (
    <div className="flex flex-col gap-4">
      <ChoiceField
        label={t('themeEditor.backgroundType')}
        value={type}
        options={TYPES.map((option) => ({ ...option, label: t(option.label) }))}
        onChange={(next) => edit(backgroundTypePatch(theme, next, getState().mediaItems))}
      />
      {type === 'color' && <ColorControls {...draft} />}
      {type === 'animated' && <AnimationControls {...draft} />}
      {(type === 'image' || type === 'video') && (
        <>
          <MediaPicker
            key={type}
            kind={type}
            hash={theme.backgroundMedia}
            // With its type: another may have been chosen while the file was being copied.
            onPicked={(backgroundMedia) => edit({ backgroundType: type, backgroundMedia })}
            onRemove={() => edit({ backgroundMedia: undefined })}
          />
          {theme.backgroundMedia && <ThemeSlider field="backgroundOpacity" {...draft} />}
        </>
      )}
    </div>
  )
}
