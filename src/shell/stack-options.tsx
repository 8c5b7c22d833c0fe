import { type NativeStackNavigationOptions, router } from 'expo-router';
import { Platform } from 'react-native';
import { BackButton } from '@/core/links/screen-header';
import { color, type } from '@/ui';

/** In the browser the navigator's own texts would otherwise have a font of their own. */
export const navigatorFont = Platform.OS === 'web' && { fontFamily: 'System' };

/** The phone has a back button of its own. The browser's would be read out in English, with a route's name. */
const browserBack: NativeStackNavigationOptions['headerLeft'] = ({ canGoBack }) =>
  canGoBack && <BackButton onPress={router.back} />;

/** The header that all screens share but those that draw their own. */
export const stackHeader: NativeStackNavigationOptions = {
  headerShown: true,
  headerShadowVisible: false,
  headerStyle: { backgroundColor: color.bg },
  headerTitleStyle: {
    ...navigatorFont,
    fontSize: type.navTitle.fontSize,
    fontWeight: type.navTitle.fontWeight,
    color: color.textPrimary,
  },
  headerTintColor: color.textPrimary,
  headerBackButtonDisplayMode: 'minimal',
  headerLeft: Platform.OS === 'web' ? browserBack : undefined,
  contentStyle: { backgroundColor: color.bg },
};

type Presentation = NativeStackNavigationOptions['presentation'];

/**
 * How a page comes up from below. In the browser such a page would lack its header and could be dragged away,
 * so that only sheets without a header come up there, and all others as any page does.
 */
export const rising = (how: Presentation): Presentation => (Platform.OS === 'web' ? 'card' : how);
