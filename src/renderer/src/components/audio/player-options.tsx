/*
 * Holds the less used player settings in a popover behind a button: the length of fades, fading
 * in, and stopping after the current track. Each control shows the player's state and writes its
 * change straight back, so nothing waits for the popover to close.
 */
import { useT } from '../../i18n.tsx'
import { Field, IconButton, Popover, Segmented, Switch, SwitchField, usePopover } from '../../ui/index.ts'
import { audioPlayer, FADE_CHOICES, useAudio } from '../../utils/audio-player/index.ts'

export function PlayerOptions() {
  const t = useT()
  const { trigger, props } = usePopover()
  // Kept in milliseconds, while the segmented control needs strings. A choice of 2000 has the
  // value "2000" and is labelled as 2 seconds, and Number turns it back on change.
  const fadeMs = useAudio((state) => state.fadeMs)
  const fadeIn = useAudio((state) => state.fadeIn)
  const stopAfter = useAudio((state) => state.stopAfter)
  // Index 0 is the first track, so only a negative one means that nothing is loaded. Stopping
  // after the current track can't be switched then.
  const loaded = useAudio(({ index }) => index >= 0)

  return (
    <>
      <IconButton {...trigger} icon="sliders" size="iconSm" label={t('audio.options')} />
      <Popover {...props} align="end" label={t('audio.options')} className="flex w-76 flex-col gap-3 p-3">
        <h3 className="eyebrow">{t('audio.fadeLength')}</h3>
        <Segmented
          fullWidth
          size="sm"
          ariaLabel={t('audio.fadeLength')}
          value={String(fadeMs)}
          options={FADE_CHOICES.map((ms) => ({
            value: String(ms),
            label: t('common.seconds', { seconds: ms / 1000 }),
          }))}
          onChange={(ms) => audioPlayer.setFadeMs(Number(ms))}
        />
        <hr />
        <SwitchField
          label={t('audio.fadeIn')}
          hint={t('audio.fadeInHint')}
          checked={fadeIn}
          onChange={audioPlayer.setFadeIn}
        />
        <Field layout="inline" label={t('audio.stopAfter')} hint={t('audio.stopAfterHint')}>
          <Switch checked={stopAfter} disabled={!loaded} onCheckedChange={audioPlayer.setStopAfter} />
        </Field>
      </Popover>
    </>
  )
}
