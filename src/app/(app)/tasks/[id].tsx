import { LaterScreen } from '@/shell/later-screen';

export default function Route() {
  return <LaterScreen title="任务详情" />;
}
