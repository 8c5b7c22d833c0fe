import { LaterScreen } from '@/shell/later-screen';

export default function Route() {
  return <LaterScreen title="会议详情" />;
}
