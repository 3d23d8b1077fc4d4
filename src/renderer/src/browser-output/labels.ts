/*
 * Reads the stage captions sent with the page, falling back name by name.
 */
import type { StageLabels } from '#core/outputs/render-state.ts'
import { asRecord, parseJson } from '#core/parse.ts'
import { stageLabels } from '../output/stage-labels.ts'

/** The server writes the translated captions into the page's head. */
export function browserStageLabels(page: Document): StageLabels {
  const sent = asRecord(
    parseJson(page.querySelector<HTMLMetaElement>('meta[name="orvanta-labels"]')?.content ?? ''),
  )
  return stageLabels((name) => {
    const text = sent[name]
    // Null for an empty or non-string value leaves the caption to `stageLabels`.
    return typeof text === 'string' && text ? text : null
  })
}
