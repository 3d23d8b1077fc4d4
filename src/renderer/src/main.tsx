// The library is asked for the service while the views, which are most of the code, are still being loaded.
import './styles/index.css'
import '#render/fonts/theme-fonts.css'
import { loadInterfaceFonts, readyForFirstDraw } from './first-draw.ts'
import { followUiTheme } from './store/color-scheme.ts'
import { loadData, subscribeToMain } from './store/load.ts'
import { afterPaint } from './utils/after-paint.ts'

async function showWindow(): Promise<void> {
  const { connectWindow, drawWindow } = await import('./app.tsx')
  connectWindow()
  await readyForFirstDraw()
  drawWindow()
  await afterPaint()
  performance.mark('running-order-shown')
}

loadInterfaceFonts()
followUiTheme()
subscribeToMain()
void loadData(showWindow())
