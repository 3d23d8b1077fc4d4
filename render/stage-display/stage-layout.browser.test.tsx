/*
 * Renders the stage layout in a real browser and checks what is drawn: the texts of the regions,
 * the places of boxes, the cutting of captions and the setting of chords. The states come from
 * shared fixtures, and the width of 1920 makes canvas units equal to pixels, so the expected
 * numbers can be worked out from the regions. The last table tests the timer's state without
 * rendering.
 */
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { DEFAULT_STAGE_LOOK, type StageLook } from '#core/outputs/look.ts'
import type { PresentationState } from '#core/show/state.ts'
import type { Timer } from '#core/timers/timer.ts'
import { all, drawnAt, leftToRight, one, oneVideo, texts } from '../fixtures/page.ts'
import { countdown, HASH_A, onAir, textSlide, videoSlide } from '../fixtures/show.ts'
import { StageLayout } from './stage-layout.tsx'
import { stageTimerState } from './ticking-regions.tsx'

const LABELS = { next: 'Dopo', notes: 'Note', end: 'Fine' }

const showStage = (state: PresentationState, look?: Partial<StageLook>) =>
  render(
    <StageLayout state={state} stage={{ ...DEFAULT_STAGE_LOOK, ...look }} labels={LABELS} width={1920} />,
  )
/**
 * A caption's label is a separate piece and may be read on a new line, so it is joined to its lead
 * again before the text is split into lines.
 */
const region = (name: string) =>
  one(`[data-region="${name}"]`).innerText.replaceAll('\n · ', ' · ').split(/\n+/)

test('the stage shows the words, what comes next, the notes and its message', async () => {
  const slide = textSlide(['Amazing grace'], {
    secondaryLines: ['Stupenda grazia'],
    chords: ['[G]Amazing grace'],
  })
  const rest = { itemTitle: 'Hymn', nextIsEnd: true, notes: 'Slowly\r\nTwice', stageMessage: '{timer} left' }
  await showStage(onAir(slide, { ...rest, timers: [countdown(90_000, null)] }))
  expect(['message', 'timer', 'current', 'next', 'notes'].map(region)).toEqual([
    ['1:30 left'],
    ['1:30'],
    ['HYMN · VERSE', 'Amazing grace', 'Stupenda grazia'],
    ['DOPO', 'Fine'],
    ['NOTE', 'Slowly', 'Twice'],
  ])
  // The notes region is at 48, 782 and measures 1824 by 250. Border and padding add 31 on the
  // left, and border, padding and caption 75 at the top; what remains is 1762 by 148.
  expect(drawnAt(one('[data-region="notes"] [data-element="text"]'))).toEqual({
    x: 79,
    y: 857,
    w: 1762,
    h: 148,
  })
})

const LONG_TITLE = 'Come, Thou Fount of Every Blessing, Tune My Heart'

// When the title is that of the current item, or equals the label, it is not written twice.
test.for([
  ['current', LONG_TITLE, [`${LONG_TITLE}…`, ' · Verse']],
  ['next', LONG_TITLE, ['Dopo', ' · Verse']],
  ['next', 'Amen', ['Dopo · Amen', ' · Verse']],
  ['next', 'Verse', ['Dopo · Verse']],
  ['next', 'When I Survey the Wondrous Cross', ['Dopo · When I Survey the Wondrous Cross…']],
] as const)('the %s caption never cuts its label before "%s"', async ([name, nextItemTitle, expected]) => {
  const slide = textSlide(['Amen'])
  await showStage(onAir(slide, { itemTitle: LONG_TITLE, nextSlide: slide, nextItemTitle }))
  const parts = all(`[data-region="${name}"] > :first-child > span`)
  // A label that does not fit wraps to a second row, which the caption's fixed height hides. Only
  // parts level with the first one are in sight.
  const inSight = parts.filter(({ offsetTop }) => offsetTop === parts[0]?.offsetTop)
  // Text wider than its box is the sign of an ellipsis, which textContent does not contain.
  expect(inSight.map((part) => part.textContent + (part.scrollWidth > part.clientWidth ? '…' : ''))).toEqual(
    expected,
  )
})

