import { ErrorBoundary, type ErrorBoundaryProps } from 'expo-router';
import { useEffect } from 'react';
import { reportError } from './reporter';

/** The router's own view of a failed screen, which also lets the makers know. */
export function ReportingErrorBoundary(props: ErrorBoundaryProps) {
  const { error } = props;
  useEffect(() => {
    void reportError(error, { source: 'render' });
  }, [error]);
  return <ErrorBoundary {...props} />;
}
