export type Tone = 'cool' | 'warm'
/** Each tone has a CSS colour variable of the same name. "neutral" is the vote of a comfortable user. */
export type VoteTone = Tone | 'neutral'
