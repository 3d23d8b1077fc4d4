import type { OperatorApi } from '#bridge/operator-api.ts'
import type { OutputApi } from '#bridge/output-api.ts'

declare global {
  interface Window {
    /** In the operator page only. */
    api: OperatorApi
    /** In output pages only. */
    outputApi: OutputApi
  }
}
