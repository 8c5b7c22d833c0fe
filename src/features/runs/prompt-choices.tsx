import Ionicons from '@expo/vector-icons/Ionicons';
import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { keepsWriting } from '@/platform/text-field';
import { color, radius, space } from '@/ui';

type PromptChoicesProps = { children: ReactNode; onHeight: (height: number) => void };

/** Above a keyboard there may be less room than the answers take. They scroll then, and show that there are more. */
export function PromptChoices({ children, onHeight }: PromptChoicesProps) {
  const [content, setContent] = useState(0);
  const [shown, setShown] = useState(0);
  const [top, setTop] = useState(0);
  const goesOn = content - shown - top > space.s;
  return (
    <View style={styles.frame}>
      <ScrollView
        {...keepsWriting}
        bounces={false}
        onLayout={({ nativeEvent: { layout } }) => setShown(layout.height)}
        onContentSizeChange={(_, height) => {
          setContent(height);
          onHeight(height);
        }}
        onScroll={({ nativeEvent }) => setTop(nativeEvent.contentOffset.y)}
        scrollEventThrottle={64}
      >
        {children}
      </ScrollView>
      {goesOn && (
        <View aria-hidden style={styles.more}>
          <Ionicons name="chevron-down" size={16} color={color.textSecondary} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flexShrink: 1 },
  more: {
    position: 'absolute',
    right: 0,
    bottom: space.xs,
    padding: space.xs,
    borderRadius: radius.pill,
    backgroundColor: color.bgMuted,
    pointerEvents: 'none',
  },
});
