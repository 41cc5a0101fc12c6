import type { Armazem, Registro } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { criarAlcance } from '@service/base/direitos';
import type { Secoes } from '@service/sync/resposta';
import { documentosDas } from './biblioteca';
import { INTERACOES } from './interacoes';
import { ROTEIROS } from './roteiros';

const MAXIMO_DE_ATIVOS = 200;
const MAXIMO_DO_HISTORICO = 50;

export function ordensAoAlcance(armazem: Armazem, conta: Conta) {
  const { ve } = criarAlcance(armazem, conta);
  return armazem.listar(conta.empresa, 'os').filter((os) => ve('os', os));
}

/** What a technician needs for the visits of these orders. The history tells only of orders that he may see. */
export function montarSnapshot(armazem: Armazem, { empresa }: Conta, ordens: Registro[], permitidas: Registro[]) {
  const ids = new Set<unknown>(ordens.map(({ id }) => id));
  const numeros = new Map<unknown, unknown>(permitidas.map(({ id, numero }) => [id, numero]));
  const interacoes = armazem.listar(empresa, INTERACOES);
  const instalados = armazem.listar(empresa, 'equipamentos_instalados');
  const diagnosticos = interacoes
    .filter(({ ativo_id, id_os }) => ativo_id && numeros.has(id_os))
    .map(({ id, id_os, ativo_id, created_at, dados_json }) => {
      const dados = JSON.parse(String(dados_json));
      return { id, id_os, numero: numeros.get(id_os), ativo_id, em: dados.ocorrido_em ?? created_at, dados };
    })
    .reverse();

  const continuidadeDe = (os: Registro) => {
    const ativos = instalados.filter(({ id_cliente }) => id_cliente === os.cliente_id);
    const historico = diagnosticos.filter(({ ativo_id }) => ativos.some(({ id }) => id === ativo_id));
    return {
      id_os: os.id,
      ativos: ativos.slice(0, MAXIMO_DE_ATIVOS).map((ativo) => ({
        ...retratoDoAtivo(ativo),
        status: ativo.status,
        data_instalacao: ativo.data_instalacao,
        garantia_ate: ativo.garantia_ate,
      })),
      historico: historico.slice(0, MAXIMO_DO_HISTORICO),
      ativos_limitados: ativos.length > MAXIMO_DE_ATIVOS,
      historico_limitado: historico.length > MAXIMO_DO_HISTORICO,
    };
  };

  return {
    atendimento_snapshot_em: armazem.agora(),
    atendimento_os_ids: [...ids],
    atendimento_interacoes: interacoes.filter(({ id_os }) => ids.has(id_os)),
    biblioteca_atendimento: documentosDas(armazem, empresa, ids),
    continuidade_ativos: ordens.map(continuidadeDe),
    roteiros_disponiveis: true,
    roteiros_publicados: armazem.listar(empresa, ROTEIROS).filter(({ status }) => status === 'publicado'),
  };
}

export function retratoDoAtivo({ id, tipo, fabricante, modelo, numero_serie, local_instalacao }: Registro) {
  return { id, tipo, fabricante, modelo, numero_serie, local_instalacao };
}

export const secoesDeAtendimento: Secoes = ({ armazem, conta, desde }) => {
  const permitidas = ordensAoAlcance(armazem, conta);
  const mudadas = new Set(armazem.listar(conta.empresa, 'os', desde).map(({ id }) => id));
  const enviadas = permitidas.filter(({ id }) => mudadas.has(id));
  return {
    ...montarSnapshot(armazem, conta, enviadas, permitidas),
    atendimento_autorizados_ids: permitidas.map(({ id }) => id),
  };
};
