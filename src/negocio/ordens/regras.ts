import { paraData } from '@/core/datas';
import type { Registro } from '@/core/db/linhas';
import { comVirgula } from '@/core/numeros';
import { type EnderecoNaOs, enderecoDaOs } from '@/registros/endereco';
import { osEncerrada } from '@/registros/status/ordens';
import { juntar, MESES } from '@/ui/textos/formatos';
import { soDigitos } from '@/ui/textos/mascaras';
import { noServico } from './campos';
import type { Apontamento, Ordem, Tarefa } from './registros';

type Talvez<T> = T | null | undefined;

export const TIPOS_DE_OS = [
  { key: 'instalacao', label: 'Instalação' },
  { key: 'manutencao_preventiva', label: 'Manutenção preventiva' },
  { key: 'manutencao_corretiva', label: 'Manutenção corretiva' },
  { key: 'vistoria', label: 'Vistoria' },
  { key: 'outros', label: 'Outros' },
] as const;

export const PRIORIDADES = [
  { key: 'normal', label: 'Normal', cor: '#22c55e' },
  { key: 'urgente', label: 'Urgente', cor: '#f59e0b' },
  { key: 'emergencial', label: 'Emergencial', cor: '#ef4444' },
] as const;

export const MOTIVOS_DE_PENDENCIA = [
  { key: 'material', label: 'Aguardando material' },
  { key: 'cliente', label: 'Aguardando o cliente' },
  { key: 'acesso', label: 'Sem acesso ao local' },
  { key: 'clima', label: 'Condições do tempo' },
  { key: 'tecnico', label: 'Faltou equipe/ferramenta' },
  { key: 'outro', label: 'Outro motivo' },
] as const;

export const CORES = {
  laranja: '#f97316',
  ciano: '#0891b2',
  verde: '#16a34a',
  feito: '#22c55e',
  ambar: '#f59e0b',
  azul: '#2563eb',
  ardosia: '#64748b',
  cinza: '#94a3b8',
} as const;

/** The label of a key in one of these lists; an unknown key stands for itself. */
export const rotuloDe = (lista: readonly { key: string; label: string }[], chave: Talvez<string>) =>
  lista.find(({ key }) => key === chave)?.label ?? chave ?? '';

export const AVISO_SEM_FINALIZAR = 'Serviço feito. A conclusão da OS fica com quem pode finalizar.';

export type EstadoExecucao = 'nao_iniciado' | 'em_deslocamento' | 'no_local' | 'executando' | 'pausado' | 'finalizado';
type Trecho = Pick<Apontamento, 'tipo' | 'fim'>;

export const ehDeslocamento = ({ tipo }: Pick<Apontamento, 'tipo'>) => tipo === 'deslocamento';

/** Where the work stands. It follows the time records, newest first, and not the status. */
export function estadoExecucao(os: Talvez<Pick<Ordem, 'status'>>, trechos: readonly Trecho[]): EstadoExecucao {
  if (!os) return 'nao_iniciado';
  if (osEncerrada(os.status)) return 'finalizado';
  const aberto = trechos.find(({ fim }) => !fim);
  if (aberto) return ehDeslocamento(aberto) ? 'em_deslocamento' : 'executando';
  if (trechos.length === 0) return 'nao_iniciado';
  return trechos.every(ehDeslocamento) ? 'no_local' : 'pausado';
}

const DIAS = ['Domingo', 'Segunda', 'Terça', 'Quarta', 'Quinta', 'Sexta', 'Sábado'];

/** "Terça, 4 de março", with the year unless it is this one. */
export function dataPorExtenso(valor: Talvez<string>, hoje = new Date()): string {
  const data = paraData(valor?.slice(0, 10));
  if (!data) return '';
  const ano = data.getFullYear() === hoje.getFullYear() ? '' : ` de ${data.getFullYear()}`;
  return `${DIAS[data.getDay()]}, ${data.getDate()} de ${MESES[data.getMonth()]}${ano}`;
}

