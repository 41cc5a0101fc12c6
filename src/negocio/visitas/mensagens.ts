import { comoHora } from '@/core/horas';
import { lerRegistro } from '@/core/json';
import { primeiroNome } from '@/ui/textos/nomes';
import type { NomeIcone } from '@/ui/widgets/Ico';

// The prepared messages to a visit's client.

export type Mensagem = { chave: string; rotulo: string; ico: NomeIcone; texto: string };

export const MENSAGENS: readonly Mensagem[] = [
  {
    chave: 'confirmar',
    rotulo: 'Confirmar visita',
    ico: 'calendar-check-outline',
    texto:
      'Oi, {cliente}! Aqui é {tecnico}, da {empresa}. Confirmando nossa visita em {dia} às {hora}. Pode confirmar, por favor?',
  },
  {
    chave: 'a_caminho',
    rotulo: 'Estou a caminho',
    ico: 'car-outline',
    texto: 'Oi, {cliente}! Já estou a caminho do seu endereço e devo chegar por volta de {eta}.',
  },
  {
    chave: 'chegando',
    rotulo: 'Chegando agora',
    ico: 'map-marker-radius-outline',
    texto: 'Oi, {cliente}! Chego em uns 10 minutos. Pode liberar o acesso, por favor?',
  },
  {
    chave: 'atraso',
    rotulo: 'Tive um imprevisto',
    ico: 'clock-alert-outline',
    texto:
      'Oi, {cliente}! O serviço anterior se estendeu e vou me atrasar um pouco. Devo chegar por volta de {eta}. Tudo bem para você?',
  },
  {
    chave: 'sem_contato',
    rotulo: 'Não achei ninguém',
    ico: 'account-question-outline',
    texto:
      'Oi, {cliente}! Estou no endereço {endereco} e não consegui contato. Consigo aguardar 15 minutos — me chama por aqui.',
  },
  {
    chave: 'remarcar',
    rotulo: 'Preciso remarcar',
    ico: 'calendar-refresh-outline',
    texto: 'Oi, {cliente}! Preciso remarcar nossa visita de {dia}. Qual dia e horário ficam melhores para você?',
  },
  {
    chave: 'concluido',
    rotulo: 'Serviço concluído',
    ico: 'check-decagram-outline',
    texto:
      'Oi, {cliente}! Serviço finalizado. Qualquer dúvida é só chamar por aqui. Obrigado pela confiança! — {empresa}',
  },
];

/** The templates, each with the company's own text where `agenda_config.mensagens` has one. */
export function textosDaEmpresa(json?: string | null): Mensagem[] {
  const proprios = lerRegistro(json);
  return MENSAGENS.map((modelo) => ({ ...modelo, texto: String(proprios[modelo.chave] ?? '').trim() || modelo.texto }));
}

export type DadosDaMensagem = Partial<
  Record<'cliente' | 'tecnico' | 'empresa' | 'data' | 'hora' | 'endereco', string | null> & {
    minutosViagem: number | null;
  }
>;

/** Who is on the way arrives after the minutes that it takes; otherwise the agreed time stands. */
export function preencher(texto: string, { minutosViagem, ...dados }: DadosDaMensagem): string {
  const [ano, mes, dia] = (dados.data ?? '').slice(0, 10).split('-');
  const hora = dados.hora || 'o horário combinado';
  const chegada = new Date(Date.now() + Number(minutosViagem) * 60_000);
  const valores = new Map([
    ['{cliente}', primeiroNome(dados.cliente) || 'tudo bem'],
    ['{tecnico}', dados.tecnico || 'o técnico'],
    ['{empresa}', dados.empresa ?? ''],
    ['{dia}', ano && mes && dia ? `${dia}/${mes}` : 'no dia combinado'],
    ['{hora}', hora],
    ['{eta}', minutosViagem ? comoHora(chegada.getHours() * 60 + chegada.getMinutes()) : hora],
    ['{endereco}', dados.endereco || 'combinado'],
  ]);
  return texto
    .replace(/\{\w+\}/g, (campo) => valores.get(campo) ?? campo)
    .replace(/\s{2,}/g, ' ')
    .trim();
}
