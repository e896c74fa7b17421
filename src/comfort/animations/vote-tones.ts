export type Tone = 'cool' | 'warm'
/** Each has a colour of its name. Neutral is who feels comfortable. */
export type VoteTone = Tone | 'neutral'
