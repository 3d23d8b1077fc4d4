/*
 * Checks when `programSlide` gives the same frame key and when a new one, since a changed key
 * means a new frame. The states come from `onAir`, and some tests alter single layers to separate
 * the effect of position, id, words and media.
 */
import { expect, test } from 'vitest'
import { emptyPresentationState } from '#core/show/state.ts'
import { HASH_A, onAir, textSlide, videoSlide } from './fixtures/show.ts'
import { programSlide } from './program-slide.ts'

test('a text is a new frame when its words change, not when its notes do', () => {
  const key = (...slide: Parameters<typeof textSlide>) => programSlide(onAir(textSlide(...slide)))?.key
  expect(key(['a'], { notes: 'slowly' })).toBe(key(['a']))
  expect(key(['a'], { secondaryLines: ['b'] })).not.toBe(key(['a']))
  expect(programSlide(emptyPresentationState())).toBeNull()
})

test('a page that was only renumbered keeps its frame, and the same words on the next page get their own', () => {
  const { layers } = onAir(textSlide(['a']))
  // Moves the slide to index 1 and sets its id, so the two calls below show that the id counts in
  // the key and the index does not.
  const keyOfSecond = (id: string) =>
    programSlide({
      layers: {
        ...layers,
        slide: { ref: { ...layers.slide!.ref, slideIndex: 1 }, slide: { ...layers.slide!.slide, id } },
      },
    })?.key
  expect(keyOfSecond(layers.slide!.slide.id)).toBe(programSlide({ layers })?.key)
  expect(keyOfSecond('repeat')).not.toBe(programSlide({ layers })?.key)
})

test('a video keeps its frame from one slide to the next, and as a background yields to the text', () => {
  const video = onAir(videoSlide(HASH_A))
  expect(programSlide(onAir(videoSlide(HASH_A, { id: 'other' })))).toMatchObject({
    key: programSlide(video)?.key,
    slide: { kind: 'video', mediaPath: HASH_A },
  })

  const text = onAir(textSlide(['a']))
  // Marked as a background, the media no longer comes before the text in `programSlide`.
  const media = video.layers.media && { ...video.layers.media, background: true as const }
  expect(programSlide({ ...text, layers: { ...text.layers, media } })?.slide).toBe(text.slide)
})
