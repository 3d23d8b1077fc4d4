import { expect, test } from 'vitest'
import { rejoinScreenInfo } from './runtime.ts'

test.for([
  '--screen-info={1600x900 label=Operator}{1920x1080 label=Projector}',
  '--screen-info={0,0 1600x900} {1600,0 1920x1080 label=Projector}',
  '--screen-info={800x600}',
])('%s means the same with and without quotes', (screens) => {
  const args = ['--headless', screens, 'calvesta-orvanta://open?church=grace', '--lang=it']
  expect(rejoinScreenInfo(args)).toEqual(args)
  expect(rejoinScreenInfo(args.join(' ').split(' '))).toEqual(args)
})
