import { diaCivilISO } from '@/core/datas';

export const TIPOS: Readonly<Record<string, { rotulo: string; simbolo: string } | undefined>> = {
  camera: { rotulo: 'Câmera', simbolo: '📷' },
  dvr: { rotulo: 'DVR', simbolo: '🖥' },
  nvr: { rotulo: 'NVR', simbolo: '🖥' },
  alarme: { rotulo: 'Alarme', simbolo: '🔔' },
  controle_acesso: { rotulo: 'Controle de Acesso', simbolo: '🔐' },
  interfone: { rotulo: 'Interfone/IP', simbolo: '📞' },
  rede: { rotulo: 'Rede/Switch', simbolo: '🌐' },
  nobreak: { rotulo: 'Nobreak/UPS', simbolo: '⚡' },
  sensor: { rotulo: 'Sensor', simbolo: '🚨' },
  automacao: { rotulo: 'Automação', simbolo: '🤖' },
  outros: { rotulo: 'Outros', simbolo: '📦' },
};

export const simboloDe = (tipo: string | null) => TIPOS[tipo ?? '']?.simbolo ?? '📦';

const REMOVIDO = { rotulo: 'Removido', cor: '#dc2626' };

export const STATUS: Readonly<Record<string, typeof REMOVIDO | undefined>> = {
  ativo: { rotulo: 'Ativo', cor: '#16a34a' },
  inativo: { rotulo: 'Inativo', cor: '#b45309' },
  removido: REMOVIDO,
};

export const statusDe = (status: string | null) => STATUS[status ?? ''] ?? REMOVIDO;

/** Whether a civil day is over here; a time after it does not count. */
export const passou = (dia: string, hoje = diaCivilISO()) => dia.slice(0, 10) < hoje;
