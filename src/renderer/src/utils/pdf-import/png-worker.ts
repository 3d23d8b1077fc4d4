// Answers each picture with its PNG, or with null when it cannot be encoded.
self.addEventListener('message', ({ data: picture }: MessageEvent<ImageBitmap>) => {
  const canvas = new OffscreenCanvas(picture.width, picture.height)
  canvas.getContext('bitmaprenderer')?.transferFromImageBitmap(picture)
  void canvas
    .convertToBlob({ type: 'image/png' })
    .catch(() => null)
    .then((png) => self.postMessage(png))
})
