/*
 * Measures the presentation controller alone, without a window. `liveShow` brings a controller on
 * air and hands out counters and a stepping function; `show` runs it on a long and a short running
 * order, then publishes the long one again. The counters are read between these two parts, so that
 * the reads per broadcast cover the steps and not the publishing.
 */
import type { PlaylistItem } from '#core/running-order/playlist.ts'
import { parseProps } from '#core/show/prop.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { PresentationController } from '../src/main/presentation/controller.ts'
import { medianMs, type Row } from './row.ts'

const ITEMS = 500
const PAGES = 20

export function runningOrder(items: number): PlaylistItem[] {
  return Array.from({ length: items }, (_, item) => ({
    id: `item-${item}`,
    title: `Song ${item}`,
    type: 'song',
    slides: Array.from({ length: PAGES }, (_page, page) => ({
      id: `verse-${page}:p:0`,
      label: `Verse ${page}`,
      lines: [1, 2, 3, 4].map((line) => `Line ${line} of page ${page} of song number ${item}`),
      footer: `© Author ${item}`,
    })),
  }))
}

/** Live with a prop on, at the far end of the running order, where looking for an item takes longest. */
function liveShow(order: PlaylistItem[]) {
  const counts = { themes: 0, props: 0, broadcasts: 0 }
  const props = parseProps([{ id: 'clock', kind: 'clock' }])
  const controller = new PresentationController({
    // The comma expression counts the read and then returns the value.
    themes: () => (counts.themes++, { themes: DEFAULT_THEMES, activeThemeId: 'default-dark' }),
    props: () => (counts.props++, props),
    videoOnBlack: () => 'pause',
    crossItems: () => true,
  })
  controller.setPlaylist(order)
  // Starts on the last page of the last item but one, so that `next` has to cross into the
  // following item and `prev` comes back. The order therefore needs at least two items.
  controller.dispatch({ type: 'selectPreview', itemId: `item-${order.length - 2}`, slideIndex: PAGES - 1 })
  controller.dispatch({ type: 'goLive' })
  controller.dispatch({ type: 'propToggle', id: 'clock' })
  controller.onChange(() => counts.broadcasts++)
  // Drops the reads made during the setup. Broadcasts start at 0 anyway, as their listener was
  // added just before.
  Object.assign(counts, { themes: 0, props: 0 })
  const stepMs = () => medianMs(2000, (run) => controller.dispatch({ type: run % 2 ? 'prev' : 'next' }))
  return { controller, counts, stepMs }
}

export default async function show(): Promise<Row[]> {
  const order = runningOrder(ITEMS)
  const { controller, counts, stepMs } = liveShow(order)
  const shortStepMs = await liveShow(runningOrder(2)).stepMs()
  const longStepMs = await stepMs()
  const { themes, props, broadcasts } = counts
  // Passes the same array again, so nothing has changed and the limit for broadcasts is 0.
  const publishMs = await medianMs(25, () => controller.setPlaylist(order))
  return [
    {
      what: 'an intent with its full state, 10,000 pages',
      value: longStepMs,
      limit: 1,
      baseline: { what: '40 pages', value: shortStepMs },
    },
    { what: 'reads of the themes for a broadcast', value: themes / broadcasts, unit: '', limit: 1 },
    { what: 'reads of the props for a broadcast', value: props / broadcasts, unit: '', limit: 1 },
    {
      what: 'publishing 10,000 unchanged pages',
      value: publishMs,
      limit: 30,
      baseline: { what: 'a structured clone', value: await medianMs(25, () => structuredClone(order)) },
    },
    { what: 'broadcasts for that', value: counts.broadcasts - broadcasts, unit: '', limit: 0 },
  ]
}
