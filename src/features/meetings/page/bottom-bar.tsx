import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { usePillFloor } from '@/core/busy/pill-room';
import { ActionBar, Button, type ButtonProps, space } from '@/ui';

export type BottomAction = Pick<ButtonProps, 'label' | 'variant' | 'disabled' | 'loading'> & {
  icon?: ReactNode;
  onPress: () => void;
};

/** What can be done on a page, as a list in which a condition may stand in place of an action. */
export function BottomBar({ actions }: { actions: readonly (BottomAction | false | null | undefined)[] }) {
  const { bottom } = useSafeAreaInsets();
  const onLayout = usePillFloor();
  const offered = actions.filter((action) => action !== false && action != null);
  if (!offered.length) return <View onLayout={onLayout} style={{ height: bottom }} />;
  return (
    <View onLayout={onLayout}>
      <ActionBar>
        {offered.map(({ icon, ...action }) => (
          // Where three or more share the width, their words need all of it.
          <Button key={action.label} icon={offered.length < 3 && icon} {...action} style={styles.button} />
        ))}
      </ActionBar>
    </View>
  );
}

const styles = StyleSheet.create({ button: { minHeight: 48, paddingHorizontal: space.s } });
