export { ReportingErrorBoundary as ErrorBoundary } from '@/core/errors/error-boundary';
export { RootLayout as default } from '@/shell/root-layout';
