// The least that the runtime can start: the baseline of the start-up figure.
const path = require('node:path')
const { app, BrowserWindow } = require('electron')

app.setPath('userData', String(process.env.ORVANTA_USER_DATA_DIR))
void app
  .whenReady()
  .then(() => new BrowserWindow({ width: 1280, height: 800 }).loadFile(path.join(__dirname, 'index.html')))
