/** The amenity kinds that have a bundled icon, grouped by the icon's folder. */
const kinds = {
  amenities: `
    assembly atm arrow-up-blue arrow-right-blue arrow-down-blue arrow-left-blue bank basketball-court bike-desks
    bike-repair booth-seating break-area cafe car-maintenance car-wash card-kiosk closed-desk coffee-station
    color-printer auralo-kiosk copier defibrillator dental-care digital-signage dry-cleaning emergency-phone
    fire-extinguisher first-aid food-truck game-room gym health-care health-care-blue lab-space it it-lockers kitchen
    lockers mail-room massage mothers-pod museum music-room office printer relaxation-room restaurant security-office
    shuttle smokers-area snacks store table-tennis soft-seating-area storage trash vending-machine vision-care
    volleyball-court water-bottle-station wellness shower bike-rack conference-room generic-point-of-interest
    ev-charging-station home-base paper-shredder ehs-assistant`,
  floorplan: `
    accessible all-gender-restroom elevator emergency-exit mens-restroom reception stairs unisex-restroom
    womens-restroom`,
  'amenities/zorvik': `
    arrow-diagonally-down arrow-diagonally-up arrow-down arrow-left-corner arrow-left-turn arrow-left
    arrow-north-rotated arrow-north arrow-right-corner arrow-right-turn arrow-right arrow-up atm--2 baby-changing-room
    break-room bus-stop cafe--2 car-carrier-trailer car-park-multi-story car-park car-sharing card-loading-station
    changing-room conference-room--2 copy-room creative-space cycle-lane defibrillator--2 disabled-wc electric-voltage
    escalator-down escalator-up exit-emergency female-changing-room female-shower female-wc fire-extinguisher--2
    fire-hose first-aid--2 fork-lift laundry-service lift-car lift-disabled lift-goods lift-motorcycle
    male-changing-room male-shower male-wc mobile-phone no-laptop no-mobile-phone no-photography no-smoking no-tablet
    park-and-ride parking-bicycle parking-bus parking-car-share parking-car parking-disabled parking-electric-car
    parking-motorcycle parking-taxi parking-women-only post-room prayer-room public-telephone qr-code restaurant--2
    shower--2 sign-language smoking-permitted snacks--2 stairs-to-the-cellar tactile-guiding-strips training-room
    umbrella-stand waiting-room waste-separation wc-sanitation archive audio auditorium bell bus car cctv checkout
    cleaner cloakroom cyclist disinfection downstairs drinks entrance exhibition exit info lift locker motorcycle
    pedestrian post rubbish slideshow suburbantrain travelator truck underground upstairs video wc wifi
    prayerroom-new`,
}

/** The icons whose file name differs from their kind. */
const names: Readonly<Record<string, string>> = {
  'break-area': 'breakarea',
  'coffee-station': 'cafe',
  'game-room': 'gameroom',
  'lab-space': 'hw-lab',
  it: 'i.t.',
  kitchen: 'kitchenette',
  'mail-room': 'mailroom',
  'mothers-pod': 'moms-rm',
  'music-room': 'musical-space',
  'relaxation-room': 'relaxation',
  'vending-machine': 'vending',
  'home-base': 'home_base',
  'paper-shredder': 'paper_shredder',
  'ehs-assistant': 'ehs_assistant',
  'all-gender-restroom': 'all-gender',
  'mens-restroom': 'mens',
  'unisex-restroom': 'unisex',
  'womens-restroom': 'womens',
}

/**
 * A complete path inside `img`, unlike the bare names in the lists above.
 * `AmenityIconService.fetch` also returns it for unknown kinds that contain a slash, a backslash
 * or a lone surrogate. The first two could lead out of the `amenities` folder, and
 * `encodeURIComponent` throws on the last.
 */
export const blank = 'amenities/blank.svg'

/**
 * Maps each kind to its file inside `img`. The empty kind counts as bundled and gets the blank
 * icon. Trimming matters: the lists start with a line break, so splitting them untrimmed would
 * yield an empty kind whose path replaces the blank one. An entry in `names` wins over the kind
 * itself, so `coffee-station` becomes `amenities/cafe.svg`. The suffix `--2` keeps a kind distinct
 * from its namesake in another folder and is dropped from the file name: `cafe--2` becomes
 * `amenities/zorvik/cafe.svg`. If a kind were listed twice, the later entry would win.
 */
export const amenityIcons: ReadonlyMap<string, string> = new Map([
  ['', blank],
  ...Object.entries(kinds).flatMap(([folder, list]) =>
    list
      .trim()
      .split(/\s+/)
      .map((kind): [string, string] => [kind, `${folder}/${names[kind] ?? kind.replace('--2', '')}.svg`]),
  ),
])
