// Both cards load as one chunk.
export { default as desks } from './bookable-desks-card.vue'
export { default as rooms } from './bookable-rooms-card.vue'
