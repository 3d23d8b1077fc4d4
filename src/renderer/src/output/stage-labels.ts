import type { StageLabels } from '#core/outputs/render-state.ts'

/** The captions that `read` knows, and English for the others. */
export const stageLabels = (read: (name: keyof StageLabels) => string | null): StageLabels => ({
  next: read('next') ?? 'Next',
  notes: read('notes') ?? 'Notes',
  end: read('end') ?? 'End',
})
