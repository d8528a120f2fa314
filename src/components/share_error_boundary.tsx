import { Component, type ReactNode } from "react";

interface ShareErrorBoundaryProps {
  onError: (error: unknown) => void;
  children: ReactNode;
}

/** Lets a share end that can't be drawn, instead of the whole app. */
export class ShareErrorBoundary extends Component<ShareErrorBoundaryProps, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override componentDidCatch(error: unknown): void {
    this.props.onError(error);
  }

  override render(): ReactNode {
    return this.state.hasFailed ? null : this.props.children;
  }
}