/** An open pendency, or a reason from before pendencies had rows of their own. */
export const pendenciaAtiva = (motivo: Talvez<string>, pendencias: readonly { status?: string | null }[]) =>
  pendencias.some(({ status }) => (status ?? 'aberta') === 'aberta') ||
  (Boolean(motivo?.trim()) && pendencias.length === 0);

/** The same for a query on `os`, except that a row without status is not open and a blank reason counts. */
export function sqlPendenciaAtiva(alias = 'os'): string {
  const daOs = `SELECT 1 FROM os_pendencias pend WHERE pend.os_id = ${alias}.id AND coalesce(pend._deleted, 0) = 0`;
  return `(EXISTS (${daOs} AND pend.status = 'aberta')
    OR (coalesce(${alias}.pendencia_motivo, '') <> '' AND NOT EXISTS (${daOs})))`;
}

type ComEndereco = Partial<
  Record<EnderecoNaOs | `exec_${'logradouro' | 'bairro' | 'cidade' | 'estado'}`, string | number | null>
>;

/** Where the work is done, on one line; of a row of the phone or of a record of the service. */
export function enderecoExecucaoOs(os: Talvez<ComEndereco>): string {
  if (!os) return '';
  const dados: Registro = os;
  const partes = enderecoDaOs.lista.map((coluna) => dados[noServico(coluna)] ?? dados[coluna]);
  return juntar(
    partes.map((parte) => String(parte ?? '').trim()),
    ', ',
  );
}

type DoCliente = { cliente_id?: number | null; cliente_nome?: string | null; cliente_telefone?: string | null };

export const foneValido = (fone: Talvez<string>) => soDigitos(fone).length >= 10;

export function visitaDoMesmoCliente(os: Talvez<DoCliente>, visita: Talvez<DoCliente>): boolean {
  if (!os || !visita) return false;
  if (os.cliente_id && visita.cliente_id) return Number(os.cliente_id) === Number(visita.cliente_id);
  const [daOs, daVisita] = [os, visita].map(({ cliente_nome }) => cliente_nome?.trim().toLowerCase());
  return Boolean(daOs) && daOs === daVisita;
}

/** The order's own telephone, else the first that one of its client's visits carries. */
export const foneDoCliente = (os: DoCliente, visitas: readonly DoCliente[]): string | null =>
  [os, ...visitas.filter((visita) => visitaDoMesmoCliente(os, visita))]
    .map(({ cliente_telefone }) => cliente_telefone)
    .find(foneValido) ?? null;

const ORIGENS = new Map([
  ['orcamento', 'Orçamento'],
  ['contrato', 'Contrato'],
  ['preventiva', 'Manutenção preventiva'],
  ['retorno', 'Retorno de OS'],
]);

export function origemDaOs(os: Ordem): { tipo: string; rotulo: string } {
  const ligada = os.orcamento_id ? 'orcamento' : os.id_contrato ? 'contrato' : os.id_recorrencia ? 'preventiva' : null;
  const tipo = os.origem_tipo || ligada || 'avulsa';
  return { tipo, rotulo: os.origem_rotulo || ORIGENS.get(tipo) || 'OS avulsa' };
}

export const obrigatoriasAbertas = <T extends Pick<Tarefa, 'obrigatorio' | 'concluido'>>(tarefas: readonly T[]) =>
  tarefas.filter(({ obrigatorio, concluido }) => obrigatorio && !concluido);

export const percentual = (parte: number, todo: number) => (todo ? Math.round((parte / todo) * 100) : 0);

/** A quantity as people read it: "2,5". */
export const quantia = (numero: Talvez<number | string>) => comVirgula(numero ?? 0);

type Hora = string | null | undefined;

/** When a service order begins: at its own time, else at the one within its date, where midnight means none. */
export function horaDaOs(os: { data_prevista: Hora; hora_prevista?: Hora }): string | null {
  const naData = /^.{10}[T ](\d\d:\d\d)/.exec(os.data_prevista ?? '')?.[1];
  return os.hora_prevista || (naData !== '00:00' && naData) || null;
}
