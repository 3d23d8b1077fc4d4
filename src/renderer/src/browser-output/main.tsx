/*
 * Shows one output as a standalone browser page. The page's own location yields the output id, the
 * event stream that brings its states, and the addresses of its media and fonts.
 */
import { LiveInputContext } from '#render/contexts.ts'
import { mount } from '../mount.tsx'
import { OutputApp } from '../output/output-app.tsx'
import { browserStageLabels } from './labels.ts'
import { browserOutputLocation, outputEventsUrl, outputFontUrl, outputMediaUrl } from './location.ts'
import { stateStream } from './state-stream.ts'

/**
 * Falsy when the location names no output; the feed then never delivers a state and answers empty
 * addresses.
 */
const at = browserOutputLocation(location)
const feed = at
  ? {
      outputId: at.outputId,
      subscribe: stateStream(outputEventsUrl(at)),
      mediaUrl: outputMediaUrl(at),
      fontUrl: outputFontUrl(at),
    }
  : { outputId: '', subscribe: () => () => {}, mediaUrl: () => '', fontUrl: () => '' }

// A camera belongs to the presenting computer, not to the one that shows this page.
mount(
  <LiveInputContext value={false}>
    <OutputApp {...feed} foreignClock labels={browserStageLabels(document)} />
  </LiveInputContext>,
)
