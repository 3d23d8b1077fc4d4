import { mount } from '../mount.tsx'
import { OutputApp } from './output-app.tsx'
import { stageLabels } from './stage-labels.ts'

const query = new URLSearchParams(location.search)

mount(
  <OutputApp
    startsTransparent
    outputId={query.get('output') ?? ''}
    subscribe={window.outputApi.onSlideUpdate}
    labels={stageLabels((name) => query.get(name))}
  />,
)
