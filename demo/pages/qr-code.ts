/** A version 3 QR code: 29 × 29 modules, 55 data bytes (up to 53 of text) and 15 error correction bytes. */
const SIZE = 29
const DATA = 55
const ERROR_CORRECTION = 15
/** Format bits for error correction level L and the checkerboard mask (pattern 0). */
const FORMAT = 0b111011111000100

/** Powers of two in GF(256), the field used for Reed-Solomon error correction. */
const powers: number[] = []
// Stops at 255 entries because the next power would be 1 again.
for (let i = 0, power = 1; i < 255; i++) {
  powers.push(power)
  // Doubling 128 or more leaves the byte range, and the XOR brings it back: 128 becomes 256 ^ 285
  // = 29.
  power = power < 128 ? power * 2 : (power * 2) ^ 285
}
/**
 * Multiplies by adding exponents: 2 × 128 is 2^(1 + 7), so `powers[8]` = 29. Zero is no power of
 * two and needs its own case.
 */
const multiply = (a: number, b: number) => (a && b ? powers[(powers.indexOf(a) + powers.indexOf(b)) % 255]! : 0)

function errorCorrectionBytes(data: number[]): number[] {
  // Grows by one factor (x + 2^i) per round: [1], [1, 1], [1, 3, 2] and so on, up to 16
  // coefficients. The first stays 1.
  let divisor = [1]
  for (let i = 0; i < ERROR_CORRECTION; i++)
    divisor = [...divisor, 0].map((value, j) => value ^ multiply(divisor[j - 1] ?? 0, powers[i]!))
  const rest = [...data, ...Array<number>(ERROR_CORRECTION).fill(0)]
  for (let i = 0; i < data.length; i++) {
    // Must be read before the loop below, whose first step turns this very byte into 0.
    const factor = rest[i]!
    divisor.forEach((value, j) => (rest[i + j]! ^= multiply(value, factor)))
  }
  return rest.slice(data.length)
}

/** Encodes the text as bits: mode, length, data, padding and error correction. */
function toBits(text: string): number[] {
  const letters = [...Buffer.from(text)]
  if (letters.length > DATA - 2) throw new Error('Text is too long for the QR code')
  const bits = (value: number, count: number) => Array.from({ length: count }, (_, i) => (value >> (count - 1 - i)) & 1)
  // Mode, length and the four closing zeros take 16 bits together, so n bytes of text always fill
  // exactly n + 2 bytes.
  const start = [...bits(4, 4), ...bits(letters.length, 8), ...letters.flatMap(letter => bits(letter, 8)), 0, 0, 0, 0]
  const data = Array.from({ length: start.length / 8 }, (_, i) => parseInt(start.slice(8 * i, 8 * i + 8).join(''), 2))
  for (let i = 0; data.length < DATA; i++) data.push(i % 2 ? 17 : 236)
  return [...data, ...errorCorrectionBytes(data)].flatMap(byte => bits(byte, 8))
}

/** Renders the text as an SVG QR code. */
export function qrCode(text: string): string {
  // `undefined` marks modules that are still free. All fixed patterns must be drawn before the
  // data, which fills only what is left.
  const squares = Array.from({ length: SIZE }, () => Array<number | undefined>(SIZE).fill(undefined))
  const set = (x: number, y: number, dark: boolean | number) => {
    // The corner patterns reach one module past the edge, so outside positions are ignored.
    if (x >= 0 && y >= 0 && x < SIZE && y < SIZE) squares[y]![x] = Number(dark)
  }
  const rings = (x: number, y: number, size: number, light: number[]) => {
    for (let dx = -size; dx <= size; dx++)
      for (let dy = -size; dy <= size; dy++) set(x + dx, y + dy, !light.includes(Math.max(Math.abs(dx), Math.abs(dy))))
  }
  for (let i = 8; i < SIZE - 8; i++) {
    set(i, 6, i % 2 === 0)
    set(6, i, i % 2 === 0)
  }
  for (const [x, y] of [
    [3, 3],
    [SIZE - 4, 3],
    [3, SIZE - 4],
  ] as const)
    rings(x, y, 4, [2, 4])
  rings(22, 22, 2, [1])
  for (let i = 0; i < 15; i++) {
    const bit = (FORMAT >> i) & 1
    // Both copies of the format bits skip row or column 6, which holds the timing pattern: here
    // bit 6 goes to row 7.
    const along = i < 6 ? i : i < 8 ? i + 1 : SIZE - 15 + i
    const across = i < 8 ? SIZE - 1 - i : i === 8 ? 7 : 14 - i
    set(8, along, bit)
    set(across, 8, bit)
  }
  set(8, SIZE - 8, 1)

  const bits = toBits(text)
  let next = 0
  // Walks column pairs from the right, alternately up and down. After 8 and 7 it jumps to 5,
  // passing over timing column 6.
  for (let right = SIZE - 1, up = true; right > 0; right -= right === 8 ? 3 : 2, up = !up)
    for (let i = 0; i < SIZE; i++)
      for (const x of [right, right - 1]) {
        const y = up ? SIZE - 1 - i : i
        // The 70 bytes give 560 bits for 567 free modules, so the last seven count as 0. The mask
        // flips modules where x + y is even.
        if (squares[y]![x] === undefined) set(x, y, (bits[next++] ?? 0) ^ Number((x + y) % 2 === 0))
      }
  const dark = squares.flatMap((row, y) => row.map((square, x) => (square ? `M${x} ${y}h1v1h-1z` : ''))).join('')
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-3 -3 ${SIZE + 6} ${SIZE + 6}" shape-rendering="crispEdges"><path fill="#fff" d="M-3-3h${SIZE + 6}v${SIZE + 6}H-3z"/><path fill="#211943" d="${dark}"/></svg>`
}
