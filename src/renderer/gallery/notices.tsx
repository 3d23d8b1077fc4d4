/*
 * Draws the gallery's messages to the user: callouts, loading placeholders and empty states, the
 * latter inside a panel as well as alone. Nothing here holds state, and callbacks are given the
 * shared no-op.
 */
import {
  Button,
  Callout,
  EmptyState,
  FieldGroup,
  IconButton,
  LoadingState,
  Panel,
  PanelBody,
  PanelHeader,
  SkeletonGrid,
  SkeletonRows,
} from '../src/ui/index.ts'
import { doNothing } from './sheet.tsx'

/**
 * The danger callout is the one with an action. Its Retry button has no handler, and the loading
 * samples stay as they are because no data is awaited.
 */
export function Notices() {
  return (
    <FieldGroup title="Notices">
      <Callout>This output shows the same screen as the operator window.</Callout>
      <Callout
        tone="danger"
        action={
          <Button variant="outline" size="sm">
            Retry
          </Button>
        }
      >
        The outputs could not be saved.
      </Callout>
      <Callout tone="info">Changes apply the next time the item goes on air.</Callout>
      <LoadingState label="Loading…" />
      <SkeletonRows rows={2} className="p-0" />
      <SkeletonGrid count={2} className="p-0" />
    </FieldGroup>
  )
}

/**
 * The panel's `aria-labelledby` and the header's `id` are the same string and must change
 * together. As an id it must also be unique on the page.
 */
export function Panels() {
  return (
    <div className="divide-y overflow-hidden rounded-card border">
      <Panel className="h-auto" aria-labelledby="songs">
        <PanelHeader
          id="songs"
          title="Songs"
          meta={0}
          actions={<IconButton icon="upload" label="Import songs" size="iconSm" />}
        />
        <PanelBody>
          <EmptyState
            title="No songs yet"
            description="Write a new song, or import ChordPro, OpenLyrics, SongSelect or plain-text files."
            primary={{ label: 'New song', icon: 'plus', onClick: doNothing }}
            secondary={{ label: 'Import', onClick: doNothing }}
          />
        </PanelBody>
      </Panel>
      <EmptyState variant="no-results" compact onClear={doNothing} />
    </div>
  )
}
