/*
 * Gives each output layer the translation key of its label; the Record type turns a forgotten
 * layer into a type error.
 */
import type { LayerName } from '#core/show/snapshot.ts'
import type { MessageKey } from '#i18n/index.ts'

export const LAYER_LABEL: Record<LayerName, MessageKey> = {
  background: 'outputs.layerBackground',
  media: 'outputs.layerMedia',
  slide: 'outputs.layerSlide',
  props: 'outputs.layerProps',
  timer: 'outputs.layerTimer',
  message: 'outputs.layerMessage',
}
