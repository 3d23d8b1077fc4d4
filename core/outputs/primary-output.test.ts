/*
 * Checks which output sets the shape of the previews, and that 16:9 is used when no usable display
 * is behind it.
 */
import { expect, test } from 'vitest'
import type { OutputConfig } from './config.ts'
import { display, output } from './outputs.fixture.ts'
import { primaryOutputAspect } from './primary-output.ts'

// Display 2 measures 1920 by 1200, which is 1.6 and so differs from the fallback. Display 3 has no
// height.
test.each<[string, Partial<OutputConfig>[], number]>([
  [
    'the first enabled audience output',
    [{ kind: 'stage', displayId: 1 }, { enabled: false }, { displayId: 2 }],
    1.6,
  ],
  ['else the first enabled output', [{ enabled: false }, { kind: 'stage', displayId: 2 }], 1.6],
  ['no display that a window merely remembers', [{ target: 'window', displayId: 2 }], 16 / 9],
  ['no unplugged display', [{ displayId: 9 }], 16 / 9],
  ['no display without a size', [{ displayId: 3 }], 16 / 9],
  ['no disabled output', [{ enabled: false, displayId: 2 }], 16 / 9],
])('the previews follow %s', (_name, patches, aspect) => {
  const outputs = patches.map((patch, index) => output(`o${index}`, patch))
  // The status repeats each output's `displayId`, even for the window, so the target alone must
  // rule that display out.
  const snapshot = {
    outputs,
    status: outputs.map(({ id, displayId }) => ({
      id,
      displayId,
      issue: null,
      onAir: false,
      connections: null,
    })),
    displays: [display(1, 1440), display(2, 1200), display(3, 0)],
    operatorDisplayId: null,
    canGoLive: true,
    ndiAvailable: null,
    browserBaseUrls: [],
  }
  expect(primaryOutputAspect(snapshot)).toBe(aspect)
})
