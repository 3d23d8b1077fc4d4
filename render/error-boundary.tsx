import { Component, type ReactNode } from 'react'

interface ErrorBoundaryProps {
  /** After an error, the children are tried again whenever this changes. */
  resetKey?: unknown
  /** Stands in for the children meanwhile. By default nothing does: the hall must never read an error. */
  fallback?: ReactNode | ((retry: () => void) => ReactNode)
  children: ReactNode
}

interface ErrorBoundaryState {
  failed: boolean
}

/** Without one, React empties the whole page for good when any view throws. React logs what is caught here. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, ErrorBoundaryState> {
  override state = { failed: false }

  static getDerivedStateFromError(): ErrorBoundaryState {
    return { failed: true }
  }

  private readonly retry = () => this.setState({ failed: false })

  override componentDidUpdate(lastProps: ErrorBoundaryProps, lastState: ErrorBoundaryState): void {
    if (lastState.failed && this.state.failed && lastProps.resetKey !== this.props.resetKey) this.retry()
  }

  override render(): ReactNode {
    const { children, fallback } = this.props
    if (!this.state.failed) return children
    return typeof fallback === 'function' ? fallback(this.retry) : fallback
  }
}
