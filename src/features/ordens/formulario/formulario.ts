import { recortar } from '@/core/db/linhas';
import { lerNumero } from '@/core/numeros';
import type { ClienteEscolhido } from '@/features/clientes/picker/escolhido';
import type { Ordem } from '@/negocio/ordens/registros';
import { type CampoDoEndereco, type EnderecoNaOs, enderecoDaOs } from '@/registros/endereco';

export type Endereco = Record<EnderecoNaOs, string>;
type EnderecoDoCliente = Pick<ClienteEscolhido, CampoDoEndereco>;

const enderecoDe = (cliente: EnderecoDoCliente): Endereco => enderecoDaOs.cada((_, campo) => cliente[campo] ?? '');

/** What both forms hold. A half-typed `data_prevista` stays as it was typed. */
export type CamposComuns = Endereco &
  Record<
    | 'titulo'
    | 'tipo'
    | 'prioridade'
    | 'data_prevista'
    | 'valor'
    | 'cliente_nome'
    | 'cliente_telefone'
    | 'descricao'
    | 'obs_interna'
    | 'obs_cliente',
    string
  > & { cliente: ClienteEscolhido | null };

export type NovaOs = CamposComuns & {
  tecnico: { id: number; nome: string } | null;
  /** What of the address came from a client, and was not typed. */
  herdado: Partial<Endereco>;
};

export const NOVA_OS: NovaOs = {
  ...enderecoDe({}),
  titulo: '',
  tipo: 'instalacao',
  prioridade: 'normal',
  data_prevista: '',
  valor: '',
  cliente: null,
  cliente_nome: '',
  cliente_telefone: '',
  descricao: '',
  obs_interna: '',
  obs_cliente: '',
  tecnico: null,
  herdado: {},
};

/** A chosen client brings name and telephone; clearing the choice leaves both. */
export const comCliente = (cliente: ClienteEscolhido | null) =>
  cliente
    ? { cliente, cliente_nome: cliente.nome ?? '', cliente_telefone: cliente.telefone || cliente.celular || '' }
    : { cliente };

/** In a new order the client also brings the address: it replaces an earlier client's, never what was typed. */
export function handleClienteChange(antes: NovaOs, cliente: ClienteEscolhido | null): Partial<NovaOs> {
  if (!cliente) return { cliente };
  const livres = enderecoDaOs.lista.filter((campo) => !antes[campo] || antes[campo] === antes.herdado[campo]);
  const herdado = recortar(enderecoDe(cliente), livres);
  return { ...comCliente(cliente), ...herdado, herdado };
}

/** The columns that both forms write. */
export const paraGuardar = (dados: CamposComuns) => ({
  titulo: dados.titulo.trim(),
  tipo: dados.tipo,
  prioridade: dados.prioridade,
  cliente_id: dados.cliente?.id || null,
  cliente_nome: dados.cliente_nome.trim() || dados.cliente?.nome || null,
  cliente_telefone: dados.cliente_telefone || null,
  data_prevista: dados.data_prevista || null,
  ...enderecoDaOs.cada((campo) => dados[campo] || null),
  valor: lerNumero(dados.valor) ?? 0,
  descricao: dados.descricao || null,
  obs_interna: dados.obs_interna || null,
  obs_cliente: dados.obs_cliente || null,
});

export type Edicao = CamposComuns &
  Record<
    'status' | 'hora_prevista' | 'duracao_prevista_min' | 'contato_nome' | 'contato_telefone' | 'valor_final',
    string
  > &
  Pick<Ordem, 'latitude' | 'longitude'>;

/** `nomeNoCadastro` names the client of an order that links one without holding its name. */
export const abrirEdicao = (os: Ordem, nomeNoCadastro?: string | null): Edicao => ({
  ...enderecoDaOs.cada((campo) => os[campo] ?? ''),
  titulo: os.titulo ?? '',
  tipo: os.tipo || 'instalacao',
  prioridade: os.prioridade || 'normal',
  status: os.status || 'aberta',
  data_prevista: os.data_prevista ?? '',
  hora_prevista: os.hora_prevista?.slice(0, 5) ?? '',
  duracao_prevista_min: String(os.duracao_prevista_min || ''),
  cliente: os.cliente_id
    ? { id: os.cliente_id, nome: os.cliente_nome || nomeNoCadastro || '', tipo: 'pf', telefone: os.cliente_telefone }
    : null,
  cliente_nome: os.cliente_nome ?? '',
  cliente_telefone: os.cliente_telefone ?? '',
  contato_nome: os.contato_nome ?? '',
  contato_telefone: os.contato_telefone ?? '',
  latitude: os.latitude,
  longitude: os.longitude,
  descricao: os.descricao ?? '',
  obs_cliente: os.obs_cliente ?? '',
  obs_interna: os.obs_interna || os.observacoes || '',
  valor: String(os.valor || 0),
  valor_final: String(os.valor_final || 0),
});

export const edicaoParaGuardar = (dados: Edicao) => ({
  ...paraGuardar(dados),
  status: dados.status,
  hora_prevista: dados.hora_prevista || null,
  duracao_prevista_min: Number.parseInt(dados.duracao_prevista_min, 10) || null,
  contato_nome: dados.contato_nome.trim() || null,
  contato_telefone: dados.contato_telefone.trim() || null,
  latitude: dados.latitude,
  longitude: dados.longitude,
  valor_final: lerNumero(dados.valor_final) ?? 0,
});

/** The client's whole address. Without a point of the client's, the old one goes: the route would still lead there. */
export function usarEnderecoDoCliente(
  cliente: EnderecoDoCliente & Pick<Ordem, 'latitude' | 'longitude'>,
): Partial<Edicao> {
  const { latitude, longitude } = cliente.latitude && cliente.longitude ? cliente : { latitude: null, longitude: null };
  return { ...enderecoDe(cliente), latitude, longitude };
}
