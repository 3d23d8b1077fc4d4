/*
 * Runs the NDI measurements in a network of their own, or prints the obstacle and returns no rows.
 */
import { join } from 'node:path'
import { inOwnNetwork, whyNoNdi } from '../e2e/ndi/own-network.ts'
import type { Row } from './row.ts'

export default async function measureNdi(): Promise<Row[]> {
  const obstacle = whyNoNdi()
  if (!obstacle) return inOwnNetwork(join(import.meta.dirname, 'ndi-reception.ts'))
  console.log(`Skipped: ${obstacle}.`)
  return []
}
