/**
 * Holds the English wording of the about, preferences, invitation and support screens, one table
 * for each. The form code passes entries to `t`, and the invitation test registers a translation
 * under the English sentence itself, so the sentence doubles as the lookup key. Changing even its
 * punctuation therefore requires the same change in the translations. `as const` keeps each entry
 * readonly and typed as its exact text.
 */
export const aboutTexts = {
  header: 'About Auralo',
  subheader: 'Auralo creates amazing workplace experiences.',
  bodyCopy:
    "Apps make life easy outside of work. But inside the office, where's the love? By connecting to existing workplace systems, Auralo turns your mobile device into a remote control for the office-empowering you to adjust your temperature and lighting, find and book a room or desk, and submit feedback to workplace teams.* With every request, Auralo learns from you and your preferences and creates the exact environment you need to do your best work.",
  terms: 'Terms of Use',
  privacy: 'Privacy Policy',
  footnote: 'You may only have access to certain features depending on what your employer has purchased.',
  brandHeader: 'Auralo at {header}',
  logOutEnvironment: 'Logout of this environment',
  versionInfo: 'Version Info',
} as const

/**
 * `usePreferencesForm` shows `saved` as the description of a short confirmation toast, and
 * `failed` as the title of an error toast.
 */
export const preferencesTexts = {
  pushNotification: 'Push Notifications',
  buttonAction: 'Go to application settings',
  workspaceShared: 'Show my selected workspace location to Coworkers',
  ehsResponder: 'Show me as an EHS Responder to Coworkers',
  firstAidAssistant: 'Show me as a First Aid Assistant to Coworkers',
  savePreferences: 'Save workspace preferences',
  preferredDaysTitle: 'Set preferred in-office days',
  preferredDays: 'Setting preferred days will be made visible to your colleagues.',
  saved: 'Preferences have been updated.',
  failed: 'Something went wrong during saving preferences',
} as const

/**
 * `tooLong` spells out the limit that `MAX_MESSAGE_LENGTH` enforces, so both must change together.
 * `defaultMessage` goes through the same validation as typed text: a link or tag in it, or in its
 * translation, would block the unedited form. `oops` and `error` are put before the validation
 * messages with a space, as in "Error: Please enter a message...".
 */
export const shareTexts = {
  emails: 'Invite your coworkers!',
  emailsPlaceholder: 'Enter multiple email addresses',
  message: 'Tell them why you love Auralo:',
  defaultMessage:
    "Auralo is awesome! I think you'd love the mobile app, it's like a personal remote control for the office. You should check it out.",
  emailsHelp:
    "Those email addresses don't quite look right. Please enter a list of email addresses separated by commas.",
  tooLong: 'Your message cannot be longer than 1,000 characters.',
  empty: 'Please enter a message to send to your colleagues.',
  markup: 'Your message cannot contain html tags and links.',
  failed: 'An error occured processing your invite. Please try again.',
  invite: 'Invite',
  sending: 'Sending...',
  oops: 'Oops!',
  error: 'Error:',
  thanks: 'Thanks!',
  sent: 'Your invitation has been sent.',
  again: 'Send more invites',
} as const

/**
 * Some entries contain `<br/>`, which shows up as literal characters wherever the text is inserted
 * as plain text instead of HTML.
 */
export const supportTexts = {
  title: 'Contact Support',
  faqs: 'Check out our FAQs for<br/>common issues.',
  helpCenter: 'Visit the Help Center',
  byMail: "Or, email us a description of what's happening and we'll get back to you super fast.",
  sendMail: 'Send Email',
  byForm: 'Or, describe what is happening<br/> and we will get back to you super fast.',
  placeholder: 'Please enter the details of your request.',
  oops: 'Oops!',
  failed: 'An error occurred processing your request. Please try again.',
  send: 'Send',
  thanks: 'Thanks!',
  sent: 'Your issue will be sent to the<br/>Auralo Support Team along with<br/>information about your location.<br/>We will get back to you shortly.',
  ok: 'Ok',
} as const

/**
 * Nested by table rather than merged, because keys such as `failed`, `thanks` and `oops` occur in
 * more than one table and would overwrite each other.
 */
export const texts = { aboutTexts, preferencesTexts, shareTexts, supportTexts }
/**
 * Refers to the entries instead of repeating their text, so a changed wording carries over to this
 * list.
 */
export const sameInOtherLanguages = [supportTexts.ok, shareTexts.error]
