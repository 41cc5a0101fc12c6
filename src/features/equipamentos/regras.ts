import { diaCivilISO } from '@/core/datas';
import { STATUS_EQUIPAMENTO } from '@/registros/status/clientes';
import { doStatus } from '@/registros/status/tabela';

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

export const statusDe = (status: string | null) => doStatus(STATUS_EQUIPAMENTO, status) ?? STATUS_EQUIPAMENTO.removido;

/** Whether a civil day is over here; a time after it does not count. */
export const passou = (dia: string, hoje = diaCivilISO()) => dia.slice(0, 10) < hoje;
