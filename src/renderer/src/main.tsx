import './styles/index.css'
import { PRODUCT_NAME } from '#core/product.ts'
import { mount } from './mount.tsx'

mount(<h1 className="p-3 font-brand text-title">{PRODUCT_NAME}</h1>)
