import { Stack, useLocalSearchParams } from 'expo-router';
import { type ComponentType, useRef } from 'react';
import { Platform, ScrollView, StyleSheet } from 'react-native';
import type { DetailType } from '@/features/work/detail-types';
import { t } from '@/i18n/locale';
import { KeyboardAvoidingView } from '@/platform/keyboard';
import { Empty, HIT, space, useBottomGap } from '@/ui';
import { ApprovalPanel } from './approval-panel';
import { DetailScrollContext } from './detail-scroll.data';
import { MeetingPanel } from './meeting-panel';
import { NoticeHost } from './notice-host';
import { TaskRequestPanel } from './request-panel';
import { SchedulePanel } from './schedule-panel';
import { hasFooter, SheetFooter } from './sheet-footer';
import { type SheetParams, sheetParams } from './sheet-params';
import { TaskPanel } from './task-panel';

type PanelProps = { id: string; focus?: SheetParams['focus'] };

/** The titles are keys for `t`. */
const PANELS: Record<DetailType, { title: string; Panel: ComponentType<PanelProps> }> = {
  task: { title: '任务详情', Panel: TaskPanel },
  task_request: { title: '任务请求', Panel: TaskRequestPanel },
  meeting: { title: '会议详情', Panel: MeetingPanel },
  schedule: { title: '日程详情', Panel: SchedulePanel },
  approval: { title: '审批详情', Panel: ApprovalPanel },
};

/** Android lays a sheet out as if it were pulled up: at its bottom only what the system puts there is in view. */
const isSheet = Platform.OS === 'android';

/** Any work object, over whatever one was doing. */
export function ObjectDetail() {
  const shown = sheetParams(useLocalSearchParams());
  const footer = shown && hasFooter(shown) ? <SheetFooter {...shown} /> : null;
  return (
    <>
      <Stack.Screen
        options={{
          title: shown ? t(PANELS[shown.type].title) : '',
          unstable_sheetFooter: isSheet && footer ? () => footer : undefined,
        }}
      />
      {shown ? <ObjectSheet shown={shown} /> : <Empty title={t('加载失败，请稍后重试')} />}
      {!isSheet && footer}
    </>
  );
}

function ObjectSheet({ shown }: { shown: SheetParams }) {
  const { type, id, focus } = shown;
  const scroller = useRef<ScrollView>(null);
  const scrollTo = (y: number) => scroller.current?.scrollTo({ y: Math.max(0, y + PADDING - MARGIN) });
  const gap = useBottomGap();
  const below = !hasFooter(shown) ? gap : isSheet ? FOOTER + gap : 0;
  const { Panel } = PANELS[type];
  return (
    <NoticeHost>
      <KeyboardAvoidingView behavior="padding" style={styles.fill}>
        <ScrollView
          ref={scroller}
          // Lets the finger pull up the sheet first.
          nestedScrollEnabled
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[styles.content, { paddingBottom: PADDING + below }]}
        >
          <DetailScrollContext value={scrollTo}>
            <Panel key={`${type}:${id}`} id={id} focus={focus} />
          </DetailScrollContext>
        </ScrollView>
      </KeyboardAvoidingView>
    </NoticeHost>
  );
}

/** The height of the footer without the gap below it. */
const FOOTER = HIT + space.l;
const PADDING = space.gutter;
/** What stays in view above a part that was scrolled to. */
const MARGIN = space.m;

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { flexGrow: 1, padding: PADDING },
});
