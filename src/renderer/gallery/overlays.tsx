/*
 * Draws whatever opens above the page: menus, a confirmation, a tooltip, a popover and a dialog. A
 * single list of menu entries feeds the context menu and both dropdowns. The dialog can be opened
 * from that list or from a button, and it contains the same popover component that stands in the
 * row, so overlays can be stacked.
 */
import { useState } from 'react'
import {
  Button,
  DropdownMenu,
  type DropdownMenuEntry,
  Field,
  FieldGroup,
  Icon,
  Input,
  MENU_SEPARATOR,
  Modal,
  ModalCloseButton,
  Popover,
  SaveButton,
  Select,
  Switch,
  Tooltip,
  TypeTile,
  useConfirm,
  useContextMenu,
  usePopover,
} from '../src/ui/index.ts'
import { doNothing, LONG_LABEL, Row } from './sheet.tsx'

/**
 * `useConfirm` and `useContextMenu` depend on providers further up, which KitRoot supplies in the
 * gallery.
 */
export function Overlays() {
  const confirm = useConfirm()
  const openContextMenu = useContextMenu()
  const [editing, setEditing] = useState(false)
  // `void` drops the promise on purpose: the answer is not used, and the song row stays whatever
  // is chosen.
  const remove = () =>
    void confirm({
      title: 'Remove «Bread Enough»?',
      description: 'The song stays in the library.',
      confirmLabel: 'Remove',
    })
  // The entries cover a disabled one, one without an icon, a hidden one, separators and a
  // dangerous one. Only «Section heading…» and «Remove» do something; the others call the no-op.
  // The shortcuts are part of the entry data, and this component adds no key listener for them.
  const items: DropdownMenuEntry[] = [
    { label: 'Go live now', icon: 'live', onSelect: doNothing },
    { label: 'Theme…', icon: 'palette', onSelect: doNothing, disabled: true },
    { label: 'Section heading…', icon: 'header', onSelect: () => setEditing(true) },
    { label: 'Without a glyph', onSelect: doNothing },
    { label: 'Never shown', onSelect: doNothing, hidden: true },
    MENU_SEPARATOR,
    { label: 'Move up', icon: 'arrowUp', shortcut: 'Alt+ArrowUp', onSelect: doNothing },
    MENU_SEPARATOR,
    { label: 'Remove', icon: 'trash', shortcut: 'Backspace', danger: true, onSelect: remove },
  ]

  return (
    <FieldGroup title="What floats">
      <div
        role="presentation"
        onContextMenu={(event) => openContextMenu(event, items)}
        className="flex h-10.5 items-center gap-2.5 rounded-field bg-surface-2 pr-1.5 pl-2"
      >
        <TypeTile type="song" size="sm" />
        <button type="button" className="flex-1 truncate rounded-inner text-left font-medium">
          Bread Enough
        </button>
        <DropdownMenu label="Song actions" items={items} />
      </div>
      <Row>
        <Button variant="outline" size="sm" onClick={() => setEditing(true)}>
          Dialog
        </Button>
        <Button variant="outline" size="sm" onClick={() => void confirm({ tone: 'default' })}>
          Question
        </Button>
        <Timing />
        <DropdownMenu
          label="Menu"
          align="start"
          items={items}
          trigger={
            <>
              Menu
              <Icon name="chevronDown" size={14} />
            </>
          }
        />
        <Tooltip label="Send preview to program" shortcut="Enter">
          <Button variant="outline" size="sm">
            Tooltip
          </Button>
        </Tooltip>
      </Row>
      <HeadingDialog open={editing} onClose={() => setEditing(false)} />
    </FieldGroup>
  )
}

/**
 * Used both in the row and inside the dialog. Each use has its own open state and its own loop
 * value.
 */
function Timing() {
  // The ref ties the popover to its button, and `props` carries the hook's side of the wiring to
  // the Popover, so both must come from the same call.
  const { open, toggle, anchorRef, props } = usePopover()
  // Kept outside the popover, so the switch keeps its position when the popover closes and opens
  // again.
  const [loop, setLoop] = useState(false)
  return (
    <>
      <Button ref={anchorRef} variant="outline" size="sm" expanded={open} onClick={toggle}>
        Timing
      </Button>
      <Popover {...props} label="Timing" className="flex w-72 flex-col gap-3 p-3">
        <Field label="Advance after">
          <Select size="sm">
            {[5, 8, 15].map((seconds) => (
              <option key={seconds} value={seconds}>
                {seconds} s
              </option>
            ))}
          </Select>
        </Field>
        <Field layout="inline" label={LONG_LABEL}>
          <Switch checked={loop} onCheckedChange={setLoop} />
        </Field>
      </Popover>
    </>
  )
}

/** With its popover and the popover's select it makes three overlays on top of one another. */
function HeadingDialog({ open, onClose }: { open: boolean; onClose: () => void }) {
  // The dialog counts as dirty while this differs from 'Word'. Typing 'Words' makes it dirty, and
  // going back to 'Word' makes it clean again.
  const [heading, setHeading] = useState('Word')
  const [error, setError] = useState('')
  // The component stays mounted while the dialog is shut, so its state would survive. Resetting
  // both values before telling the parent makes the next opening start with 'Word' and no error.
  function close() {
    setHeading('Word')
    setError('')
    onClose()
  }
  // Any text, even a single space, closes the dialog; only an empty heading sets the error. The
  // error then stays until the dialog closes, since typing does not clear it. The Modal's `onSave`
  // and the save button share this function, so both ways of saving behave alike.
  const save = () => (heading ? close() : setError('The heading could not be saved.'))
  return (
    <Modal
      open={open}
      onClose={close}
      onSave={save}
      size="sm"
      icon="header"
      title="Section heading above «Psalm 121:1–3»"
      dirty={heading !== 'Word'}
      error={error}
      bodyClassName="flex flex-col items-start gap-3"
      footer={
        <>
          <ModalCloseButton />
          <SaveButton onClick={save} />
        </>
      }
    >
      <Field label="Heading" hint="Saving it empty shows the error band." className="w-full">
        <Input value={heading} onChange={(event) => setHeading(event.target.value)} />
      </Field>
      <Timing />
    </Modal>
  )
}
