/**
 * Maps amenity kind codes to the details shown for each amenity. The codes tie this table to the
 * floor plan: the kinds that planFloor gives its service boxes, such as elevator or storage, have
 * their entries here, so a key renamed on one side must be renamed on the other. Looking up a code
 * that has no entry yields undefined.
 */
interface Kind {
  name: string
  /**
   * A closed set, so a misspelt category in an entry fails type checking; a new category must be
   * added here first.
   */
  category: 'Food and Drink' | 'Services' | 'Safety' | 'Restrooms'
  /** HTML. */
  description?: string
  /**
   * Free text for display, with a line break between the days and the times, as in the coffee
   * entry.
   */
  hours?: string
  /**
   * Optional as a whole, but a link needs both its address and its title.
   */
  link?: { url: string; title: string }
  /** The path of a page about the amenity, which the app previews. */
  page?: string
}

/** Display details by amenity kind code. */
export const amenityKinds: Record<string, Kind> = {
  'coffee-station': {
    name: 'Coffee',
    category: 'Food and Drink',
    description:
      '<p>Beans from <a href="https://example.org/elm">Elm</a>, roasted around the corner. Bring your own cup.</p>',
    hours: 'Monday to Friday\n8:00 to 18:00',
    link: { url: 'https://example.org/menu', title: 'Menu' },
    page: '/coffee-of-the-week',
  },
  'water-bottle-station': {
    name: 'Water',
    category: 'Food and Drink',
    description: '<p>Cold, still or sparkling.</p>',
  },
  printer: {
    name: 'Printer',
    category: 'Services',
    description: '<p>Prints and scans in colour. Hold your badge to it.</p>',
    link: { url: 'https://example.org/printing', title: 'How to print' },
  },
  lockers: { name: 'Lockers', category: 'Services' },
  storage: { name: 'Storage', category: 'Services' },
  elevator: { name: 'Lift', category: 'Services' },
  stairs: { name: 'Stairs', category: 'Services' },
  aquarium: { name: 'Aquarium', category: 'Services', description: '<p>Twelve tetras and a shy catfish.</p>' },
  '': { name: 'Lost and found', category: 'Services', description: '<p>What is not fetched goes to charity.</p>' },
  'first-aid': { name: 'First aid', category: 'Safety', description: '<p>Plasters, bandages, a blanket.</p>' },
  defibrillator: {
    name: 'Defibrillator',
    category: 'Safety',
    description: '<p>Open it and do what it says. Call <strong>112</strong> first.</p>',
  },
  'emergency-exit': { name: 'Emergency exit', category: 'Safety' },
  'mens-restroom': { name: "Men's restroom", category: 'Restrooms' },
  'womens-restroom': { name: "Women's restroom", category: 'Restrooms' },
  accessible: { name: 'Accessible restroom', category: 'Restrooms' },
}
