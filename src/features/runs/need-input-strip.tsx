import { ScrollView, StyleSheet, View } from 'react-native';
import { keepsWriting } from '@/platform/text-field';
import { color, radius, shadow, space } from '@/ui';
import { NeedInputPrompt } from './need-input-prompt';
import { useConversationRuns } from './runs.data';

/** The question that a run of the conversation waits on. */
export function NeedInputStrip({ conversationId }: { conversationId: string }) {
  const { waiting, answer } = useConversationRuns(conversationId);
  if (!waiting) return null;
  return (
    <View style={styles.strip}>
      {/* Above a keyboard there may be less room than the question takes. */}
      <ScrollView {...keepsWriting} bounces={false}>
        <NeedInputPrompt key={waiting.id} request={waiting} onAnswer={(reply) => answer(waiting, reply)} />
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  strip: {
    flexShrink: 1,
    maxHeight: '70%',
    marginHorizontal: space.gutter,
    marginBottom: space.m,
    borderRadius: radius.card + 6,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: color.borderLight,
    backgroundColor: color.surface,
    ...shadow.card,
  },
});
