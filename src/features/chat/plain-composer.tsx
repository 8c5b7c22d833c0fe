import { Ionicons } from '@expo/vector-icons';
import { useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import type { MessageQuote, SendMessageInput } from '@/contracts/conversations';
import { errorMessage } from '@/features/conversations/conversations.data';
import { t } from '@/i18n/locale';
import { color, font, IconButton, radius, space, toast } from '@/ui';
import { QuotePreview } from './quote-preview';

type PlainComposerProps = {
  seed?: string;
  placeholder: string;
  disabled?: boolean;
  generating?: boolean;
  quote?: MessageQuote | null;
  onSend: (input: SendMessageInput) => Promise<void>;
  onStop?: () => void;
};

/** Writes plain texts, until the composer takes its place. */
export function PlainComposer(props: PlainComposerProps) {
  const { seed = '', placeholder, disabled = false, generating = false, quote, onSend, onStop } = props;
  const [text, setText] = useState(seed);
  const submit = async () => {
    setText('');
    try {
      await onSend({ text, ...(quote && { quote }) });
    } catch (error) {
      setText((now) => now || text);
      toast(errorMessage(error, t('发送失败，请重试')), 'error');
    }
  };
  return (
    <View style={styles.frame}>
      {quote && <QuotePreview quote={quote} onLocate={() => {}} />}
      <View style={styles.row}>
        <TextInput
          multiline
          editable={!disabled}
          value={text}
          onChangeText={setText}
          placeholder={placeholder}
          placeholderTextColor={color.textTertiary}
          aria-label={placeholder}
          style={styles.input}
        />
        {generating ? (
          <IconButton
            label={t('停止生成')}
            icon={<Ionicons name="stop-circle-outline" size={26} color={color.textPrimary} />}
            onPress={onStop}
          />
        ) : (
          <IconButton
            label={t('发送')}
            disabled={disabled || !text.trim()}
            icon={<Ionicons name="arrow-up-circle" size={28} color={text.trim() ? color.brand : color.borderStrong} />}
            onPress={() => void submit()}
          />
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { borderRadius: radius.composer, borderWidth: 1, borderColor: color.border, backgroundColor: color.surface },
  row: { flexDirection: 'row', alignItems: 'flex-end' },
  input: {
    flex: 1,
    minHeight: 44,
    maxHeight: 120,
    paddingHorizontal: space.xl,
    paddingVertical: space.l,
    fontFamily: font.family,
    fontSize: 15,
    color: color.textPrimary,
  },
});
