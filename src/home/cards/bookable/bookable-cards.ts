// Both cards load as one chunk.
export { default as BookableDesksCard } from './bookable-desks-card.vue'
export { default as BookableRoomsCard } from './bookable-rooms-card.vue'
