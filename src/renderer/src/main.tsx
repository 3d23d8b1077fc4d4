import './styles/index.css'
import { App, startWindow } from './app.tsx'
import { mount } from './mount.tsx'

startWindow()
mount(<App />)
