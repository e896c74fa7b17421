/**
 * Holds the location pin's texts, with names as placeholders in braces.
 */
export const texts = {
  yourLocation: 'Your location',
  workspaceOf: "{firstName} {lastName}'s Workspace",
} as const
