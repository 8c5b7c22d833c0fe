import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, View } from 'react-native';
import Animated, { FadeInUp, FadeOutUp } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { t } from '@/i18n/locale';
import { Button, color, radius, shadow, space, Text } from '@/ui';
import { acceptUpdate, dismissUpdate, type UpdateOffer, useUpdateOffer } from './update-check';

/** Offers a newer version above whatever is on screen; mounted once, at the root. */
export function UpdatePrompt() {
  const offer = useUpdateOffer();
  const { top } = useSafeAreaInsets();
  return (
    <View style={[styles.overlay, { top: top + space.m }]}>
      {offer && <OfferCard key={offer.version} offer={offer} />}
    </View>
  );
}

function OfferCard({ offer: { version, policy } }: { offer: UpdateOffer }) {
  const notice = policy.message?.trim();
  return (
    <Animated.View
      testID="update-prompt"
      aria-live="polite"
      entering={FadeInUp.duration(220)}
      exiting={FadeOutUp.duration(160)}
      style={styles.card}
    >
      <View style={styles.head}>
        <View style={styles.badge}>
          <Ionicons name="arrow-up-circle-outline" size={18} color={color.brand} />
        </View>
        <View style={styles.texts}>
          <Text variant="bodyStrong" role="heading" numberOfLines={1}>
            {t('有新版本')}
          </Text>
          <Text variant="value" tone="secondary" numberOfLines={1}>
            {t('新版本 {latest} 已发布', { latest: version })}
          </Text>
          {notice ? (
            <Text variant="value" tone="secondary" numberOfLines={3}>
              {notice}
            </Text>
          ) : null}
        </View>
      </View>
      <View style={styles.actions}>
        <Button compact variant="secondary" label={t('稍后')} style={styles.button} onPress={dismissUpdate} />
        <Button compact label={t('立即更新')} style={styles.button} onPress={acceptUpdate} />
      </View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  overlay: { position: 'absolute', left: space.gutter, right: space.gutter, zIndex: 998, pointerEvents: 'box-none' },
  card: {
    gap: space.l,
    padding: space.l,
    borderRadius: radius.card,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: color.cardBorder,
    backgroundColor: color.surface,
    ...shadow.menu,
  },
  head: { flexDirection: 'row', gap: space.l },
  badge: {
    width: 32,
    height: 32,
    borderRadius: 16,
    backgroundColor: color.brandSoft,
    alignItems: 'center',
    justifyContent: 'center',
  },
  texts: { flex: 1 },
  actions: { flexDirection: 'row', justifyContent: 'flex-end', gap: space.m },
  button: { borderRadius: radius.pill },
});
