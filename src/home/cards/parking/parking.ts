/*
 * Reads parking data from card content in two shapes: a list of sites with their lots, and a
 * single object with one count of free spots. `formatCount` turns such counts into text, with NaN
 * standing for a missing one.
 */
import { looseObject, type InferOutput } from 'valibot'
import { listOf, parseReply } from '../../../base/parse-reply'
import type { HomeCard } from '../../../base/records/cards'
import { numeric, recordOf, text } from '../../../kit/cards/card-content'

const site = looseObject({
  parkingName: text,
  parkingLots: listOf(looseObject({ type: text, available: numeric, totalCount: numeric })),
})
export type ParkingSite = InferOutput<typeof site>

/**
 * Here the content is itself the list, not an object that contains it.
 */
export const readParkingSites = (card: HomeCard) => parseReply(listOf(site), card.content)

const heroContent = recordOf({ description: text, spots: recordOf({ available: numeric }), mapsURL: text })

export const readHeroParking = (card: HomeCard) => parseReply(heroContent, card.content)

/** A missing count shows as a dash, because 0 would claim that the car park is full. */
export const formatCount = (count: number) => (Number.isNaN(count) ? '–' : String(count))
