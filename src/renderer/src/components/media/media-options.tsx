/*
 * Offers the playback options of a media item in a popover: background for any file, and loop,
 * sound and volume if a video is among them. Values are read from the first slide that shows a
 * file, and a change is merged into each such slide before the item is saved. Items without a file
 * get no button.
 */
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { Slide, SlideMediaOptions } from '#core/slide.ts'
import { useT } from '../../i18n.tsx'
import { updateServiceItem } from '../../store/running-order.ts'
import { Badge, Popover, RangeField, SwitchField, usePopover } from '../../ui/index.ts'
import { HeaderButton } from '../slides/header-button.tsx'
import { useItemWhileOpen } from '../slides/use-item-while-open.ts'

/**
 * The kind alone is not enough: a slide without a media path has no file to set options for.
 */
const showsFile = ({ kind, mediaPath }: Slide) => (kind === 'image' || kind === 'video') && !!mediaPath

/** The first file's options stand for the whole item, and a change goes to all of its files in one save. */
export function MediaOptions({ item: shown }: { item: ServiceItem }) {
  const t = useT()
  const { trigger, props } = usePopover()
  const item = useItemWhileOpen(shown, props.open)
  const files = item.slides.filter(showsFile)
  if (!files[0]) return null

  // Options never set count as off, with sound on at full volume.
  const { background = false, loop = false, muted = false, volume = 1 } = files[0].media ?? {}
  const hasVideo = files.some(({ kind }) => kind === 'video')
  // Rounding hides floating-point remains: 0.55 * 100 gives 55.00000000000001, shown as 55%.
  const percent = Math.round(volume * 100)

  // Merges just the changed option, so files that differ in the others keep their own values.
  // Slides without a file are passed through as they are.
  function apply(options: SlideMediaOptions) {
    const slides = item.slides.map((slide) =>
      showsFile(slide) ? { ...slide, media: { ...slide.media, ...options } } : slide,
    )
    updateServiceItem({ ...item, slides })
  }
  // `change` translates the switch into stored options. Sound needs this because it is stored the
  // other way round: switching it on saves `muted: false`.
  const switchRow = (
    name: 'background' | 'loop' | 'sound',
    checked: boolean,
    change: (on: boolean) => SlideMediaOptions,
  ) => (
    <SwitchField
      label={t(`mediaOptions.${name}`)}
      hint={t(`mediaOptions.${name}Hint`)}
      checked={checked}
      onChange={(on) => apply(change(on))}
    />
  )

  return (
    <>
      <HeaderButton {...trigger} icon="sliders" label={t('mediaOptions.button')}>
        {background && <Badge tone="brand">{t('mediaOptions.backgroundBadge')}</Badge>}
      </HeaderButton>
      <Popover
        {...props}
        align="end"
        label={t('mediaOptions.title')}
        className="flex w-76 flex-col gap-3 p-3"
      >
        <h3 className="eyebrow">{t('mediaOptions.title')}</h3>
        {switchRow('background', background, (on) => ({ background: on }))}
        {hasVideo && switchRow('loop', loop, (on) => ({ loop: on }))}
        {hasVideo && switchRow('sound', !muted, (on) => ({ muted: !on }))}
        {hasVideo && !muted && (
          <RangeField
            label={t('mediaOptions.volume')}
            range={[0, 100, 5]}
            value={percent}
            shown={`${percent}%`}
            onChange={(value) => apply({ volume: value / 100 })}
          />
        )}
      </Popover>
    </>
  )
}
