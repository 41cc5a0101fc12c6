import { NotificationFeedbackType, notificationAsync } from 'expo-haptics';
import { useSharedValue, withSequence, withTiming } from 'react-native-reanimated';

const passo = (x: number) => withTiming(x, { duration: 55 });

/** Shakes what stands at `x`, with the phone's own sign of an error. */
export function useTremor() {
  const x = useSharedValue(0);
  const triggerShake = () => {
    // Not every phone can vibrate.
    notificationAsync(NotificationFeedbackType.Error).catch(() => undefined);
    x.value = withSequence(passo(10), passo(-10), passo(8), passo(-8), passo(0));
  };
  return { x, triggerShake };
}
