/**
 * Holds the English badge names that `responder-badges.ts` passes to the translator.
 */
export const texts = {
  firstAidAssistantBadgeHoverText: 'First Aid Assistant',
  ehsResponderBadgeHoverText: 'EHS Responder',
} as const
