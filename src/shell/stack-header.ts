import type { NativeStackNavigationOptions } from 'expo-router';
import { color, type } from '@/ui';

/** The header that all screens share but those that draw their own. */
export const stackHeader: NativeStackNavigationOptions = {
  headerShown: true,
  headerShadowVisible: false,
  headerStyle: { backgroundColor: color.bg },
  headerTitleStyle: {
    fontSize: type.navTitle.fontSize,
    fontWeight: type.navTitle.fontWeight,
    color: color.textPrimary,
  },
  headerTintColor: color.textPrimary,
  headerBackButtonDisplayMode: 'minimal',
  contentStyle: { backgroundColor: color.bg },
};
