/*
 * Shows the deck editor's toolbar: buttons that add elements, a table of tools, and the snap
 * toggle. It knows nothing of the deck itself; the parent passes yes-or-no facts, and a tool is
 * active when every fact it needs is true. Tools dispatch the fixed action from their table entry,
 * whereas adding goes through onAdd, since the parent may have to ask for a picture or fill in a
 * starting value first.
 */
import { memo, useState } from 'react'
import type { DesignElementKind } from '#core/decks/design.ts'
import type { AlignKind } from '#core/decks/geometry.ts'
import { type MessageKey, useT } from '../../i18n.tsx'
import {
  Button,
  DropdownMenu,
  Icon,
  IconButton,
  type IconName,
  MENU_SEPARATOR,
  Tooltip,
} from '../../ui/index.ts'
import type { Dispatch, EditorAction } from './editor-action.ts'
import { ALIGN_SIGNS, DESIGN_ELEMENT_LABEL } from './labels.ts'

/**
 * These names are also the values a tool lists in needs, so a new condition starts here and must
 * then be passed by the parent.
 */
interface Facts {
  canUndo: boolean
  canRedo: boolean
  hasSelection: boolean
  hasRoom: boolean
}

interface Tool {
  icon: IconName
  label: MessageKey
  /**
   * Handed to the button for display. This component listens to no keys, so the text must be kept
   * in step with the editor's key handling.
   */
  shortcut?: string
  action: EditorAction
  /**
   * All of them must hold: with an element selected on a full slide, hasRoom is false and
   * Duplicate is inactive. A list given here replaces the default, which is why undo works with
   * nothing selected.
   */
  needs?: (keyof Facts)[]
}

/** Unless it says otherwise, a tool needs a selection. */
const TOOL_GROUPS: Tool[][] = [
  [
    {
      icon: 'undo',
      label: 'deckEditor.undo',
      shortcut: 'Mod+Z',
      action: { type: 'undo' },
      needs: ['canUndo'],
    },
    {
      icon: 'redo',
      label: 'deckEditor.redo',
      shortcut: 'Mod+Shift+Z',
      action: { type: 'redo' },
      needs: ['canRedo'],
    },
  ],
  [
    { icon: 'bringForward', label: 'deckEditor.bringForward', action: { type: 'reorder', to: 'up' } },
    { icon: 'sendBackward', label: 'deckEditor.sendBackward', action: { type: 'reorder', to: 'down' } },
  ],
  Object.entries(ALIGN_SIGNS).map(([kind, sign]) => ({
    ...sign,
    action: { type: 'align', kind: kind as AlignKind },
  })),
  [
    {
      icon: 'copy',
      label: 'deckEditor.duplicate',
      shortcut: 'Mod+D',
      action: { type: 'duplicateSelected' },
      needs: ['hasSelection', 'hasRoom'],
    },
    { icon: 'trash', label: 'common.delete', shortcut: 'Delete', action: { type: 'deleteSelected' } },
  ],
]

/**
 * The const assertion keeps each kind a literal, so it can index the label table and go to onAdd
 * without a cast.
 */
const MAIN_KINDS = [
  { kind: 'text', icon: 'type' },
  { kind: 'image', icon: 'image' },
] as const

/** Words go first when the room runs out. */
const WORD = '@max-[44rem]:sr-only'
/**
 * At the width where the word goes, the button shrinks to a square around its icon. Both classes
 * measure the toolbar, which is the container, and not the window, so the two widths have to
 * change together.
 */
const ADD_BUTTON = 'h-7 px-2 @max-[44rem]:w-7 @max-[44rem]:px-0'

interface ToolbarProps extends Facts {
  snap: boolean
  onSnap: (snap: boolean) => void
  /**
   * The toolbar passes a shape only with the kind 'shape', as 'rect' or 'ellipse'.
   */
  onAdd: (kind: DesignElementKind, shape?: string) => void
  dispatch: Dispatch
}

/**
 * The remaining props are gathered as facts, so that a tool's needs can be looked up by name.
 * Being booleans, they also help memo: going from one undo step to two leaves canUndo true.
 */
export const Toolbar = memo(({ snap, onSnap, onAdd, dispatch, ...facts }: ToolbarProps) => {
  const t = useT()
  // Kept here only to silence the button's tooltip while its menu is open.
  const [menuOpen, setMenuOpen] = useState(false)
  return (
    <div role="toolbar" aria-label={t('deckEditor.toolbar')} className="@container shrink-0 border-b">
      <div className="flex min-h-9.75 flex-wrap items-center gap-1 px-2 py-1">
        {MAIN_KINDS.map(({ kind, icon }) => (
          <Tooltip key={kind} label={t(DESIGN_ELEMENT_LABEL[kind])} side="bottom">
            <Button
              variant="outline"
              size="sm"
              inactive={!facts.hasRoom}
              onClick={() => onAdd(kind)}
              className={ADD_BUTTON}
            >
              <Icon name={icon} size={14} />
              <span className={WORD}>{t(DESIGN_ELEMENT_LABEL[kind])}</span>
            </Button>
          </Tooltip>
        ))}
        <Tooltip label={t('deckEditor.addMore')} side="bottom" disabled={menuOpen}>
          <DropdownMenu
            label={t('deckEditor.addMore')}
            align="start"
            className={ADD_BUTTON}
            onOpenChange={setMenuOpen}
            trigger={
              <>
                <Icon name="plus" size={14} />
                <span className={WORD}>{t('deckEditor.addMore')}</span>
              </>
            }
            items={[
              { icon: 'square', label: t('deckEditor.rect'), onSelect: () => onAdd('shape', 'rect') },
              { icon: 'circle', label: t('deckEditor.ellipse'), onSelect: () => onAdd('shape', 'ellipse') },
              MENU_SEPARATOR,
              { icon: 'qr', label: t('deckEditor.kindQr'), onSelect: () => onAdd('qr') },
              { icon: 'clock', label: t('deckEditor.kindClock'), onSelect: () => onAdd('clock') },
            ]}
          />
        </Tooltip>
        {TOOL_GROUPS.map((tools, group) => (
          <div key={group} className="flex items-center">
            <span className="mr-1 h-4 border-l" />
            {tools.map(({ icon, label, shortcut, action, needs = ['hasSelection'] }) => (
              <IconButton
                key={label}
                icon={icon}
                size="iconSm"
                iconSize={16}
                label={t(label)}
                shortcut={shortcut}
                tooltipSide="bottom"
                inactive={!needs.every((fact) => facts[fact])}
                onClick={() => dispatch(action)}
              />
            ))}
          </div>
        ))}
        <div className="ml-auto flex">
          <IconButton
            icon="magnet"
            size="iconSm"
            iconSize={16}
            label={t('deckEditor.snap')}
            tooltipSide="bottom"
            pressed={snap}
            onClick={() => onSnap(!snap)}
          />
        </div>
      </div>
    </div>
  )
})
