/*
 * Draws the small signs of the interface: badges, type tiles, key caps, chips, text sizes and
 * icons. Tones, item types and icons are listed from the tables the program itself uses, so an
 * entry added there appears here without an edit. The chips and the text sizes are written out by
 * hand.
 */
import { useState } from 'react'
import { SERVICE_ITEM_TYPES } from '#core/running-order/service-item.ts'
import { GLYPHS } from '../src/ui/glyphs.ts'
import {
  Badge,
  Chip,
  FieldGroup,
  Icon,
  type IconName,
  Kbd,
  type Tone,
  TONE_CLASSES,
  TypeTile,
} from '../src/ui/index.ts'
import { Row } from './sheet.tsx'

/**
 * Object.keys is typed as string[], hence the cast back to Tone before the tones are mapped.
 */
export function Marks() {
  // Holds the name of the one selected chip. The name is also the React key, so the names must
  // differ. Clicking the selected chip again leaves it selected.
  const [picked, setPicked] = useState('Old Testament')
  return (
    <FieldGroup title="Marks">
      <Row>
        <Badge tone="live" dot="pulse" caps>
          Live
        </Badge>
        <Badge tone="warning" icon="black" caps>
          Black
        </Badge>
        {(Object.keys(TONE_CLASSES) as Tone[]).map((tone) => (
          <Badge key={tone} tone={tone} className="capitalize">
            {tone}
          </Badge>
        ))}
        <Badge size="md" tone="brand" dot>
          Ready
        </Badge>
        <Badge size="md" tone="success" icon="cloud">
          Synced
        </Badge>
      </Row>
      <Row>
        {SERVICE_ITEM_TYPES.map((type) => (
          <TypeTile key={type} type={type} />
        ))}
      </Row>
      <Row>
        <TypeTile type="song" size="lg" />
        <TypeTile type="song" size="sm" />
        {['Mod+N', 'Shift+Esc', 'Alt+ArrowUp', 'F8', 'b'].map((keys) => (
          <Kbd key={keys} keys={keys} />
        ))}
      </Row>
      <Row>
        {['Old Testament', 'New Testament'].map((name) => (
          <Chip key={name} selected={name === picked} onClick={() => setPicked(name)}>
            {name}
          </Chip>
        ))}
        <Chip icon="book" disabled>
          Apocrypha
        </Chip>
      </Row>
    </FieldGroup>
  )
}

/**
 * The names and sizes are plain text, not read from the styles. After a change to a text size, the
 * number in its line has to be changed by hand.
 */
export function Typefaces() {
  return (
    <FieldGroup title="Type">
      <div>
        <p className="font-display text-display font-semibold">Display 24</p>
        <p className="font-display text-heading font-semibold">Heading 18</p>
        <p className="font-display text-title font-semibold">Title 15</p>
        <p>Body 13: rows, buttons, fields</p>
        <p className="text-caption text-ink-2">Caption 12: captions, keys, chips</p>
        <p className="text-2xs text-ink-3">2xs 11: the second line of a row · 10:05</p>
        <p className="text-micro text-ink-3">Micro 10: key caps, rail words</p>
      </div>
    </FieldGroup>
  )
}

/**
 * Each icon carries its own name as label and as the title of its wrapper, so hovering over a
 * glyph tells what to write in an `icon` prop.
 */
export function Glyphs() {
  return (
    <FieldGroup title="Glyphs">
      <div className="flex flex-wrap gap-3 text-ink-2">
        {(Object.keys(GLYPHS) as IconName[]).map((name) => (
          <span key={name} title={name}>
            <Icon name={name} label={name} />
          </span>
        ))}
      </div>
    </FieldGroup>
  )
}
