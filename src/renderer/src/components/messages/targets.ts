import type { MessagePresetKind } from '#core/timers/presets.ts'
import { sendMessage, sendStageMessage } from '../../store/messages.ts'
import { type StoreState, useStore } from '../../store/state.ts'

/** All that differs between a message for the hall and one for the stage. */
export const TARGETS = {
  audience: {
    icon: 'monitor',
    tone: 'live',
    send: sendMessage,
    onAir: (state: StoreState) => state.presentation.layers.message?.text ?? null,
    name: 'message.targetAudience',
    intro: 'libraryDrawer.messages.intro',
    field: 'libraryDrawer.messages.label',
    placeholder: 'libraryDrawer.messages.placeholder',
    badge: 'libraryDrawer.messages.onScreen',
    takeDown: 'message.removeHint',
    group: 'libraryDrawer.messages.presetsAudience',
  },
  stage: {
    icon: 'stage',
    tone: 'info',
    send: sendStageMessage,
    onAir: (state: StoreState) => state.stageMessage,
    name: 'message.targetStage',
    intro: 'libraryDrawer.messages.stageIntro',
    field: 'message.stageLabel',
    placeholder: 'message.stagePlaceholder',
    badge: 'message.onStage',
    takeDown: 'message.removeStageHint',
    group: 'libraryDrawer.messages.presetsStage',
  },
} as const satisfies Record<MessagePresetKind, unknown>

/** A message does not start the show, so off air it has no colour. */
export const useTargetTone = (target: MessagePresetKind): 'live' | 'info' | 'neutral' =>
  useStore((state) => (state.isLive ? TARGETS[target].tone : 'neutral'))
