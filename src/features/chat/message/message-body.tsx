import { StyleSheet, View } from 'react-native';
import { rowKeyOf } from '@/features/conversations/sending/sending';
import { space } from '@/ui';
import { ReadReceiptMark } from '../reads/receipts';
import { isAmongPeople, isNamedAbove, isWhole } from './body-rules';
import { UnknownContent } from './message-cards';
import { asideOf, type MessageProps, partsOf } from './message-parts';
import { ASIDE_VIEWS, PART_VIEWS } from './part-views';
import { SpaceQuestion } from './space-chat';
import { BesideSpeaker, Sender } from './speaker';
import { SpokenName } from './spoken-name';

/**
 * The list draws rows into each other's views. The key of a message's own row has whatever its parts hold, such as what
 * is unfolded, stay with it.
 */
export function MessageBody(props: MessageProps) {
  const aside = asideOf(props.message, props);
  if (!aside) return <Said {...props} />;
  const Aside = ASIDE_VIEWS[aside];
  return <Aside key={rowKeyOf(props.message)} {...props} />;
}

/** Something that a person or an assistant said, on the speaker's side. */
function Said(props: MessageProps) {
  const { message, conversationType, mine } = props;
  if (mine) return <Parts {...props} />;
  if (!isAmongPeople(conversationType)) {
    return (
      <View style={styles.column}>
        {isNamedAbove(message, props) && <Sender {...props} withAvatar />}
        <Parts {...props} />
      </View>
    );
  }
  return (
    <BesideSpeaker {...props}>
      <Parts {...props} />
      <SpaceQuestion message={message} />
    </BesideSpeaker>
  );
}

function Parts(props: MessageProps) {
  const { message, conversationType, mine, cursors } = props;
  const parts = partsOf(message, props);
  return (
    <View key={rowKeyOf(message)} style={styles.column}>
      {!parts.includes('words') && <SpokenName {...props} />}
      {parts.map((name) => {
        const Part = PART_VIEWS[name];
        return <Part key={name} {...props} />;
      })}
      {!parts.length && isWhole(message) && <UnknownContent mine={mine} />}
      {cursors && parts.length > 0 && (
        <ReadReceiptMark seq={message.seq} cursors={cursors} conversationType={conversationType} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: space.s },
});
