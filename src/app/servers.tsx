import { ServerPickerScreen } from '@/core/entrance/server-picker-screen';

export default function Route() {
  return <ServerPickerScreen mode="switch" />;
}
