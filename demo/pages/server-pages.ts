import type { FastifyInstance } from 'fastify'
import { qrCode } from './qr-code'
import { showPage } from './simple-page'

/** Titles and texts of the placeholder pages for the web tools that the app's menus link to. */
const TOOLS = {
  '/password/change': ['Change your password', 'The passwords of the demo building stay as they are.'],
  '/console': ['Building console', 'Here the people who run the building set it up.'],
  '/console/room/config': ['Rooms', 'Here the people who run the building set up its rooms.'],
  '/basicconsole': ['Building console, basic', 'A smaller console for everyday work.'],
  '/corvelle': ['Corvelle', 'Figures about how the building is used.'],
}

/** Builds a one-page PDF with a single line of text. */
function pdf(text: string): string {
  const shown = `BT /F 24 Tf 72 760 Td (${text.replace(/[^\w -]/g, '')}) Tj ET`
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F 5 0 R>>>>>>',
    `<</Length ${shown.length}>>stream\n${shown}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
  ]
  let file = '%PDF-1.4\n'
  const places = objects.map((object, i) => {
    const place = file.length
    file += `${i + 1} 0 obj${object}endobj\n`
    return `${String(place).padStart(10, '0')} 00000 n \n`
  })
  return `${file}xref\n0 6\n0000000000 65535 f \n${places.join('')}trailer<</Size 6/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF`
}

/** Routes for the pages and documents that the server provides outside the app. */
export function serverPages(app: FastifyInstance) {
  for (const [address, [title, text]] of Object.entries(TOOLS) as [string, [string, string]][])
    app.get(address, (_request, reply) => showPage(reply, title, `<p>${text}</p><a href="/">Back to the app</a>`))

  // The kiosk shows this QR code so that visitors can get the phone app.
  app.get('/get_auralo_qr_code', { config: { open: true } }, ({ headers }, reply) =>
    reply.type('image/svg+xml').send(qrCode(`http://${headers.host}/`)),
  )

  // Placeholder PDFs, such as the terms of use.
  app.get<{ Params: { name: string } }>('/:name.pdf', { config: { open: true } }, ({ params }, reply) =>
    reply.type('application/pdf').send(pdf(params.name)),
  )
}
