/*
 * Draws the gallery's sample buttons in four wrapping rows: variants, sizes, disabled and loading
 * states, and icon-only buttons. The samples run no commands. The one piece of state belongs to
 * the Loop button, which a click flips between pressed and not pressed.
 */
import { useState } from 'react'
import { Button, FieldGroup, Icon, IconButton, SaveButton } from '../src/ui/index.ts'
import { Row } from './sheet.tsx'

/**
 * Apart from Loop, no sample here is given a click handler, so pressing one starts nothing from
 * this component. The Timers button passes a badge of 0 rather than leaving the badge out, which
 * keeps the zero count on show as a case of its own.
 */
export function Commands() {
  // Starts true, so the first drawing has the button pressed.
  const [looping, setLooping] = useState(true)
  return (
    <FieldGroup title="Commands">
      <Row>
        <SaveButton />
        <Button variant="outline">Import</Button>
        <Button variant="ghost">Cancel</Button>
        <Button variant="subtle">5 min</Button>
      </Row>
      <Row>
        <Button variant="live">
          <Icon name="live" />
          Go live
        </Button>
        <Button variant="cue">
          <Icon name="plus" />
          Add and present
        </Button>
        <Button variant="destructive">Delete</Button>
      </Row>
      <Row>
        <Button size="sm">New song</Button>
        <Button size="sm" variant="outline" expanded>
          Timing
        </Button>
        <Button size="sm" variant="outline" disabled>
          Disabled
        </Button>
        <IconButton icon="settings" label="Settings" shortcut="Mod+," />
        <IconButton icon="loop" label="Loop" pressed={looping} onClick={() => setLooping(!looping)} />
        <IconButton icon="more" label="More" size="iconSm" />
      </Row>
      <Row>
        <Button variant="cue" size="lg">
          <Icon name="take" size={18} strokeWidth={2} className="-rotate-90" />
          Take
        </Button>
        <Button loading>Importing</Button>
        <IconButton icon="refresh" label="Syncing" loading />
        <IconButton icon="timer" label="Timers" badge={0} tooltipSide="bottom" />
        <IconButton icon="list" label="Sections" variant="outline" size="sm" tooltipSide="right" />
        <IconButton icon="trash" label="Nothing to delete" disabled />
      </Row>
    </FieldGroup>
  )
}
