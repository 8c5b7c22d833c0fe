import Ionicons from '@expo/vector-icons/Ionicons';
import { useEffect, useEffectEvent, useRef } from 'react';
import { Modal, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { t } from '@/i18n/locale';
import { openSystemSettings } from '@/platform/browser';
import { QrCamera, useCameraPermission } from '@/platform/qr-camera';
import { Button, callColor, color, IconButton, NoticeHost, radius, space, Text } from '@/ui';

const REARM_MS = 1500;

type QrScannerProps = {
  visible: boolean;
  onClose: () => void;
  /** Tells whether the text was accepted; after a refusal the scanner goes on. */
  onScanned: (text: string) => boolean;
};

export function QrScanner({ visible, onClose, onScanned }: QrScannerProps) {
  return (
    <Modal
      visible={visible}
      animationType="slide"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onClose}
    >
      {visible ? <Scanner onClose={onClose} onScanned={onScanned} /> : null}
    </Modal>
  );
}

function Scanner({ onClose, onScanned }: Omit<QrScannerProps, 'visible'>) {
  const insets = useSafeAreaInsets();
  const { granted, canAskAgain, ask } = useCameraPermission();
  const read = useLockedReader(onScanned);

  const askAtOnce = useEffectEvent(ask);
  const mayAsk = granted === false && canAskAgain;
  const asked = useRef(false);
  useEffect(() => {
    if (!mayAsk || asked.current) return;
    asked.current = true;
    askAtOnce();
  }, [mayAsk]);

  return (
    <View style={styles.page}>
      {granted ? (
        <>
          <QrCamera onRead={read} />
          <View style={[styles.aim, { top: insets.top + 96 }]} pointerEvents="none">
            <View style={styles.frame} />
            <Text tone="inverse" style={styles.hint}>
              {t('扫描网页登录页上的二维码')}
            </Text>
          </View>
        </>
      ) : (
        <WithoutCamera canAskAgain={canAskAgain} onAsk={ask} />
      )}
      <View style={[styles.close, { top: insets.top + space.m }]}>
        <IconButton
          label={t('关闭')}
          icon={<Ionicons name="close" size={26} color={color.textInverse} />}
          onPress={onClose}
        />
      </View>
      <NoticeHost />
    </View>
  );
}

function WithoutCamera({ canAskAgain, onAsk }: { canAskAgain: boolean; onAsk: () => void }) {
  return (
    <View style={styles.explanation}>
      <Text variant="dialogTitle" tone="inverse" role="heading" style={styles.centred}>
        {t('需要使用相机扫描二维码')}
      </Text>
      <Text tone="inverse" style={styles.centred}>
        {canAskAgain ? t('扫描网页登录页上的二维码') : t('请在系统设置中允许 Velmora 使用相机')}
      </Text>
      {canAskAgain ? (
        <Button variant="secondary" label={t('允许')} onPress={onAsk} />
      ) : (
        <Button variant="secondary" label={t('去设置')} onPress={() => void openSystemSettings()} />
      )}
    </View>
  );
}

/** The camera reports a code many times a second; one refusal is enough for a while. */
function useLockedReader(onScanned: (text: string) => boolean) {
  const locked = useRef(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  return (text: string) => {
    if (locked.current) return;
    locked.current = true;
    if (onScanned(text)) return;
    timer.current = setTimeout(() => {
      locked.current = false;
    }, REARM_MS);
  };
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: callColor.backgroundBottom },
  aim: { position: 'absolute', left: 0, right: 0, alignItems: 'center', gap: space.xl },
  frame: { width: 240, height: 240, borderRadius: radius.card, borderWidth: 2, borderColor: color.textInverse },
  hint: { textShadowColor: color.scrim, textShadowRadius: 6 },
  explanation: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.l, padding: space.xxl },
  centred: { textAlign: 'center' },
  close: { position: 'absolute', right: space.m },
});
