export { FreeChargeStation } from './station/FreeChargeStation'
