import { lerRegistro } from '@/core/json';
import { juntar } from '@/ui/textos/formatos';
import type {
  Ativo,
  DadosDoDiagnostico,
  Equipamento,
  InteracaoAtendimento,
  RespostaPendente,
  RoteiroPublicado,
} from '../tipos';
import { type Estado, modelos, type Perfil, type Processo, type TesteDoPerfil } from './catalogo';
import type { EquipamentoDaOs, FotoDaOs } from './fila';
import { DiagnosticoRegras, type TesteNormalizado } from './regras';

export const rotuloDoEquipamento = (um: Equipamento | undefined) =>
  juntar([um?.tipo, um?.marca, um?.modelo, um?.local_instalacao]) || 'Equipamento';

export const rotuloDaFoto = ({ id, legenda }: FotoDaOs) => legenda || `Foto #${id}`;

export const rotuloDoRoteiro = ({ conteudo, revisao }: Pick<RoteiroPublicado, 'conteudo' | 'revisao'>) =>
  `${conteudo?.nome} · revisão ${revisao}`;

export type TesteDigitado = TesteDoPerfil & TesteNormalizado;

export const testesDe = (perfil: Perfil | undefined): TesteDigitado[] =>
  (perfil ? modelos[perfil].testes : []).map((teste) => ({
    ...teste,
    resultado: 'nao_testado',
    valor: '',
    observacao: '',
  }));

export const testePreenchido = ({
  chave: _chave,
  nome: _nome,
  unidade: _unidade,
  resultado,
  ...dados
}: TesteDigitado) => resultado !== 'nao_testado' || Object.values(dados).some(Boolean);

const TEXTOS_VAZIOS = {
  identificacao: '',
  relato: '',
  acao: '',
  conclusao: '',
  motivo: '',
  proxima_acao: '',
  responsavel: '',
};

export type TextoDoDiagnostico = keyof typeof TEXTOS_VAZIOS;

export type Formulario = typeof TEXTOS_VAZIOS & {
  equipamentoId?: number;
  perfil?: Perfil;
  processo: Processo;
  guiado: boolean;
  /** The tests whose context is unfolded. */
  contextos: string[];
  estado: Estado;
  etapa: number;
  testes: TesteDigitado[];
  evidencias: number[];
  roteiro?: RoteiroPublicado;
  ativoId?: number;
};

/** An empty form; after a save it goes on with the same equipment, profile and way of working. */
export const formularioVazio = (anterior?: Formulario): Formulario => ({
  ...TEXTOS_VAZIOS,
  equipamentoId: anterior?.equipamentoId,
  perfil: anterior?.perfil,
  processo: anterior?.processo ?? 'corretiva',
  guiado: anterior?.guiado ?? false,
  contextos: anterior?.contextos ?? [],
  estado: 'em_teste',
  etapa: 0,
  testes: testesDe(anterior?.perfil),
  evidencias: [],
});

export const formularioPreenchido = (formulario: Formulario) =>
  formulario.testes.some(testePreenchido) ||
  (Object.keys(TEXTOS_VAZIOS) as TextoDoDiagnostico[]).some((nome) => formulario[nome]);

export const paraDiagnostico = ({ roteiro, ...formulario }: Formulario, ativo_id: number | undefined) =>
  DiagnosticoRegras.normalizar({
    ...formulario,
    versao_catalogo: DiagnosticoRegras.versao,
    roteiro_id: roteiro?.id,
    roteiro_hash: roteiro?.hash,
    ativo_id,
  });

export type DiagnosticoFeito = {
  chave: string;
  dados: DadosDoDiagnostico;
  em?: string | null;
  /** How its sending stands; none once the service has registered it. */
  pendente?: string;
};

/** Those that wait here, then the service's: one that is in both counts once, as registered. */
export function diagnosticosFeitos(
  pendentes: readonly RespostaPendente[],
  interacoes: readonly InteracaoAtendimento[],
) {
  const feitos = new Map<string, DiagnosticoFeito>();
  for (const { uuid: chave, payload, erro, criado_em } of pendentes) {
    const dados = lerRegistro<DadosDoDiagnostico>(payload);
    if (dados.tipo === 'diagnostico')
      feitos.set(chave, { chave, dados, em: criado_em, pendente: erro || 'Envio pendente' });
  }
  for (const { id, tipo, client_uuid, dados_json, created_at } of interacoes) {
    const chave = client_uuid || String(id);
    if (tipo === 'diagnostico') feitos.set(chave, { chave, dados: lerRegistro(dados_json), em: created_at });
  }
  return [...feitos.values()];
}

/** The client's asset that this equipment was last said to be, while it is still in the inventory. */
export function ativoAnterior(
  feitos: readonly DiagnosticoFeito[],
  ativos: readonly Ativo[],
  equipamento?: EquipamentoDaOs,
) {
  if (!equipamento) return undefined;
  const anterior = feitos
    .map(({ dados }) => dados)
    .filter((um) => um.equipamento_local_id === equipamento.id || Number(um.equipamento_id) === equipamento.server_id)
    .flatMap((um) => um.ativo_snapshot?.id ?? um.ativo_id ?? [])
    .at(-1);
  return ativos.find(({ id }) => Number(id) === Number(anterior))?.id;
}
