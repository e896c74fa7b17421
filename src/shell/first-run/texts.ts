/**
 * English strings for the building picker, the introduction slides, the prompt to use the app and
 * the store badges. The building picker hands such a string to `t` and uses the result, while
 * `slides.ts` pairs three of the slide texts with names and pictures. Several values contain HTML,
 * and names in braces such as `{country}` mark places to fill in, so both must survive an edit.
 * `otherCountries` and `otherCities` also serve as group names for buildings that lack a country
 * or city.
 */
export const texts = {
  picker: {
    title: 'Welcome to Auralo!',
    stepTitleCountry: 'To get started, please first select a country',
    stepTitleCity: 'Please select a city in <b>{country}</b>',
    stepTitleBuilding: 'Please select a building in <b>{city}</b>',
    stepTitleSingleStep: 'Get started by selecting your building',
    srBack: 'Back to previous step',
    otherCountries: 'Other Countries',
    otherCities: 'Other Cities',
    noResults: 'Oops! You do not have access to any buildings. Contact your administrator for help.',
  },
  slides: {
    welcome: "<p>Hi, I'm <strong>Auralo</strong>!</p><p>I'm here to support you during your workday.</p>",
    instantAuralo:
      '<p><strong>Auralo</strong> helps you adjust the lighting in your workspace based on your individual preferences.*</p><p>Additionally, you can use <strong>Auralo</strong> to adjust shading in conference rooms and set lighting scenes with a single click.</p><small>*only in configured buildings</small>',
    setLocation:
      '<p>With <strong>Auralo</strong>, you always find the easiest and quickest way.</p><p>You also get an overview of the services and amenities in your surroundings.</p>',
    start: "Let's Get Started!",
    skip: 'Skip',
    previous: 'Previous',
    next: 'Next',
  },
  appPrompt: {
    latest: 'Auralo works best if you use the latest version of our app.',
    download: 'You may need to<br/>download the app.',
    haveApp: 'Already have the app?',
    launch: 'Launch the App',
    stay: 'Continue in browser',
  },
  badges: {
    apple: 'Download on the App Store',
    google: 'Android app on Google Play',
  },
} as const