test('a slide without words is a silent picture in the middle of its region', async () => {
  await showStage(onAir(videoSlide(HASH_A), { stageMessage: 'Hidden' }), { showMessage: false })
  // The region without its caption is 1075 by 396 and starts at 354. A picture of 16:9 is then 704
  // wide, and half of the spare 371 puts it at 234.
  expect(drawnAt(one('[data-region="current"] [data-stage-scale]'))).toEqual({
    x: 234,
    y: 354,
    w: 704,
    h: 396,
  })
  expect(oneVideo().muted).toBe(true)
  expect(all('[data-region="message"]')).toEqual([])
})

test('chords stand over their syllables, and crowded ones push no word out of sight', async () => {
  // Puts a wide chord before each word, far wider than the syllable below it.
  const crowded = 'Hal le lu jah A men'.replaceAll(/\S+ ?/g, '[F#m7b5/C#]$&')
  const slide = textSlide(['Hal le lu jah A men', 'Plain', 'Too'], { chords: [crowded, null, ''] })
  await showStage(onAir(slide), { showChords: true })

  // The second and third lines have no chords to show, so their plain words are drawn.
  expect(texts('[data-chord-chart] > div + div')).toEqual(['Plain', 'Too'])
  const [chord, syllable] = all('[data-chord-chart] span:nth-child(2) > span').map((part) => drawnAt(part))
  expect(chord?.x).toBe(syllable?.x)
  expect(chord?.y).toBeLessThan(syllable?.y ?? 0)
  // The region's height of 460 less the caption's 64.
  expect(drawnAt(one('[data-chord-chart]')).h).toBeLessThanOrEqual(396)
})

test('a chart shrinks as far as it must under a stage message', async () => {
  const slide = textSlide(Array<string>(5).fill('Amen'), { chords: Array<string>(5).fill('[G]Amen') })
  await showStage(onAir(slide, { stageMessage: 'Slower' }), { showChords: true })
  // The message leaves the region 316 high, and the caption takes 64 of it.
  expect(drawnAt(one('[data-chord-chart]')).h).toBeLessThanOrEqual(252)
})

test('an Arabic chart runs from the right, with its letters joined and its chords as written', async () => {
  const slide = textSlide(['يسوع أنت'], { chords: ['[F#]يس[Dm]و[E]ع [A]أنت'] })
  await showStage(onAir(slide), { showChords: true })
  // Picks the innermost second spans, which hold the syllables; the spans around a chord and its
  // syllable have children and drop out.
  const syllables = all('[data-chord-chart] span + span:not(:has(*))')
  const ends = (elements: HTMLElement[]) =>
    elements.map((part) => Math.round(part.getBoundingClientRect().right))
  // The first two pieces join, so each carries a joiner at the cut. The letter waw never joins the
  // one after it, so none follows it.
  expect(syllables.map((part) => part.textContent)).toEqual(['يس\u200d', '\u200dو', 'ع ', 'أنت'])
  // Right edges that fall from piece to piece mean that the line runs from the right.
  expect(ends(syllables)).toEqual(ends(syllables).toSorted((a, b) => b - a))
  expect(ends(all('[data-chord-chart] bdi'))).toEqual(ends(syllables))
  expect(leftToRight(one('[data-chord-chart]'), 'F', '#')).toBe(true)
})

// The state turns on whole seconds: at 999 ms the timer is still normal and at 1000 a warning, and
// the overrun begins at 61,000 and not just after 60,000.
test.each<[Timer, number, string]>([
  [countdown(60_000, 0), 999, 'normal'],
  [countdown(60_000, 0), 1000, 'warning'],
  [countdown(60_000, 0), 60_999, 'warning'],
  [countdown(60_000, 0), 61_000, 'overrun'],
  [{ ...countdown(0, 0), mode: 'countup' }, 5000, 'normal'],
])('the state of timer %#', (timer, now, state) => {
  expect(stageTimerState(timer, now)).toBe(state)
})
