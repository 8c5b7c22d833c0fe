import { StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { Button, IconBadge, NoticeCard, radius, space, Text } from '@/ui';
import { acceptUpdate, dismissUpdate, type UpdateOffer, useUpdateOffer } from './update-check';

/** Offers a newer version above whatever is on screen; mounted once, at the root. */
export function UpdatePrompt() {
  const offer = useUpdateOffer();
  return offer && <OfferCard key={offer.version} offer={offer} />;
}

function OfferCard({ offer: { version, policy } }: { offer: UpdateOffer }) {
  const notice = policy.message?.trim();
  return (
    <NoticeCard testID="update-prompt" style={styles.card}>
      <View style={styles.head}>
        <IconBadge name="arrow-up-circle-outline" size={32} iconSize={18} />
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
    </NoticeCard>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: space.l,
    padding: space.l,
  },
  head: { flexDirection: 'row', gap: space.l },
  texts: { flex: 1 },
  actions: { flexDirection: 'row', justifyContent: 'flex-end', gap: space.m },
  button: { borderRadius: radius.pill },
});
