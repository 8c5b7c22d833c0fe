import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  Button,
  type ButtonProps,
  color,
  Decision,
  held,
  Pressable,
  radius,
  shadow,
  space,
  spokenLongPress,
  Text,
  type TextTone,
} from '@/ui';
import { Fact } from '@/ui/form';

export type CardFrameProps = {
  /** What kind of thing the card is about. */
  typeLabel: string;
  status: string;
  title: string;
  /** For what is over. */
  muted?: boolean;
  statusTone?: TextTone;
  children?: ReactNode;
  /** The buttons at the foot. */
  actions?: ReactNode;
  onLongPress?: () => void;
};

/** Draws every card of a chat. */
export function CardFrame(props: CardFrameProps) {
  const { typeLabel, status, title, muted = false, children, actions, onLongPress } = props;
  const statusTone = props.statusTone ?? (muted ? 'tertiary' : 'accent');
  return (
    <Pressable
      // The card as one button would hide those inside it from a screen reader.
      accessible={false}
      focusable={false}
      disabled={!onLongPress}
      {...held(onLongPress)}
      style={[styles.card, muted && styles.muted]}
    >
      <View style={styles.header}>
        <View style={styles.headline}>
          <View style={styles.type}>
            <Text variant="label" tone="accent" numberOfLines={1} style={styles.typeLabel}>
              {typeLabel}
            </Text>
          </View>
          <Text variant="label" tone={statusTone} numberOfLines={2} style={styles.status}>
            {status}
          </Text>
        </View>
        <Text variant="bodyStrong" role="heading" {...spokenLongPress(onLongPress)}>
          {title}
        </Text>
      </View>
      {children ? <View style={styles.body}>{children}</View> : null}
      {actions ? <Decision style={styles.actions}>{actions}</Decision> : null}
    </Pressable>
  );
}

export type CardFieldItem = { key: string; label: string; value: string };

export const CardFacts = ({ fields }: { fields: readonly CardFieldItem[] }) =>
  fields.map(({ key, label, value }) => <Fact key={key} beside label={label} value={<CardValue>{value}</CardValue>} />);

const takesTouch = () => true;

/** Words that can be copied out of a card: a finger held on them selects them, and doesn't also quote the card. */
export const CardValue = (props: { children: string; numberOfLines?: number }) => (
  <View onStartShouldSetResponder={takesTouch}>
    <Text variant="value" selectable {...props} />
  </View>
);

/** What to know before one decides. */
export const CardNote = ({ tone = 'tertiary', children }: { tone?: TextTone; children: ReactNode }) => (
  <Text variant="label" tone={tone}>
    {children}
  </Text>
);

/** Stands among the buttons where there is nothing to press. */
export const NoteChip = ({ children }: { children: ReactNode }) => (
  <View accessible accessibilityRole="text" style={styles.chip}>
    <CardNote>{children}</CardNote>
  </View>
);

export type CardThreadProps = { title: string; items: readonly { key: string; meta: string; text: string }[] };

/** What was said or done about the card's object. */
export const CardThread = ({ title, items }: CardThreadProps) => (
  <View style={styles.thread}>
    <Text variant="label" tone="secondary" style={styles.threadTitle}>
      {title}
    </Text>
    {items.map(({ key, meta, text }) => (
      <View key={key}>
        <CardNote>{meta}</CardNote>
        <Text variant="value">{text}</Text>
      </View>
    ))}
  </View>
);

/** Compact buttons and chips, on as many lines as they need. */
export const ActionRow = ({ children }: { children: ReactNode }) => <View style={styles.actionRow}>{children}</View>;

type ActionButtonsProps = {
  actions: readonly (Pick<ButtonProps, 'label' | 'variant' | 'disabled' | 'onPress'> & { key: string })[];
  /** The key of what is being done. Nothing else can be done meanwhile. */
  running: string | undefined;
  compact?: boolean;
};

/** What can be done with an object, one thing at a time. */
export const ActionButtons = ({ actions, running, compact = true }: ActionButtonsProps) =>
  actions.map(({ key, disabled, ...action }) => (
    <Button
      key={key}
      compact={compact}
      loading={running === key}
      disabled={disabled || running !== undefined}
      {...action}
    />
  ));

const styles = StyleSheet.create({
  card: {
    width: '100%',
    overflow: 'hidden',
    borderRadius: radius.card,
    borderWidth: 1,
    borderColor: color.accentBorder,
    backgroundColor: color.surface,
    ...shadow.card,
  },
  muted: { borderColor: color.borderLight },
  header: {
    gap: space.m,
    padding: space.l,
    backgroundColor: color.accentSurfaceMuted,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: color.divider,
  },
  headline: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: space.m },
  // What the card is about stays whole; the state beside it can take a second line.
  type: {
    maxWidth: '60%',
    paddingHorizontal: space.m,
    paddingVertical: space.xxs,
    borderRadius: radius.tag,
    backgroundColor: color.brandSoft,
  },
  typeLabel: { fontWeight: '500' },
  status: { flexShrink: 1, fontWeight: '600', textAlign: 'right' },
  body: { gap: space.m, padding: space.l },
  actions: {
    padding: space.l,
    backgroundColor: color.cardZoneBg,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: color.divider,
  },
  chip: {
    paddingHorizontal: space.l,
    paddingVertical: space.xs,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: color.border,
    borderRadius: radius.pill,
    backgroundColor: color.bgMuted,
  },
  thread: {
    gap: space.m,
    paddingTop: space.m,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: color.divider,
  },
  threadTitle: { fontWeight: '600' },
  actionRow: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.m },
});
