import Constants from 'expo-constants';
import { SERVER_URL } from '@/core/session/api';

/** Who this app is, and where its people are reached. */
export const APP_CONFIG = {
  name: 'Brovela App',
  tagline: 'Gestão de serviços profissionais',
  initials: 'BV',
  /** Of the public site, as people type it. */
  domain: new URL(SERVER_URL).host,
  supportEmail: process.env.EXPO_PUBLIC_SUPPORT_EMAIL ?? `suporte@${new URL(SERVER_URL).hostname}`,
  /** Without one, WhatsApp asks whom to write to. */
  supportWhatsApp: process.env.EXPO_PUBLIC_SUPPORT_WHATSAPP ?? '',
  appVersion: Constants.expoConfig?.version ?? '1.0',
};
