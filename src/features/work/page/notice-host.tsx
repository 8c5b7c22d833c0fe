import { useIsFocused } from 'expo-router';
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { space, ToastBox, type ToastTone, takeToasts, toast } from '@/ui';

type Notice = { message: string; tone: ToastTone };

/** What went wrong takes longer to read. */
const shownFor = ({ tone }: Notice): number => (tone === 'error' ? 5000 : 3200);

/** Shows in a sheet what is told above all screens otherwise: there the sheet would cover it. */
export function NoticeHost({ children }: { children: ReactNode }) {
  const notice = useNotice();
  return (
    <View style={styles.host}>
      {children}
      {notice && <ToastBox {...notice} top={space.m} />}
    </View>
  );
}

function useNotice(): Notice | null {
  const [notice, setNotice] = useState<Notice | null>(null);
  const isFocused = useIsFocused();
  useEffect(() => {
    if (!isFocused) return;
    let current: Notice | null = null;
    let timer: ReturnType<typeof setTimeout>;
    const show = (next: Notice | null) => {
      clearTimeout(timer);
      current = next;
      setNotice(next);
      if (next) timer = setTimeout(() => show(null), shownFor(next));
    };
    const giveBack = takeToasts((message, tone) => show({ message, tone }));
    return () => {
      giveBack();
      // What was told as the sheet closed, as that a task is deleted, is still to be read.
      if (current) toast(current.message, current.tone);
      show(null);
    };
  }, [isFocused]);
  return notice;
}

const styles = StyleSheet.create({ host: { flex: 1 } });
