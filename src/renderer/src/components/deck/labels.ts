/*
 * Tables that give element kinds and alignments their message keys, and alignments their icons
 * too. They hold keys and not texts, so a component passes them to `t` when it renders. The Record
 * types demand an entry for every kind, so a new one without a label fails the type check.
 */
import type { DesignElementKind } from '#core/decks/design.ts'
import type { AlignKind } from '#core/decks/geometry.ts'
import type { MessageKey } from '../../i18n.tsx'
import type { IconName } from '../../ui/index.ts'

export const DESIGN_ELEMENT_LABEL: Record<DesignElementKind, MessageKey> = {
  text: 'deckEditor.kindText',
  image: 'deckEditor.kindImage',
  shape: 'deckEditor.kindShape',
  qr: 'deckEditor.kindQr',
  clock: 'deckEditor.kindClock',
}

/** In the toolbar's order. The inspector aligns a text inside its box with the same signs. */
export const ALIGN_SIGNS: Record<AlignKind, { icon: IconName; label: MessageKey }> = {
  left: { icon: 'alignLeft', label: 'deckEditor.alignLeft' },
  centerH: { icon: 'alignCenterH', label: 'deckEditor.alignCenter' },
  right: { icon: 'alignRight', label: 'deckEditor.alignRight' },
  top: { icon: 'alignTop', label: 'deckEditor.alignTop' },
  centerV: { icon: 'alignCenterV', label: 'deckEditor.alignMiddle' },
  bottom: { icon: 'alignBottom', label: 'deckEditor.alignBottom' },
}
