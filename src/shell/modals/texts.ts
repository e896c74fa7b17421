/**
 * Supplies the fixed wording for the reload dialog, the expired-session dialog and the message
 * shown while building data loads.
 */
export const texts = {
  reload: {
    title: "We've Made Updates",
    body: 'Auralo will now reload so you have the latest features and fixes.',
    button: 'Reload',
  },
  sessionTimeout: {
    title: 'Your session has expired due to inactivity.',
    body: 'To continue your session please login again.',
    button: 'OK',
  },
  loadingBuilding: 'Loading building data',
} as const

export const sameInOtherLanguages = ['OK']
