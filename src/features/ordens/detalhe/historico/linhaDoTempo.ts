import { diaCivilISO, paraMs } from '@/core/datas';
import { horaMin } from '@/core/horas';
import type { Apontamento, Comentario, Integrante, Ordem } from '@/negocio/ordens/registros';
import { CORES, ehDeslocamento, MOTIVOS_DE_PENDENCIA, quantia, rotuloDe } from '@/negocio/ordens/regras';
import { fechaAtendimento } from '@/registros/status/ordens';
import { duracaoEspacada, fmtMin } from '@/ui/textos/duracoes';
import { comMaiuscula, flexao, fmt, juntar } from '@/ui/textos/formatos';
import { primeiroNome } from '@/ui/textos/nomes';

type Trecho = Partial<Apontamento> & Pick<Apontamento, 'tipo' | 'inicio'>;
type Foto = { criado_em: string | null; categoria: string | null };

export type Historia = {
  os: Partial<Ordem>;
  /** Newest first. */
  trechos: readonly Trecho[];
  equipe: readonly Pick<Integrante, 'usuario_nome'>[];
  comentarios: readonly Pick<Comentario, 'texto' | 'criado_em' | 'autor_nome'>[];
  fotos: readonly Foto[];
  equipamentos: readonly unknown[];
};

export type Acontecimento = { ms: number; dia: string; hora: string; texto: string; cor: string };

function em(momento: string | null | undefined, texto: string, cor: string): Acontecimento[] {
  const ms = paraMs(momento);
  return ms === null ? [] : [{ ms, dia: diaCivilISO(new Date(ms)), hora: fmt.hora(ms), texto, cor }];
}

const km = (metros: number) => `${quantia((metros / 1000).toFixed(1))} km`;
const minutos = ({ horas_calc }: Trecho) => Math.round((horas_calc ?? 0) * 60);

function agendamento({ data_prevista, hora_prevista }: Partial<Ordem>): Acontecimento[] {
  if (!data_prevista) return [];
  const dia = data_prevista.slice(0, 10);
  const hora = hora_prevista?.slice(0, 5) ?? '';
  const ms = new Date(paraMs(dia) ?? 0).setHours(0, horaMin(hora));
  return [{ ms, dia, hora, texto: hora ? 'Agendada para este horário' : 'Agendada para este dia', cor: 'marca' }];
}

function autorDe({ tecnico_nome }: Trecho, { os, equipe }: Historia) {
  const anonimo = /^(t[eé]cnico)?$/i.test(tecnico_nome?.trim() ?? '');
  const nome = primeiroNome(anonimo ? (os.tecnico_nome ?? equipe[0]?.usuario_nome) : tecnico_nome);
  return nome ? comMaiuscula(nome.toLowerCase()) : 'A equipe';
}

function daViagem(viagem: Trecho, quem: string): Acontecimento[] {
  const metros = viagem.distancia_m ?? 0;
  const custo = juntar(
    [minutos(viagem) > 0 && fmtMin(minutos(viagem)), metros > 0 && (metros < 1000 ? `${metros} m` : km(metros))],
    ' e ',
  );
  const expirou = viagem.fim_motivo === 'expirado_automaticamente';
  const chegou =
    viagem.chegada_origem === 'geofence_confirmada'
      ? 'confirmou a chegada pelo aviso de proximidade'
      : 'chegou ao local';
  const fim = juntar([expirou ? 'Deslocamento expirou automaticamente' : `${quem} ${chegou}`, custo], ', ');
  return [
    ...em(viagem.inicio, `${quem} saiu para o local`, CORES.laranja),
    ...em(viagem.fim, fim, expirou ? CORES.ambar : CORES.ciano),
  ];
}

function doTrabalho(trecho: Trecho, quem: string, { os, trechos }: Historia): Acontecimento[] {
  const ms = (momento?: string | null) => paraMs(momento) ?? 0;
  const outros = trechos.filter((outro) => outro !== trecho && !ehDeslocamento(outro));
  const retomou = outros.some(({ fim }) => fim && ms(fim) <= ms(trecho.inicio));
  const ultimo = !outros.some(({ inicio }) => ms(inicio) > ms(trecho.inicio));
  const desfecho = fechaAtendimento(os.status) ? 'finalizou o serviço' : os.status === 'pausada' && 'pausou o serviço';
  return [
    ...em(trecho.inicio, `${quem} ${retomou ? 'retomou' : 'iniciou'} o atendimento`, CORES.laranja),
    ...em(trecho.fim, `${quem} ${(ultimo && desfecho) || 'encerrou um trecho de serviço'}`, CORES.ciano),
  ];
}

