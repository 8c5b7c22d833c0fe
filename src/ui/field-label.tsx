import { Text } from './text';

export function FieldLabel({ label, required = false }: { label: string; required?: boolean }) {
  return (
    <Text variant="label" tone="secondary">
      {label}
      {required && (
        <Text variant="label" tone="danger">
          {' *'}
        </Text>
      )}
    </Text>
  );
}
