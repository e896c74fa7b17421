export const texts = {
  title: 'You are about to cancel this room booking.',
  question: 'Would you like to cancel your booking for {roomName}?',
  remove: 'Yes, cancel this room booking.',
  keep: "No, I'll keep my existing booking.",
} as const
