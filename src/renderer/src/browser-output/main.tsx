import { mount } from '../mount.tsx'

mount(<div data-output="" />)
