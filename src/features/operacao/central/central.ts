import { diaCivilISO, paraData, somarDias } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { carregarEquipes } from '@/features/agenda/equipes/equipes';
import type { ContextoDaOperacao } from '@/features/visitas/detalheDoEvento';
import { type DisponibilidadeAgora, disponibilidade } from '@/features/visitas/jornada/disponibilidade';
import { abertosAnteriores, diaDaVisita, hmDe } from '@/features/visitas/jornada/regras';
import { lerLinhaDaConfig } from '@/negocio/agenda/configuracao';
import { deFolga, lerFolgas, lerTecnicos, tentarLer } from '@/negocio/agenda/ocupacao';
import { carregarOperacao, participa, type VisitaDaOperacao } from '@/negocio/operacao/dia';
import type { PendenciaDaOs } from '@/negocio/operacao/leituraDoDia';
import { desfeita, fechada } from '@/negocio/visitas/visita';
import { semOsRepetido } from '@/registros/numeros';
import { SQL_PENDENCIA_ABERTA } from '@/registros/status/pendencias';
import { primeiroNome } from '@/ui/textos/nomes';
import { interacoesDe, type QuemFecha } from './fechamento';

export type QuemOlha = ContextoDaOperacao & QuemFecha;

/** A team, or a technician who belongs to none. */
export type LinhaDeEquipe = {
  chave: string;
  nome: string;
  cor: string;
  membros: { id: number; nome: string }[];
  /** Whose day route it opens. */
  respId: number;
};

const CORES_SEM_EQUIPE = ['#c2410c', '#2563eb', '#0369a1', '#be185d'] as const;
const ORDEM_DOS_TONS: DisponibilidadeAgora['tom'][] = ['cam', 'loc', 'atr', 'ocu', 'liv', 'ind'];
const texto = (valor: unknown) => (valor ? String(valor) : null);

async function lerPessoas(bd: Banco, dia: string, visiveis: ReadonlySet<number>) {
  const visivel = ({ id }: { id: number }) => visiveis.has(id);
  const tecnicos = (await lerTecnicos(bd)).filter(visivel);
  const config = await lerLinhaDaConfig(bd).catch(() => null); // everybody then shows without working hours
  const equipes = (await carregarEquipes(bd)).flatMap(({ id, nome, cor, responsavel_id, ...equipe }) => {
    const membros = equipe.membros.filter(visivel);
    return membros[0] ? { chave: `e${id}`, nome, cor, membros, respId: responsavel_id ?? membros[0].id } : [];
  });
  const semEquipe = tecnicos
    .filter(({ id }) => !equipes.some(({ membros }) => membros.some((membro) => membro.id === id)))
    .map(({ id, nome }, i) => ({
      chave: `t${id}`,
      nome: primeiroNome(nome),
      membros: [{ id, nome }],
      respId: id,
      cor: CORES_SEM_EQUIPE[i % CORES_SEM_EQUIPE.length] ?? CORES_SEM_EQUIPE[0],
    }));
  const pendencias = await tentarLer<PendenciaDaOs>(
    bd,
    `SELECT * FROM os_pendencias WHERE ${SQL_PENDENCIA_ABERTA} ORDER BY id`,
  );
  return {
    linhas: [...equipes, ...semEquipe] as LinhaDeEquipe[],
    jornadas: new Map(
      tecnicos.map(({ id, jornada_inicio, jornada_fim, dias_semana }) => [
        id,
        {
          inicio: jornada_inicio || texto(config?.jornada_inicio),
          fim: jornada_fim || texto(config?.jornada_fim),
          dias: dias_semana || texto(config?.dias_semana),
          almocoInicio: texto(config?.almoco_inicio),
          almocoFim: texto(config?.almoco_fim),
        },
      ]),
    ),
    folgas: (await lerFolgas(bd, dia))(dia),
    /** The newest open one of each order. */
    pend: new Map(pendencias.map((pendencia) => [pendencia.os_id, pendencia])),
    nomes: new Map(tecnicos.map(({ id, nome }) => [id, nome])),
  };
}

