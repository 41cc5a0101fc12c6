import { useIsFocused } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { AccessibilityInfo, AppState, Platform } from 'react-native';

/** Whether something may move by itself: it is in sight, and the user neither listens to the screen nor shuns motion. */
export function usePodeGirar() {
  const [semMovimento, setSemMovimento] = useState(false);
  const [comLeitor, setComLeitor] = useState(false);
  const [naFrente, setNaFrente] = useState(true);
  useEffect(() => {
    void AccessibilityInfo.isReduceMotionEnabled().then(setSemMovimento);
    // A browser cannot tell, and always answers yes.
    if (Platform.OS !== 'web') void AccessibilityInfo.isScreenReaderEnabled().then(setComLeitor);
    const ouvintes = [
      AccessibilityInfo.addEventListener('reduceMotionChanged', setSemMovimento),
      AccessibilityInfo.addEventListener('screenReaderChanged', setComLeitor),
      AppState.addEventListener('change', (estado) => setNaFrente(estado === 'active')),
    ];
    return () => {
      for (const ouvinte of ouvintes) ouvinte?.remove();
    };
  }, []);
  return useIsFocused() && naFrente && !semMovimento && !comLeitor;
}
