import Ionicons from '@expo/vector-icons/Ionicons';
import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';

/**
 * Has screen readers pass over icons, which are letters of a font to them and would each be a stop with nothing to say.
 * What an icon means is said by words beside it or by the label of its button.
 */
export function silenceIcons() {
  for (const { defaultProps } of [Ionicons, MaterialCommunityIcons]) defaultProps['aria-hidden'] = true;
}
