import './styles/index.css'
import { App, startWindow } from './app.tsx'
import { readyForFirstDraw } from './first-draw.ts'
import { mount } from './mount.tsx'

startWindow()
void readyForFirstDraw().then(() => mount(<App />))
