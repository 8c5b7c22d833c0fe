import { LaterScreen } from '@/shell/later-screen';

export default function Route() {
  return <LaterScreen title="安全中心" />;
}
