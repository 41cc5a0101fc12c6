import type { Banco } from '@/core/db/banco';
import { fmt } from '@/ui/textos/formatos';
import { rotuloEntidade } from './rotulos';

/** One queued change in words, for a dialog. */
type DetalheDaAlteracao = {
  id: number;
  entidade: string;
  rotulo: string;
  operacao: string;
  criado_em: string | null;
  motivo: string | null;
  campos: readonly { chave: string; valor: string }[];
};

const SEM_INTERESSE = ['id', 'server_id', 'local_id', 'temp_id', 'updated_at', 'atualizado_em', 'criado_em'];
const MAXIMO = 80;

function legivel(valor: unknown): string {
  if (valor === null || valor === undefined) return '—';
  if (typeof valor === 'boolean') return valor ? 'sim' : 'não';
  if (valor === '') return '(vazio)';
  const texto = typeof valor === 'object' ? JSON.stringify(valor) : String(valor);
  return texto.length > MAXIMO ? `${texto.slice(0, MAXIMO - 3)}…` : texto;
}

function camposDo(payload: string): DetalheDaAlteracao['campos'] {
  try {
    const dados: unknown = JSON.parse(payload);
    if (typeof dados !== 'object' || dados === null || Array.isArray(dados)) return [];
    return Object.entries(dados)
      .filter(([chave]) => !SEM_INTERESSE.includes(chave))
      .map(([chave, valor]) => ({ chave, valor: legivel(valor) }));
  } catch {
    return [{ chave: 'conteúdo', valor: 'não foi possível ler' }];
  }
}

export async function detalheFalha(bd: Banco, id: number): Promise<DetalheDaAlteracao | null> {
  const linha = await bd.getFirstAsync<Omit<DetalheDaAlteracao, 'rotulo' | 'campos'> & { payload: string }>(
    'SELECT id, entidade, operacao, criado_em, erro_msg AS motivo, payload FROM sync_queue WHERE id = ?',
    [id],
  );
  if (!linha) return null;
  const { payload, ...resto } = linha;
  return { ...resto, rotulo: rotuloEntidade(linha.entidade), campos: camposDo(payload) };
}

/** A reason without the mark that the app itself acts on. */
const semMarca = (motivo: string) => motivo.replace(/^\[[A-Z_]+\]\s*/, '');

/** When a change was made; an unreadable time stays as it is stored. */
export function feitaEm(criado_em: string): string {
  const quando = fmt.datetime(criado_em);
  return `Feita em ${quando === '—' ? criado_em : quando}`;
}

export function textoDetalhe({ rotulo, operacao, criado_em, motivo, campos }: DetalheDaAlteracao): string {
  return [
    `${rotulo} · ${operacao}`,
    criado_em ? `${feitaEm(criado_em)}.` : '',
    '',
    'O servidor recusou:',
    motivo ? semMarca(motivo) : 'motivo não informado pelo servidor',
    '',
    'O que esta alteração mudaria:',
    ...(campos.length > 0 ? campos.map(({ chave, valor }) => `• ${chave}: ${valor}`) : ['(sem campos)']),
  ].join('\n');
}