/** What clients asked for and nobody has decided yet. Every order has a snapshot: an index knows those worth reading. */
async function lerSolicitacoes(bd: Banco) {
  const copias = await bd.getAllAsync<{ os_local_id: number; titulo: string | null; conteudo: string }>(
    `SELECT os_local_id, titulo, conteudo FROM atendimento_cache JOIN os ON os.id = os_local_id
     WHERE coalesce(os._deleted, 0) = 0 AND os_local_id IN (SELECT os_local_id FROM atendimento_cache
       WHERE instr(conteudo, '"recebida"') + instr(conteudo, '"em_analise"') > 0)`,
  );
  return copias.flatMap(({ conteudo, ...os }) =>
    interacoesDe(conteudo)
      .filter(({ origem, status }) => origem === 'cliente' && (status === 'recebida' || status === 'em_analise'))
      .map(({ tipo }) => ({ ...os, tipo: String(tipo) })),
  );
}

/** The first thing that blocks a visit, other than that nobody is assigned to it. */
export const impedimentoDe = ({ prontidao }: VisitaDaOperacao) =>
  prontidao.estado === 'bloqueada' ? prontidao.bloqueios.find(({ codigo }) => codigo !== 'equipe') : undefined;

/** Today's operation as this user may see it. */
export async function carregarCentral(bd: Banco, quem: QuemOlha, agora = new Date()) {
  const dia = diaCivilISO(agora);
  const [operacao, solicitacoes_cliente] = await Promise.all([
    carregarOperacao(bd, dia, quem.escopoAgenda, quem.usuarioId, quem.podeOs, quem.escopoOs),
    quem.podeOs && quem.gerenciaOs ? lerSolicitacoes(bd) : [],
  ]);
  const pessoas = await lerPessoas(bd, dia, new Set(operacao.equipe.map(({ id }) => id)));
  const doDia = operacao.hoje.filter((visita) => !desfeita(visita));
  const deOutroDia = abertosAnteriores(operacao.visitasPermitidas, dia);
  const emBreve = (visita: VisitaDaOperacao) => diaDaVisita(visita) >= dia && diaDaVisita(visita) <= limite;
  const limite = somarDias(dia, 2);

  function estadoDe(pessoa: { id: number; nome: string }) {
    const dela = (visita: VisitaDaOperacao) => participa(visita, pessoa.id);
    const estado = disponibilidade({
      abertosAnteriores: deOutroDia.filter(dela),
      visitas: doDia.filter(dela),
      atrasadas: operacao.atrasadas.filter(dela),
      folga: deFolga(pessoas.folgas, pessoa.id),
      jornada: pessoas.jornadas.get(pessoa.id) ?? null,
      agoraHm: hmDe(agora),
      hojeIso: dia,
      diaSemana: agora.getDay(),
      hora: (momento) => hmDe(paraData(momento)),
    });
    return { ...estado, de: primeiroNome(pessoa.nome) };
  }
  const linhas = pessoas.linhas.map((linha) => {
    const estados = linha.membros.map(estadoDe);
    const estado = estados.reduce((a, b) => (ORDEM_DOS_TONS.indexOf(b.tom) < ORDEM_DOS_TONS.indexOf(a.tom) ? b : a));
    const divergentes = estados
      .filter(({ rotulo }) => rotulo !== estado.rotulo)
      .map(({ de, rotulo }) => `${de}: ${rotulo.toLowerCase()}`);
    return { ...linha, estado, divergentes };
  });

  return {
    ...operacao,
    agora,
    dia,
    doDia,
    deOutroDia,
    linhas,
    pend: pessoas.pend,
    nomes: pessoas.nomes,
    titulos: new Map<unknown, string | null>(operacao.osPermitidas.map(({ id, titulo }) => [id, titulo])),
    impedimentos: operacao.visitasPermitidas.filter(
      (visita) => emBreve(visita) && !fechada(visita) && !visita.check_in_em && impedimentoDe(visita),
    ),
    solicitacoes_cliente,
  };
}

export type Central = Awaited<ReturnType<typeof carregarCentral>>;

export const nomeAtendimento = ({ titulos }: Pick<Central, 'titulos'>, visita: VisitaDaOperacao) =>
  titulos.get(visita.os_local_id) || semOsRepetido(visita.titulo ?? '') || visita.cliente_nome || 'Atendimento';
