const LONG_NAME = 32

/** Lets a long name without spaces break after commas, slashes and bars, by inserting soft hyphens. */
export const makeBreakable = (name: string): string =>
  name.length < LONG_NAME || /\s/.test(name.slice(1, -1)) ? name : name.replace(/[,/|]/g, '$&\u00ad')
