import { LaterScreen } from '@/shell/later-screen';

export default function Route() {
  return <LaterScreen name="NewProjectScreen" />;
}
