/** Pulling a list down to refresh it. */
export { RefreshControl as Puxar } from 'react-native';
