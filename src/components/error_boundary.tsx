import { Component, type ReactNode } from "react";

interface ErrorBoundaryProps {
  onError: (error: unknown) => void;
  /** Takes the place of what has failed. */
  fallback?: ReactNode;
  children: ReactNode;
}

/** Lets something end that can't be drawn, instead of the whole app. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override componentDidCatch(error: unknown): void {
    this.props.onError(error);
  }

  override render(): ReactNode {
    return this.state.hasFailed ? this.props.fallback : this.props.children;
  }
}
