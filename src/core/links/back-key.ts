import { useFocusEffect } from 'expo-router';
import { BackHandler } from 'react-native';

/** While something is open on the screen in front, the back key closes that instead of leaving the screen. */
export function useBackKey(isOpen: boolean, close: () => void): void {
  useFocusEffect(() => {
    if (!isOpen) return;
    const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
      close();
      return true;
    });
    return () => subscription.remove();
  });
}