/** The photos of one minute make one event. */
function dasFotos(fotos: readonly Foto[]): Acontecimento[] {
  const minutoDe = ({ criado_em }: Foto) => criado_em?.slice(0, 16);
  return [...new Set(fotos.map(minutoDe))].flatMap((minuto) => {
    const grupo = fotos.filter((foto) => minutoDe(foto) === minuto);
    const categoria = grupo.find((foto) => foto.categoria)?.categoria;
    const qual = categoria === 'antes' || categoria === 'depois' ? ` (${categoria})` : '';
    return em(
      minuto,
      `${grupo.length} ${flexao(grupo.length, 'foto adicionada', 'fotos adicionadas')}${qual}`,
      CORES.ciano,
    );
  });
}

/** What happened to the order, earliest first. */
export function linhaDoTempo(historia: Historia): Acontecimento[] {
  const { os, trechos, comentarios, fotos } = historia;
  const pecas = historia.equipamentos.length;
  const pagamento = juntar(['Pagamento registrado', os.forma_pagamento?.replace('_', ' ')], ', ');
  const eventos = [
    em(os.criado_em, 'OS criada', CORES.cinza),
    agendamento(os),
    ...trechos.map((trecho) =>
      (ehDeslocamento(trecho) ? daViagem : doTrabalho)(trecho, autorDe(trecho, historia), historia),
    ),
    (os.valor_recebido ?? 0) > 0 ? em(os.atualizado_em, pagamento, CORES.verde) : [],
    os.pendencia_motivo
      ? em(os.atualizado_em, `Ficou pendência: ${rotuloDe(MOTIVOS_DE_PENDENCIA, os.pendencia_motivo)}`, CORES.ambar)
      : [],
    dasFotos(fotos),
    ...comentarios.map(({ criado_em, autor_nome, texto }) =>
      em(criado_em, `${autor_nome ? `${autor_nome} anotou` : 'Nota'}: ${texto?.slice(0, 60) ?? ''}`, CORES.ardosia),
    ),
    em(os.assinado_em, juntar(['Cliente assinou', os.assinado_por], ': '), CORES.verde),
    pecas > 0
      ? em(
          os.data_conclusao || os.atualizado_em,
          `${pecas} ${flexao(pecas, 'equipamento registrado', 'equipamentos registrados')}`,
          CORES.ardosia,
        )
      : [],
    em(os.data_conclusao, 'OS concluída', CORES.verde),
  ].flat();
  return eventos
    .filter(({ ms, texto }, i) => eventos.findIndex((outro) => outro.ms === ms && outro.texto === texto) === i)
    .sort((a, b) => a.ms - b.ms);
}

/** "Ana trabalhou 2 h 5 min e dirigiu 35 min (12,3 km) nesta OS."; nothing before any time was recorded. */
export function resumoDoTrabalho({ os, trechos, equipe }: Historia): string {
  const somar = (lista: readonly Trecho[], de: (trecho: Trecho) => number | null | undefined) =>
    lista.reduce((soma, trecho) => soma + (de(trecho) ?? 0), 0);
  const viagens = trechos.filter(ehDeslocamento);
  const dirigiu = somar(viagens, minutos);
  const metros = somar(viagens, ({ distancia_m }) => distancia_m);
  const trabalhou = Math.round(60 * somar(trechos, (trecho) => (ehDeslocamento(trecho) ? 0 : trecho.horas_calc)));
  const feito = juntar(
    [
      trabalhou > 0 && `trabalhou ${duracaoEspacada(trabalhou)}`,
      dirigiu > 0 && `dirigiu ${duracaoEspacada(dirigiu)}${metros > 0 ? ` (${km(metros)})` : ''}`,
    ],
    ' e ',
  );
  const quem = (equipe.length <= 1 && primeiroNome(os.tecnico_nome || equipe[0]?.usuario_nome)) || 'A equipe';
  return feito && `${quem} ${feito} nesta OS.`;
}
