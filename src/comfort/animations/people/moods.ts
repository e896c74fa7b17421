const atRest = {
  frowns: false,
  sleeve: 'M52 31C78 36 86 52 90 80C93 98 86 106 72 106H18V80H56L62 68',
  hand: 'M18 80C2 76-14 80-14 92C-14 100-8 106 18 106Z',
}

/** For each mood, the facial expression and the pose of the arm that does not hold the phone. */
export const moods = {
  content: atRest,
  cross: { ...atRest, frowns: true },
  /** The hand clutches the other arm. */
  cold: {
    frowns: true,
    sleeve: 'M52 31C78 36 86 52 90 80C93 98 82 108 66 102L-34 74L-26 50L54 74L60 66',
    hand: 'M-34 74C-50 72-64 66-62 56C-60 46-40 46-26 50Z',
  },
  /** Thumb up. */
  pleased: {
    frowns: false,
    sleeve: 'M52 31C80 36 92 56 97 82C99 98 94 106 80 106H52L50 70H84L86 92',
    hand: 'M56 40C52 28 52 12 60 11S71 26 73 38H76Q86 38 86 48V62Q86 72 76 72H58Q48 72 48 62V50Q48 42 56 40ZM49 52H62M49 62H62',
  },
}

export type Mood = keyof typeof moods
