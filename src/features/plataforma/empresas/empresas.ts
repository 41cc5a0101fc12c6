/*
 * Holds the company types, the calls to the company service, and the mapping from service codes to
 * labels and colours. Reads go through `ler` and `lerPagina`, which unwrap the response, while
 * changes are posted with `api` directly. The lookups all have a fallback, so a code this app does
 * not know still gets a badge.
 */
import { api } from '@/core/session/api';
import type { Cor } from '@/ui/tema/cores';
import { juntar } from '@/ui/textos/formatos';
import { ler, lerPagina } from '../consultas';
import { COR } from '../cores';
import { daTabela, type Momento } from '../formatos';

export type EmpresaDevResumo = {
  id_empresa: number;
  nome: string;
  razao_social?: string | null;
  cidade?: string | null;
  estado?: string | null;
  status: string;
  total_usuarios: number;
  ultimo_visto: Momento;
  created_at: Momento;
  ultimo_acesso: Momento;
};

/**
 * The detail's company extends the list's row, so `localDe` and `situacaoDaEmpresa` serve both
 * screens.
 */
export type EmpresaDevDetalhe = {
  empresa: EmpresaDevResumo & {
    nome_fantasia?: string | null;
    cnpj?: string | null;
    tipo_pessoa?: string | null;
    usuarios_ativos: number;
  };
  docs?: Record<'orcamentos' | 'os' | 'contratos' | 'recibos', number> | null;
  admin?: { nome: string; email: string; papel?: string | null; ultimo_login: Momento } | null;
  ultimas_acoes?: { acao: string; descricao: string; usuario_nome: string; created_at: string }[];
};

type Cupom = { codigo_cupom: string; slug_link: string };
export type AfiliadoDaEmpresa = Cupom & { status: string; total_indicacoes_convertidas: number };

export const buscarEmpresas = (busca: string, pagina: number) =>
  lerPagina<EmpresaDevResumo>('/dev/empresas', pagina, { busca });
export const buscarEmpresa = (id: number) => ler<EmpresaDevDetalhe>(`/dev/empresas/${id}`);
/**
 * Null means that the company is not an affiliate, which is a normal answer and not a failure.
 */
export const buscarAfiliado = async (id: number) =>
  (await ler<{ afiliado: AfiliadoDaEmpresa | null }>(`/dev/empresas/${id}/afiliado`)).afiliado;
export const bloquearEmpresa = (id: number) => api.post(`/dev/empresas/${id}/bloquear`);
export const desbloquearEmpresa = (id: number) => api.post(`/dev/empresas/${id}/desbloquear`);
export const promoverEmpresa = async (id: number) =>
  (await api.post<Cupom>(`/dev/empresas/${id}/afiliado/promover`)).data;

type Selo = { label: string; tom: Cor };
const ATIVA: Selo = { label: 'Ativa', tom: 'sucesso' };
const PENDENTE: Selo = { label: 'Pendente', tom: 'aviso' };
/**
 * Several codes may share one badge: `ativa` and `ativo` look the same, and so do `pendente` and
 * `em_analise`.
 */
const SITUACOES: Record<string, Selo> = {
  ativa: ATIVA,
  ativo: ATIVA,
  pendente: PENDENTE,
  em_analise: PENDENTE,
  bloqueada: { label: 'Bloqueada', tom: 'perigo' },
};
/**
 * An unknown status is shown as it came, in a neutral tone: 'suspensa' gives the label 'suspensa'.
 */
export const situacaoDaEmpresa = (status: string) => daTabela(SITUACOES, status) ?? { label: status, tom: 'neutro' };

const ACOES: Record<string, Cor> = {
  login: 'sucesso',
  criar: COR.ciano,
  editar: 'aviso',
  excluir: 'perigo',
  bloquear: 'perigo',
  desbloquear: 'sucesso',
  simular_login: COR.roxo,
};
/**
 * Only the colour is looked up here; the badge prints the action's code itself, so a new code
 * needs no entry to be readable.
 */
export const corDaAcao = (acao: string) => daTabela(ACOES, acao) ?? 'neutro';

/**
 * Takes the summary type, so a detail's company fits too. The list hides the line when the result
 * is empty.
 */
export const localDe = ({ cidade, estado }: EmpresaDevResumo) => juntar([cidade, estado], ' – ');
