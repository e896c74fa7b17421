import { inject, type InjectionKey } from 'vue'

/** The services available to components. Each module adds its own by declaration merging. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface ServiceRegistry {}

export const servicesKey: InjectionKey<ServiceRegistry> = Symbol('services')

export function useService<K extends keyof ServiceRegistry>(name: K): ServiceRegistry[K] {
  const services = inject(servicesKey)
  if (!services) throw new Error(`${name} was requested outside the app`)
  return services[name]
}
