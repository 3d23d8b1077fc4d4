/*
 * Draws the gallery's form controls in two groups, one for fields that are typed in, switched or
 * dragged, and one for lists to choose from. Values live in local state and go nowhere else.
 * Several controls deliberately share one state value, so moving one moves its siblings and shows
 * the same value in another size, tone or state. The option lists are built once, when the module
 * loads, and reused on every render.
 */
import { useState } from 'react'
import {
  ColorInput,
  Field,
  FieldGroup,
  Icon,
  Input,
  NativeSelect,
  SearchInput,
  Segmented,
  Select,
  Slider,
  Switch,
  Textarea,
} from '../src/ui/index.ts'
import { LONG_LABEL, Row } from './sheet.tsx'

/**
 * Inputs with a defaultValue keep their own text, while the search, switch, slider and colour
 * samples are controlled from the state below. The port field shows its error from the start: the
 * message is a fixed string and does not react to what is typed.
 */
export function Fields() {
  // This search starts empty and the filter below starts with text, so both looks of a search
  // input are there at first sight.
  const [query, setQuery] = useState('')
  const [filter, setFilter] = useState('morning')
  // Two switches read this value, the second one inverted. At true the first is on and the second
  // off; turning the second on calls setLoop(false), which turns the first off.
  const [loop, setLoop] = useState(true)
  // One number drives three sliders. Dragging the thumbnail size from 40 to 60 also moves Position
  // and the disabled Volume to 60.
  const [size, setSize] = useState(40)
  const [colour, setColour] = useState('#2f6ceb')
  return (
    <FieldGroup title="Fields">
      <Field label="Title" required>
        <Input defaultValue="Carry the Morning" />
      </Field>
      <Field label="Heading" hint="Shown above this item in the running order.">
        <Input placeholder="Worship, Sermon…" />
      </Field>
      <Field label="Port" error="Choose a port from 1024 to 65535.">
        <Input defaultValue="80" />
      </Field>
      <SearchInput
        inputSize="lg"
        aria-label="Search"
        placeholder="Search songs, verses, media…"
        clearLabel="Clear"
        value={query}
        onValueChange={setQuery}
      />
      <div className="flex gap-2">
        <SearchInput
          inputSize="sm"
          aria-label="Filter"
          clearLabel="Clear"
          value={filter}
          onValueChange={setFilter}
        />
        <Input inputSize="sm" aria-label="Locked" defaultValue="Disabled" disabled />
      </div>
      <Field layout="inline" label="Loop" hint="Start over after the last slide.">
        <Switch checked={loop} onCheckedChange={setLoop} />
      </Field>
      <Field layout="inline" label={LONG_LABEL}>
        <Switch size="sm" checked={!loop} onCheckedChange={(checked) => setLoop(!checked)} />
      </Field>
      <Field layout="inline" label="Auto-advance">
        <Switch checked={false} disabled />
      </Field>
      <Field layout="inline" label="Thumbnail size">
        <Slider value={size} onValueChange={setSize} className="w-35" />
      </Field>
      <div className="flex gap-4">
        <Slider tone="live" aria-label="Position" value={size} onValueChange={setSize} />
        <Slider aria-label="Volume" value={size} onValueChange={setSize} disabled />
      </div>
      <Field label="Text colour">
        <ColorInput pickLabel="Pick a colour" value={colour} onChange={setColour} />
      </Field>
      <Field label="Notes">
        <Textarea placeholder="Only the stage display shows them." />
      </Field>
    </FieldGroup>
  )
}

/**
 * The four options cover a count of zero, a two-digit count and a disabled entry. `as const` keeps
 * the values and icon names as literal types instead of plain strings.
 */
const FITS = [
  { value: 'fit', label: 'Fit', icon: 'maximize', count: 12 },
  { value: 'fill', label: 'Fill', icon: 'square', count: 0 },
  { value: 'tile', label: 'Tile', icon: 'grid', count: 3, disabled: true },
  { value: 'span', label: 'Span', icon: 'alignCenterH', count: 48 },
] as const

/**
 * Index 3 makes Hymn 4 the disabled option, and index 151 gives Hymn 152 the long label. The list
 * starts on 150, far down and just above the long one.
 */
const HYMNS = Array.from({ length: 300 }, (_, index) => (
  <option key={index} value={index + 1} disabled={index === 3}>
    Hymn {index + 1}
    {index === 151 ? `: ${LONG_LABEL}` : ''}
  </option>
))

/**
 * Each option is styled in the font it names. The elements are shared by four selects below, which
 * works because React elements are immutable descriptions.
 */
const FONTS = ['serif', 'sans-serif', 'monospace'].map((fontFamily) => (
  <option key={fontFamily} value={fontFamily} style={{ fontFamily }}>
    {fontFamily}
  </option>
))

/**
 * Only the fit and the hymn are held here; the font selects get no change handler.
 */
export function Choices() {
  const [fit, setFit] = useState('fit')
  const [hymn, setHymn] = useState('150')
  // Spread into all three segmented controls, so a choice in one is selected in the others too.
  // The first two copy FITS and blank the icon or count they leave out, without touching the
  // shared array.
  const chosen = { value: fit, onChange: setFit }
  return (
    <FieldGroup title="Choices">
      <Row>
        <Segmented
          {...chosen}
          size="sm"
          ariaLabel="Fit, in words"
          options={FITS.map((option) => ({ ...option, icon: undefined, count: undefined }))}
        />
        <Segmented
          {...chosen}
          size="sm"
          ariaLabel="Fit, in glyphs"
          options={FITS.map((option) => ({ ...option, iconOnly: true, count: undefined }))}
        />
      </Row>
      <Segmented {...chosen} fullWidth ariaLabel="Fit, with counts" options={FITS} />
      <Field label="Hymn" hint="Three hundred of them.">
        <Select value={hymn} onValueChange={setHymn} icon={<Icon name="music" size={14} />}>
          {HYMNS}
        </Select>
      </Field>
      <div className="grid grid-cols-2 gap-3">
        <Field label="Font">
          <Select>{FONTS}</Select>
        </Field>
        <Field label="Native">
          <NativeSelect>{FONTS}</NativeSelect>
        </Field>
        <Select size="sm" aria-label="Not chosen" aria-invalid value="" placeholder={LONG_LABEL}>
          {FONTS}
        </Select>
        <Select size="sm" aria-label="Locked font" disabled>
          {FONTS}
        </Select>
      </div>
    </FieldGroup>
  )
}
