import { ServerPickerScreen } from '@/core/site/server-picker-screen';

export default function Route() {
  return <ServerPickerScreen mode="gate" />;
}
