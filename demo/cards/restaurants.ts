/*
 * Serves a menu card for two restaurants from constant weekly tables. On each read, readMenus
 * finds the Monday of the viewer's current week, dates the tables for that week and the next, and
 * looks up the canteen's occupancy for the current hour. The tables hold short tuples, which
 * toDish turns into the records that the app expects.
 */
import type { Dish, Restaurant } from '../../src/base/records/cards'
import { addDays, dayAt, HOUR, momentAt, weekdayOf } from '../seed/days'
import { timeZoneOf, type CardSource, type Viewer } from './card'

/**
 * The order of the elements matters, because toDish unpacks them by position. Internal prices may
 * be text or the number 0, and they reach the app exactly as written in the tables.
 */
type Line = [
  name: string,
  description: string,
  calories: number,
  external: Dish['priceExternal'],
  internal: Dish['priceInternal'],
]

/** Monday to Friday. */
const CANTEEN: Line[][] = [
  [
    ['Leek and potato soup', 'Rye bread, chives', 240, 5.5, '4.2'],
    ['Chicken with lemon and thyme', 'Roast potatoes, green beans', 620, 9.5, '7.5'],
    ['Mushroom risotto', 'Parmesan, parsley', 540, 8.9, '6.9'],
    ['Plum crumble', 'Vanilla sauce', 310, 3.8, '2.9'],
  ],
  [
    ['Carrot and ginger soup', 'Roasted seeds', 190, 5.5, '4.2'],
    ['Baked cod', 'Mashed peas, mustard sauce', 480, 10.5, '8.5'],
    ['Chickpea curry', 'Coconut, basmati rice', 560, 8.5, '6.5'],
    ['Apple strudel', '', 290, 3.8, '2.9'],
  ],
  [
    ['Tomato soup', 'Basil, croutons', 210, 5.5, '4.2'],
    ['Beef stew', 'Dumplings, red cabbage', 710, 10.9, '8.9'],
    ['Spinach lasagne', 'Side salad', 590, 8.9, '6.9'],
    ['Chocolate pudding', '', 330, 3.5, '2.7'],
  ],
  [
    ['Pumpkin soup', 'Pumpkin seed oil', 230, 5.5, '4.2'],
    ['Pork schnitzel', 'Potato salad, lemon', 780, 10.5, '8.5'],
    ['Stuffed peppers', 'Lentils, feta,\nyoghurt with mint', 470, 8.9, '6.9'],
    ['Rice pudding', 'Cherries', 320, 3.5, '2.7'],
  ],
  [
    ['Fish soup', 'Fennel, saffron', 260, 6.5, '5.2'],
    ['Pasta with prawns', 'Garlic, chilli, parsley', 640, 11.5, '9.5'],
    ['Pancakes', 'Spinach, goat cheese', 520, 8.5, '6.5'],
    ['Fruit salad', 'From what the week has left', -1, 3.2, 0],
  ],
]
/** One price of each day is written with a comma, so that the app cannot read it as a number. */
const ROOF: Line[][] = [
  [
    ['Bowl of the day', 'Ask at the counter', -1, 9.8, '8,20'],
    ['Cheese toast', 'Pickles', 430, 6.2, '5.2'],
  ],
  [
    ['Bowl with salmon', 'Edamame, sesame', 510, 11.8, '9,80'],
    ['Cheese toast', 'Pickles', 430, 6.2, '5.2'],
  ],
  [
    ['Falafel bowl', 'Hummus, herbs', 550, 9.8, '8,20'],
    ['Onion tart', 'Side salad', 480, 6.8, '5.6'],
  ],
  [
    ['Bowl with beef', 'Kimchi, egg', 600, 11.8, '9,80'],
    ['Cheese toast', 'Pickles', 430, 6.2, '5.2'],
  ],
  [
    ['Waffles', 'Smoked trout or berries', 520, 8.8, '7,40'],
    ['Onion tart', 'Side salad', 480, 6.8, '5.6'],
  ],
]

/** The canteen's occupancy for each hour, starting at 01:00. */
const BUSY = [0, 0, 0, 0, 0, 4, 18, 34, 22, 16, 52, 104, 92, 46, 28, 24, 12, 6, 0, 0, 0, 0, 0, 0]

/**
 * Adds the euro sign to each dish and changes nothing else, so special values such as -1 calories
 * or '8,20' are passed on as they are.
 */
const toDish = ([name, description, calories, priceExternal, priceInternal]: Line): Dish => ({
  name,
  description,
  calories,
  priceExternal,
  priceInternal,
  currencySymbol: '€',
})

/**
 * Combines the clock with the tables. The inner function works for both restaurants: the position
 * of a day in its table is its distance from Monday, so next week's Wednesday is Monday plus 7 + 2
 * days.
 */
function readMenus(viewer: Viewer): Restaurant[] {
  const timeZone = timeZoneOf(viewer)
  const now = viewer.world.clock.now()
  const today = dayAt(timeZone, now)
  // weekdayOf counts from Monday as 0, so a Wednesday goes back two days. On a Saturday or Sunday
  // this is still the Monday before, so today has no menu, but the coming week is already
  // included.
  const monday = addDays(today, -weekdayOf(today))
  // Full hours since the start of the local day. BUSY starts at 01:00, hence the index hour - 1
  // below: at 12:30 the hour is 12 and BUSY[11] gives 104. In the first hour of the day the index
  // is -1, and the fallback gives 0.
  const hour = Math.floor((now - momentAt(timeZone, today)) / HOUR)
  /** Builds the menus for this week and next week. */
  const menus = (week: Line[][]) =>
    [0, 7].flatMap(first =>
      week.map((lines, day) => ({ date: addDays(monday, first + day), dishes: lines.map(toDish) })),
    )
  // Only the canteen reports occupancy. The roof kitchen leaves those fields out, so code that
  // reads a restaurant must cope without them.
  return [
    {
      name: 'Canteen',
      url: 'https://example.org/canteen',
      maximumOccupancy: 120,
      currentOccupancy: BUSY[hour - 1] ?? 0,
      lastUpdated: new Date(now).toISOString(),
      hourlyTrend: BUSY,
      menus: menus(CANTEEN),
    },
    { name: 'Roof kitchen', menus: menus(ROOF) },
  ]
}

export const restaurants: CardSource = {
  id: 'card-menu',
  // The menus are rebuilt on each read, so their dates move on when the clock passes into a new
  // week.
  read: viewer => ({
    id: 'card-menu',
    name: 'Menu',
    order: 4.3,
    kind: 'MENU',
    refresh_time: 300,
    content: { restaurants: readMenus(viewer) },
  }),
}
