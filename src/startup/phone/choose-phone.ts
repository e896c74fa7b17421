import { installPhone, type Phone } from '../../base/phone'
import { isMobileApp } from '../../base/settings'
import { browserPhone } from './browser-phone'

/** Uses the native plugins if they exist, and otherwise (in a desktop browser) the fake phone. */
async function findPhone(): Promise<Phone> {
  const { deviceBridge } = globalThis
  return deviceBridge
    ? (await import('./device-phone')).devicePhone(deviceBridge)
    : (await import('./fake-phone')).fakePhone()
}

export async function choosePhone(): Promise<Phone> {
  const phone = isMobileApp ? await findPhone() : browserPhone
  installPhone(phone)
  return phone
}
