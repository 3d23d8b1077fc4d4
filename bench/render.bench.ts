/*
 * Hands the page module's path to `rowsInPage` and returns its result.
 */
import { rowsInPage } from './in-page.ts'

export default () => rowsInPage('bench/render.page.tsx')
