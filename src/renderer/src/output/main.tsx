import { mount } from '../mount.tsx'
import { OutputApp } from './output-app.tsx'
import { stageLabels } from './stage-labels.ts'

const query = new URLSearchParams(location.search)

// A keyed source must never cover the stream, not even with the black of a page that is still loading.
// This script holds back the page's first frame; the view would come too late for it.
const startsTransparent = query.has('transparent')
document.documentElement.toggleAttribute('data-transparent', startsTransparent)

mount(
  <OutputApp
    startsTransparent={startsTransparent}
    outputId={query.get('output') ?? ''}
    subscribe={window.outputApi.onSlideUpdate}
    labels={stageLabels((name) => query.get(name))}
  />,
)
