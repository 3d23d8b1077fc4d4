export const SPARK_PATH =
  'M18.6 .4C19.15 3.2 20.3 4.35 23.1 4.9C20.3 5.45 19.15 6.6 18.6 9.4C18.05 6.6 16.9 5.45 14.1 4.9C16.9 4.35 18.05 3.2 18.6 .4Z'

/** The mark on a light tile, in shapes bold enough for a browser's tab. */
const BRAND_ICON_SVG = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">
<linearGradient id="tile" x2="0" y2="1"><stop stop-color="#fff"/><stop offset="1" stop-color="#dfe5f2"/></linearGradient>
<linearGradient id="ink" x2=".3" y2="1"><stop stop-color="#2f6ceb"/><stop offset="1" stop-color="#543be5"/></linearGradient>
<rect width="32" height="32" rx="8" fill="url(#tile)"/>
<g transform="translate(4.5 5.5)" stroke-linecap="round" stroke-linejoin="round">
<rect x=".3" y="5" width="19.7" height="15" rx="3.4" fill="url(#ink)"/>
<path d="M5.3 12.3h9.9M7.6 16.1h5.3" stroke="#fff" stroke-width="2.1"/>
<path d="${SPARK_PATH}" stroke="#f5f7fb" stroke-width="4.9"/>
<path d="${SPARK_PATH}" fill="#2f6ceb" stroke="#2f6ceb" stroke-width="1.3"/>
</g></svg>`

/** The LAN pages may load no image but one written into them. */
export const BRAND_ICON_URL = `data:image/svg+xml,${encodeURIComponent(BRAND_ICON_SVG)}`
