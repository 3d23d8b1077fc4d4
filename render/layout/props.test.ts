/*
 * Pins the pixel boxes that propElements computes, written as "kind x y w h", for props that
 * differ from DEFAULT_PROP only in the listed fields.
 */
import { expect, test } from 'vitest'
import { DEFAULT_PROP, type PropDef } from '#core/show/prop.ts'
import { HASH_A } from '../fixtures/show.ts'
import { propElements } from './props.ts'

// In the first row ten characters at 48 px are 10 * 48 * 0.58 = 278.4 wide, and a margin of 22 on
// both sides makes 322. The 'qr' rows hit both limits: 80 is cut to 50 percent, 960 px, and 2 is
// raised to 120 px.
test.each<[Partial<PropDef> & Pick<PropDef, 'kind'>, string[]]>([
  [{ kind: 'text', text: '0123456789' }, ['shape 1550 48 322 104', 'text 1572 70 278 60']],
  [
    { kind: 'text', text: `${'x'.repeat(100)}\n2\n3\n4\n5\n6`, backdrop: false, anchor: 'bottomLeft' },
    ['text 48 792 1670 240'],
  ],
  [{ kind: 'clock', backdrop: false, anchor: 'full' }, ['clock 890 510 139 60']],
  [{ kind: 'image', hash: HASH_A }, ['image 1642 48 230 230']],
  [{ kind: 'image', hash: HASH_A, anchor: 'full' }, ['image 0 0 1920 1080']],
  [{ kind: 'qr', text: 'x', size: 80, anchor: 'full' }, ['qr 480 60 960 960']],
  [{ kind: 'qr', text: 'x', size: 2, anchor: 'bottomRight' }, ['qr 1752 912 120 120']],
  [{ kind: 'image' }, []],
  [{ kind: 'qr' }, []],
])('the boxes of the prop %j', (prop, boxes) => {
  const elements = propElements([{ ...DEFAULT_PROP, id: 'p', name: '', ...prop }])
  expect(elements.map(({ kind, box: { x, y, w, h } }) => `${kind} ${x} ${y} ${w} ${h}`)).toEqual(boxes)
})
