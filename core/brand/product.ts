export const PRODUCT_NAME = 'Calvesta Orvanta'

// Placeholders until the maker's own addresses are known.
export const MAKER_WEBSITE_URL = 'https://calvesta.example'
export const DEFAULT_API_URL = 'https://api.calvesta.example'
export const MAKER_SUPPORT_EMAIL = 'support@calvesta.example'
export const MAKER_COPYRIGHT = '© Calvesta'
export const MANUAL_DOWNLOAD_URL = `${MAKER_WEBSITE_URL}/download`
/** Each channel is a folder under it. Always https: where nothing is signed, its checksums are the only verification. */
export const UPDATE_BASE_URL = 'https://updates.calvesta.example/orvanta'
