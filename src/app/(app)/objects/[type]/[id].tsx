import { LaterScreen } from '@/shell/later-screen';

export default function Route() {
  return <LaterScreen title="详情" />;
}
