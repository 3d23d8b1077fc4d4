import './styles/index.css'
import { ShowPage } from './components/show-page/show-page.tsx'
import { connect } from './components/show-page/store.ts'
import { mount } from './mount.tsx'

connect()
mount(<ShowPage />)
