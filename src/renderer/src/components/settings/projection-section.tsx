/*
 * Groups the settings for what the screens show: how clicks and the next step behave, video on
 * black, the standby picture and the transition. The switches map straight to store setters.
 * Standby is the harder part, since its source is an object and a select holds text: `optionValue`
 * encodes the source and `choose` decodes it, so the two have to change together with the options'
 * values.
 */
import { normalizeStandbySource, type StandbySource } from '#core/running-order/standby.ts'
import { useT } from '../../i18n.tsx'
import {
  setClickToLive,
  setCrossItemsOnNext,
  setStandby,
  setStandbyOnLaunch,
  setVideoOnBlack,
} from '../../store/settings.ts'
import { useStore } from '../../store/state.ts'
import { Field, FieldGroup, Select, SwitchField } from '../../ui/index.ts'
import { GlobalTransitionFields } from '../shell/transition-picker.tsx'

/**
 * A deck with id 42 gives `deck:42` and a media file gives `media:` with its hash. Any other kind
 * gives its bare name, such as `theme`, and null gives `none`.
 */
function optionValue(source: StandbySource | null): string {
  if (source?.kind === 'deck') return `deck:${source.deckId}`
  return source?.kind === 'media' ? `media:${source.hash}` : (source?.kind ?? 'none')
}

function StandbyFields() {
  const t = useT()
  const standby = useStore((state) => state.standby)
  const onLaunch = useStore((state) => state.standbyOnLaunch)
  const decks = useStore((state) => state.decks)
  // Filtered outside the selector, since a selector that filtered would return a new array at each
  // call even when nothing had changed.
  const pictures = useStore((state) => state.mediaItems).filter(({ kind }) => kind !== 'audio')

  function choose(value: string) {
    // A bare value such as `theme` leaves `id` undefined. Only the first two parts are read, so an
    // id has to be free of colons.
    const [kind, id] = value.split(':')
    const mediaKind = pictures.find(({ hash }) => hash === id)?.kind
    // The id goes in under both names, and `kind` tells which one applies. For `deck:42` the kind
    // is `deck` and `deckId` is 42; the hash is the same text, but does not belong to that kind.
    const source = normalizeStandbySource({ kind, deckId: id, hash: id, mediaKind })
    // If the normaliser gives nothing for a value other than `none`, the present setting is left
    // alone instead of being cleared.
    if (source || kind === 'none') setStandby(source)
  }

  return (
    <div className="flex flex-col gap-3 border-t pt-3">
      <Field label={t('settings.standby')} hint={t('settings.standbyHint')}>
        <Select value={optionValue(standby)} onValueChange={choose}>
          <option value="none">{t('settings.standbyNone')}</option>
          <option value="theme">{t('settings.standbyTheme')}</option>
          <optgroup label={t('settings.standbyDecks')}>
            {decks.map(({ id, name }) => (
              <option key={id} value={`deck:${id}`}>
                {name || t('decks.untitled')}
              </option>
            ))}
          </optgroup>
          <optgroup label={t('settings.standbyMedia')}>
            {pictures.map(({ hash, originalName }) => (
              <option key={hash} value={`media:${hash}`}>
                {originalName}
              </option>
            ))}
          </optgroup>
        </Select>
      </Field>
      <SwitchField
        label={t('settings.standbyOnLaunch')}
        hint={t('settings.standbyOnLaunchHint')}
        checked={onLaunch}
        disabled={!standby}
        onChange={setStandbyOnLaunch}
      />
    </div>
  )
}

export function ProjectionSection() {
  const t = useT()
  const clickToLive = useStore((state) => state.clickToLive)
  const crossItems = useStore((state) => state.crossItemsOnNext)
  // The store holds one of two words, not a boolean. The switch reads `keep-playing` as on and
  // writes `pause` for off.
  const keepsPlaying = useStore((state) => state.videoOnBlack === 'keep-playing')
  return (
    <FieldGroup title={t('settings.projection')} description={t('settings.projectionHint')}>
      <SwitchField
        label={t('live.clickToLive')}
        hint={t('settings.clickToLiveHint')}
        checked={clickToLive}
        onChange={setClickToLive}
      />
      <SwitchField
        label={t('settings.crossItemsOnNext')}
        hint={t('settings.crossItemsOnNextHint')}
        checked={crossItems}
        onChange={setCrossItemsOnNext}
      />
      <SwitchField
        label={t('live.videoKeepsPlaying')}
        hint={t('settings.videoOnBlackHint')}
        checked={keepsPlaying}
        onChange={(on) => setVideoOnBlack(on ? 'keep-playing' : 'pause')}
      />
      <StandbyFields />
      <Field label={t('settings.transition')} hint={t('settings.transitionHint')} className="border-t pt-3">
        <GlobalTransitionFields ariaLabel={t('settings.transition')} />
      </Field>
    </FieldGroup>
  )
}
