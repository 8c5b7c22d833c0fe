import Ionicons from '@expo/vector-icons/Ionicons';
import { Stack } from 'expo-router';
import { useRef, useState } from 'react';
import { PROJECT_MANAGER_NAME, type ProjectDetail } from '@/contracts/spaces';
import { copyWords } from '@/core/copy-words';
import { api } from '@/core/http/client';
import { openProjectPage } from '@/core/links/navigation';
import type { ProjectPage } from '@/core/links/screens';
import { getServer } from '@/core/site/site-store';
import { writeAndTell } from '@/core/write/write';
import { ChatHeaderTitle } from '@/features/chat/header/chat-header';
import { HEADER_AVATAR_SIZE } from '@/features/chat/header/conversation-header';
import { ManagerAvatar } from '@/features/space-kit/manager-avatar';
import { projectPath } from '@/features/space-kit/spaces.data';
import { t } from '@/i18n/locale';
import { color, IconButton, OptionSheet, type SheetOption } from '@/ui';
import { MANAGER_STATE_LINES, type ManagerState } from '../space-rules';

type SpaceHeaderProps = { detail: ProjectDetail; state: ManagerState };

/** Puts the space, how its manager does, and the menu into the header of the screen. */
export function SpaceHeader({ detail, state }: SpaceHeaderProps) {
  const [isOpen, setIsOpen] = useState(false);
  const line = t(MANAGER_STATE_LINES[state]);
  const info = {
    title: detail.name,
    subtitle: state === 'off' ? line : `${t(PROJECT_MANAGER_NAME)} · ${line}`,
    dissolved: false,
    avatar: <ManagerAvatar size={HEADER_AVATAR_SIZE} off={state === 'off' || state === 'paused'} />,
  };
  return (
    <>
      <Stack.Screen
        options={{
          headerTitle: () => <ChatHeaderTitle info={info} />,
          headerRight: () => (
            <IconButton
              label={t('更多')}
              icon={<Ionicons name="ellipsis-horizontal" size={22} color={color.textPrimary} />}
              onPress={() => setIsOpen(true)}
            />
          ),
        }}
      />
      <MoreMenu detail={detail} visible={isOpen} onClose={() => setIsOpen(false)} />
    </>
  );
}

type Choice = ProjectPage | 'link' | 'wake';

function MoreMenu({ detail, visible, onClose }: { detail: ProjectDetail; visible: boolean; onClose: () => void }) {
  const { id, manager, status } = detail;
  const canWake = manager?.enabled && manager.status === 'active' && status === 'active';
  const options: SheetOption<Choice>[] = [
    { value: 'tasks', label: t('任务') },
    { value: 'plan', label: t('计划') },
    { value: 'members', label: t('空间成员') },
    { value: 'settings', label: t('空间设置') },
    { value: 'link', label: t('复制链接') },
    ...(canWake ? [{ value: 'wake' as const, label: t('让项目经理 AI 看看现状') }] : []),
  ];
  const chosen = useRef<Choice | null>(null);
  const follow = () => {
    const choice = chosen.current;
    chosen.current = null;
    if (choice === 'link') void copyLink(id);
    else if (choice === 'wake') void wake(id);
    else if (choice) openProjectPage(id, choice);
  };
  return (
    <OptionSheet
      visible={visible}
      onClose={onClose}
      options={options}
      onSelect={(choice) => {
        chosen.current = choice;
      }}
      // Another screen must not open below the sheet.
      onClosed={follow}
    />
  );
}

const copyLink = (id: string) => copyWords(`${getServer().webUrl}${projectPath(id)}`, t('链接已复制'));

const wake = (id: string) =>
  writeAndTell(api.post(`${projectPath(id)}/manager/wake`), { done: t('已请项目经理 AI 查看现状') });
