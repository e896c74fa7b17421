/**
 * Supplies the wording for the scanner page, the missing camera access notice and the unreadable
 * code alert. Some entries contain HTML for bold text and line breaks.
 */
export const texts = {
  qrScannerContent: 'Scan a <b>QR code</b> to quickly update your <br> position to that location.',
  qrNoCameraAccess: 'No Camera Access',
  qrNoCameraAccessContent:
    'To scan <b>QR codes</b>, allow Auralo access to <br> your camera. Go to Settings > Privacy > <br> Camera to enable camera for Auralo.',
  qrGoToSettingsPage: 'Go to Settings',
  qrInvalid: 'Unable to read QR code',
  qrInvalidContent: 'Make sure the QR code applies to your organization and try again.',
  close: 'Close',
} as const
