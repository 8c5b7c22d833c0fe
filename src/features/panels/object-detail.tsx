import { Stack, useLocalSearchParams } from 'expo-router';
import { type ComponentType, useRef } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import type { DetailType } from '@/core/links/screens';
import { ApprovalPanel } from '@/features/approvals/approval-panel';
import { MeetingPanel } from '@/features/meetings/detail/meeting-panel';
import { SchedulePanel } from '@/features/schedule/detail/schedule-panel';
import { TaskPanel } from '@/features/tasks/detail/task-panel';
import { TaskRequestPanel } from '@/features/tasks/request/request-panel';
import { DetailScrollContext } from '@/features/work/detail/detail-scroll.data';
import { t } from '@/i18n/locale';
import { useFieldInSight } from '@/platform/field-in-sight';
import { SheetBody } from '@/platform/form-sheet';
import { Empty, space, useBottomGap } from '@/ui';
import { hasFooter, SheetFooter } from './sheet-footer';
import { type SheetParams, sheetParams } from './sheet-params';

type PanelProps = { id: string; focus?: SheetParams['focus'] };

/** The titles are keys for `t`. */
const PANELS: Record<DetailType, { title: string; Panel: ComponentType<PanelProps> }> = {
  task: { title: '任务详情', Panel: TaskPanel },
  task_request: { title: '任务请求', Panel: TaskRequestPanel },
  meeting: { title: '会议详情', Panel: MeetingPanel },
  schedule: { title: '日程详情', Panel: SchedulePanel },
  approval: { title: '审批详情', Panel: ApprovalPanel },
};

/** Any work object, over whatever one was doing. */
export function ObjectDetail() {
  const shown = sheetParams(useLocalSearchParams());
  return (
    <>
      <Stack.Screen options={{ title: shown ? t(PANELS[shown.type].title) : '' }} />
      {shown ? <ObjectSheet {...shown} /> : <Empty title={t('加载失败，请稍后重试')} />}
    </>
  );
}

function ObjectSheet(shown: SheetParams) {
  const scroller = useRef<ScrollView>(null);
  /** Where the panel led to, until somebody scrolls. */
  const led = useRef<number | null>(null);
  const showLed = () => {
    if (led.current !== null) scroller.current?.scrollTo({ y: led.current });
  };
  const scrollTo = (y: number) => {
    led.current = Math.max(0, y + PADDING - MARGIN);
    showLed();
  };
  const inSight = useFieldInSight(scroller);
  const gap = useBottomGap();
  const hasWays = hasFooter(shown);
  const { type, id, focus } = shown;
  const { Panel } = PANELS[type];
  return (
    <SheetBody>
      <ScrollView
        ref={scroller}
        {...inSight}
        // The sheet finds its size only once it rests.
        onLayout={showLed}
        onScrollBeginDrag={() => {
          led.current = null;
        }}
        // Lets the finger pull up the sheet first.
        nestedScrollEnabled
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.content, !hasWays && { paddingBottom: PADDING + gap }]}
      >
        <DetailScrollContext value={scrollTo}>
          <Panel key={`${type}:${id}`} id={id} focus={focus} />
        </DetailScrollContext>
      </ScrollView>
      {hasWays && <SheetFooter {...shown} />}
    </SheetBody>
  );
}

const PADDING = space.gutter;
/** What stays in view above a part that was scrolled to. */
const MARGIN = space.m;

const styles = StyleSheet.create({
  content: { flexGrow: 1, padding: PADDING },
});
