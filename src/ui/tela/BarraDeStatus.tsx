import { useIsFocused } from '@react-navigation/native';
import { StatusBar, type StatusBarStyle } from 'expo-status-bar';

/**
 * The colour of the phone's status bar while its screen has focus: the drawer keeps its pages mounted, and the next one
 * may have another. Apart, so that a change of focus draws nothing else.
 */
export const BarraDeStatus = ({ style }: { style: StatusBarStyle }) => useIsFocused() && <StatusBar style={style} />;
