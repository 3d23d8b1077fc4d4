/*
 * Looks up the stage page's three captions in the language of the given translator.
 */
import type { StageLabels } from '#core/outputs/render-state.ts'
import type { Translator } from '#i18n/index.ts'

export const translatedStageLabels = (t: Translator): StageLabels => ({
  next: t('stageDisplay.next'),
  notes: t('stageDisplay.notes'),
  end: t('stageDisplay.end'),
})
