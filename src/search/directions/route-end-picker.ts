import { inject, type InjectionKey } from 'vue'
import type { RouteEndPicker } from './create-route-end-picker'

export const routeEndPickerKey: InjectionKey<RouteEndPicker> = Symbol('routeEndPicker')

/** Undefined unless the search panel is choosing the ends of a route. */
export const useRouteEndPicker = () => inject(routeEndPickerKey, undefined)
