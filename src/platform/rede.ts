import NetInfo from '@react-native-community/netinfo';

const estado = () => NetInfo.fetch().catch(() => undefined);

/** The phone is on no network at all: no request can leave it. Not knowing counts as being on one. */
export const semRede = async () => (await estado())?.isConnected === false;

/** The phone is on no network, or on one that is known not to reach the internet. */
export async function semInternet() {
  const agora = await estado();
  return agora?.isConnected === false || agora?.isInternetReachable === false;
}
