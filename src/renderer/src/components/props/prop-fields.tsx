/*
 * Draws the form for a prop's draft and reports each change as a small patch through `edit`; it
 * holds no copy of the values itself. The kind decides which fields appear: images and QR codes
 * have a size, text and clocks a font size, colour and backdrop, while name, position and opacity
 * are common to all. A hidden field keeps its value in the draft.
 */
import { PROP_LIMITS } from '#core/limits.ts'
import type { PropAnchor, PropDef } from '#core/show/prop.ts'
import { useT } from '../../i18n.tsx'
import { pickMedia } from '../../store/media.ts'
import { useStore } from '../../store/state.ts'
import {
  Button,
  ChoiceField,
  ColorSwatch,
  Field,
  Icon,
  Input,
  NativeSelect,
  RangeField,
  SwitchField,
  Textarea,
} from '../../ui/index.ts'
import { useBusy } from '../../utils/hooks/use-busy.ts'
import { useLatest } from '../../utils/hooks/use-latest.ts'

/**
 * Also the order on screen, in rows of three. `full` is offered for images only.
 */
const ANCHORS: readonly PropAnchor[] = ['topLeft', 'topRight', 'center', 'bottomLeft', 'bottomRight', 'full']

/**
 * Unlike an optional field alone, this lets a patch name a field with undefined in order to clear
 * it, as the blank choice in the image list does with `hash`.
 */
export type PropPatch = { [Name in keyof PropDef]?: PropDef[Name] | undefined }

interface PropFieldsProps {
  draft: PropDef
  edit: (patch: PropPatch) => void
}

/**
 * Two ways lead to `hash`: picking a file, which also names a prop that has no name yet, and
 * choosing from the library, which leaves the name alone.
 */
function ImageField({ draft, edit }: PropFieldsProps) {
  const t = useT()
  // Filtered outside the selector, since a selector that returns a new array each time would look
  // like a change on every call.
  const images = useStore((state) => state.mediaItems).filter(({ kind }) => kind === 'image')
  const [picking, run] = useBusy()
  // The pick takes a while, and the name may be typed meanwhile, so this has to work on the newest
  // draft and not on the one from the click. Only the last extension goes: "logo.final.png"
  // becomes "logo.final".
  const take = useLatest((hash: string, fileName: string) =>
    edit({ hash, name: draft.name || fileName.replace(/\.[^.]*$/, '') }),
  )
  async function pick() {
    // Without a record the draft stays as it was.
    const record = await pickMedia('image', 'props.pickFailed')
    if (record) take(record.hash, record.originalName)
  }

  return (
    <Field label={t('props.image')}>
      <div className="flex gap-2">
        <Button variant="outline" size="sm" busy={picking} onClick={() => run(pick)}>
          {!picking && <Icon name="upload" size={14} />}
          {t('props.pickImage')}
        </Button>
        {images.length > 0 && (
          <NativeSelect
            size="sm"
            aria-label={t('props.fromLibrary')}
            value={draft.hash ?? ''}
            onValueChange={(hash) => edit({ hash: hash || undefined })}
            className="flex-1"
          >
            <option value="">{t('props.fromLibrary')}</option>
            {images.map(({ hash, originalName }) => (
              <option key={hash} value={hash}>
                {originalName}
              </option>
            ))}
          </NativeSelect>
        )}
      </div>
    </Field>
  )
}

/**
 * The size slider goes from 2 to 100 for an image and to 50 for a QR code, and is absent for an
 * image that fills the screen. Switching from `full` back to a corner brings the earlier size
 * back, because only `anchor` was patched.
 */
export function PropFields({ draft, edit }: PropFieldsProps) {
  const t = useT()
  const { kind, anchor, size, fontSize } = draft
  // The draft holds a fraction and the slider shows percent. Rounding removes what floating point
  // leaves over: 0.29 * 100 is 28.999999999999996 and becomes 29, which goes back as 29 / 100.
  const opacity = Math.round(draft.opacity * 100)
  // Common props for the inputs that edit a string. The fallback keeps the input controlled while
  // the draft has no such value. Text props and QR codes both write to `text`.
  const typed = (name: 'name' | 'text') => ({
    value: draft[name] ?? '',
    maxLength: PROP_LIMITS[name],
    onChange: (event: { target: { value: string } }) => edit({ [name]: event.target.value }),
  })

  return (
    <div className="flex min-w-0 flex-1 basis-96 flex-col gap-4">
      <Field label={t('props.name')}>
        <Input placeholder={t(`props.kind.${kind}`)} {...typed('name')} />
      </Field>
      {kind === 'image' && <ImageField draft={draft} edit={edit} />}
      {kind === 'text' && (
        <Field label={t('props.text')} hint={t('props.textHint')}>
          <Textarea rows={2} className="min-h-0" {...typed('text')} />
        </Field>
      )}
      {kind === 'qr' && (
        <Field label={t('props.qrValue')} hint={t('props.qrHint')}>
          <Input placeholder="https://" spellCheck={false} {...typed('text')} />
        </Field>
      )}
      <ChoiceField
        label={t('props.position')}
        value={anchor}
        options={ANCHORS.filter((value) => value !== 'full' || kind === 'image').map((value) => ({
          value,
          label: t(`props.anchor.${value}`),
        }))}
        onChange={(next) => edit({ anchor: next })}
        className="grid grid-cols-3"
      />
      {(kind === 'image' || kind === 'qr') && anchor !== 'full' && (
        <RangeField
          label={t('props.size', { value: Math.round(size) })}
          value={size}
          range={[2, kind === 'qr' ? 50 : 100, 1]}
          onChange={(next) => edit({ size: next })}
        />
      )}
      {(kind === 'text' || kind === 'clock') && (
        <>
          <RangeField
            label={t('props.fontSize', { value: fontSize })}
            value={fontSize}
            range={[16, 200, 1]}
            onChange={(next) => edit({ fontSize: next })}
          />
          <div className="flex items-center justify-between gap-6">
            <Field layout="inline" label={t('props.color')} className="items-center">
              <ColorSwatch
                value={draft.color}
                label={t('props.color')}
                onChange={(color) => edit({ color })}
              />
            </Field>
            <SwitchField
              label={t('props.backdrop')}
              checked={draft.backdrop}
              onChange={(backdrop) => edit({ backdrop })}
            />
          </div>
        </>
      )}
      <RangeField
        label={t('props.opacity', { value: opacity })}
        value={opacity}
        range={[10, 100, 1]}
        onChange={(next) => edit({ opacity: next / 100 })}
      />
    </div>
  )
}
