/*
 * Sets an item's automatic advance, loop, transition and macro from a popover, and shows the
 * seconds, loop and macro on the button that opens it. The fields keep no draft of the item: they
 * read its values and write each change by id into the running order, so there is no save step.
 * The seconds live on the slides, the other settings on the item itself, which is why they are
 * read and written through helpers of their own.
 */
import { compact } from '#core/parse.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { normalizeTransition } from '#core/show/transition.ts'
import { useT } from '../../i18n.tsx'
import { mapServiceItems } from '../../store/running-order.ts'
import { useStore } from '../../store/state.ts'
import { Badge, Field, Icon, NativeSelect, Popover, Switch, usePopover } from '../../ui/index.ts'
import { TransitionFields } from '../shell/transition-fields.tsx'
import { HeaderButton } from './header-button.tsx'
import { SecondsField } from './seconds-field.tsx'
import { useItemWhileOpen } from './use-item-while-open.ts'

/**
 * Used each time automatic advance is switched on: switching it off removes the seconds from the
 * slides, so an earlier value does not come back.
 */
const DEFAULT_SECONDS = 8

/**
 * An explicit undefined is a change as well: in the spread it overrides the item's value, whereas
 * an absent key leaves that value alone.
 */
type Changes = { [Key in 'loop' | 'transition' | 'macroId']?: ServiceItem[Key] | undefined } & {
  slides?: ServiceItem['slides']
}

/**
 * The first slide with a duration other than 0 speaks for the whole item: slides with none, 8 and
 * 5 give 8. The result 0 means that automatic advance is off.
 */
const secondsOf = ({ slides }: ServiceItem): number => slides.find(({ duration }) => duration)?.duration ?? 0

/** On the item as it is now: the seconds may be stored just before, or while the popover closes. */
function change(id: string, changesOf: (item: ServiceItem) => Changes): void {
  // Other items are returned as the same objects, so whatever compares them by reference sees no
  // change.
  mapServiceItems((item) => (item.id === id ? compact({ ...item, ...changesOf(item) }) : item))
}

/**
 * Gives all slides the same duration, levelling any that differed. Without a duration the loop
 * goes too, since its switch is shown only while there are seconds.
 */
const setSeconds = (id: string, duration: number | undefined): void =>
  change(id, ({ slides, loop }) => ({
    slides: slides.map((slide) => compact({ ...slide, duration })),
    loop: duration ? loop : undefined,
  }))

function TimingFields({ item }: { item: ServiceItem }) {
  const t = useT()
  const inherited = useStore((state) => state.transition)
  // A macro id that is not in this list gets an option of its own below; without one the select
  // could not show the stored value. The empty option is stored as undefined.
  const macros = useStore((state) => state.macros)
  const { id, macroId } = item
  const seconds = secondsOf(item)
  return (
    <div className="divide-y *:flex *:flex-col *:gap-3 *:px-4 *:py-3">
      <div>
        <Field layout="inline" label={t('itemTiming.autoAdvance')} hint={t('itemTiming.autoHint')}>
          <Switch
            checked={seconds > 0}
            onCheckedChange={(on) => setSeconds(id, on ? DEFAULT_SECONDS : undefined)}
          />
        </Field>
        {seconds > 0 && (
          <>
            <Field layout="inline" label={t('itemTiming.seconds')} className="items-center">
              <SecondsField value={seconds} onCommit={(typed) => setSeconds(id, typed)} />
            </Field>
            <Field layout="inline" label={t('itemTiming.loop')} hint={t('itemTiming.loopHint')}>
              <Switch
                checked={item.loop === true}
                onCheckedChange={(on) => change(id, () => ({ loop: on || undefined }))}
              />
            </Field>
          </>
        )}
      </div>
      <div>
        <p className="font-semibold text-ink-2">{t('itemTiming.transition')}</p>
        <TransitionFields
          value={item.transition ?? null}
          inherited={inherited}
          ariaLabel={t('itemTiming.transition')}
          onChange={(picked) =>
            change(id, () => ({ transition: picked ? normalizeTransition(picked) : undefined }))
          }
        />
      </div>
      <Field label={t('itemTiming.macro')} hint={t('itemTiming.macroHint')} className="gap-1.5!">
        <NativeSelect
          size="sm"
          value={macroId ?? ''}
          onValueChange={(picked) => change(id, () => ({ macroId: picked || undefined }))}
        >
          <option value="">{t('itemTiming.macroNone')}</option>
          {macroId && !macros.some((macro) => macro.id === macroId) && (
            <option value={macroId}>{t('macros.missing')}</option>
          )}
          {macros.map((macro) => (
            <option key={macro.id} value={macro.id}>
              {macro.name}
            </option>
          ))}
        </NativeSelect>
      </Field>
    </div>
  )
}

export function ItemTiming({ item: shown }: { item: ServiceItem }) {
  const t = useT()
  const { trigger, props } = usePopover()
  // The badge and the fields both use this item and not the prop, so they agree with each other
  // while the popover is open.
  const item = useItemWhileOpen(shown, props.open)
  // Eight seconds with a loop read "8s ↻" on the button; 0 draws no badge.
  const seconds = secondsOf(item)
  return (
    <>
      <HeaderButton {...trigger} icon="timer" label={t('itemTiming.button')}>
        {seconds > 0 && <Badge tone="brand">{`${seconds}s${item.loop ? ' ↻' : ''}`}</Badge>}
        {item.macroId && (
          <Icon name="zap" size={13} label={t('itemTiming.macro')} className="text-brand-ink" />
        )}
      </HeaderButton>
      <Popover
        {...props}
        align="end"
        label={t('itemTiming.title')}
        className="max-h-[calc(100vh-16px)] w-105 overflow-y-auto"
      >
        <TimingFields item={item} />
      </Popover>
    </>
  )
}
