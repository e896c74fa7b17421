import { texts } from './texts'

/** The names are sent in analytics events. */
export const slides = [
  { name: 'welcome', picture: 'img/onboarding/welcome.svg', text: texts.slides.welcome },
  { name: 'instant auralo', picture: 'img/onboarding/instant-auralo.svg', text: texts.slides.instantAuralo },
  { name: 'set location', picture: 'img/onboarding/set-location.svg', text: texts.slides.setLocation },
] as const
