import type { Armazem, Registro } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { criarAlcance } from '@service/base/direitos';
import { compartilhada } from './colunas';
import { Adiada, Recusa } from './recusa';
import { TABELAS } from './tabelas';

export type Dados = Record<string, unknown>;

export const ehObjeto = (valor: unknown): valor is Dados =>
  typeof valor === 'object' && valor !== null && !Array.isArray(valor);
/** The records that a payload carries inside, if any. */
export const listaDe = (valor: unknown): Dados[] | undefined =>
  Array.isArray(valor) ? valor.filter(ehObjeto) : undefined;

/** How refusals begin that the phone acts on by itself. */
const DEPENDENCIAS: Readonly<Record<string, string>> = {
  clientes: '[DEPENDENCIA_CLIENTE] O cliente desta alteração ainda não chegou ao servidor.',
  catalogo: '[DEPENDENCIA_CATALOGO] O item do catálogo desta alteração ainda não chegou ao servidor.',
  os: '[DEPENDENCIA_OS] A ordem de serviço desta alteração ainda não chegou ao servidor.',
};
const AGENDA_RECUSADA = '[DEPENDENCIA_AGENDA] O agendamento de que esta alteração depende foi recusado.';

/** Where a payload names a record by the phone's own id, by the table that has it. */
const MARCAS: Readonly<Record<string, string>> = {
  clientes: 'cliente_local_id',
  catalogo: 'catalogo_local_id',
  orcamentos: 'orcamento_local_id',
  orcamento_pacotes: 'pacote_local_id',
  kits: 'kit_local_id',
};

/** Phones give their own records ids below nought, or far above ours. */
export const ehDoAparelho = (id: number) => id < 0 || id >= 1_000_000_000_000;

/** One push of one phone: knows the user's reach and what the phone's own ids stand for. */
export function criarEnvio(armazem: Armazem, conta: Conta, aparelho: string) {
  const { empresa } = conta;
  const recusados = new Map<string, string>();
  const chaveLocal = (tabela: string, local: unknown) => `local:${aparelho}:${tabela}:${local}`;

  /** The id of a record that this phone made, by the phone's own id. */
  function doAparelho(tabela: string, local: unknown): number {
    const chave = chaveLocal(tabela, local);
    const id = armazem.lembrar<number>(empresa, chave);
    if (id) return id;
    const dependencia = DEPENDENCIAS[tabela];
    if (dependencia) throw new Recusa(dependencia);
    const motivo = recusados.get(chave);
    if (motivo) throw new Recusa(tabela.startsWith('agenda_') ? AGENDA_RECUSADA : motivo);
    throw new Adiada();
  }

  /** The id that a payload's reference stands for; null for none. */
  function referencia(tabela: string, valor: unknown, local?: unknown): number | null {
    const id = Number(local || valor);
    if (!id) return null;
    if (ehDoAparelho(id)) return doAparelho(tabela, id);
    if (!armazem.situacao(empresa, tabela, id))
      throw new Recusa(DEPENDENCIAS[tabela] ?? 'Esta alteração depende de um registro que não existe no servidor.');
    return id;
  }

  return {
    armazem,
    conta,
    empresa,
    aparelho,
    alcance: criarAlcance(armazem, conta),
    doAparelho,
    referencia,
    conhecido: (tabela: string, local: unknown) => armazem.lembrar<number>(empresa, chaveLocal(tabela, local)),
    /** Remembers which record the phone's own id stands for. */
    corresponder: (tabela: string, local: unknown, id: number) =>
      armazem.anotar(empresa, chaveLocal(tabela, local), id),
    recusou: (tabela: string, local: unknown, motivo: string) => void recusados.set(chaveLocal(tabela, local), motivo),
    /** A payload's fields under the names and ids that the service keeps. */
    traduzir(tabela: string, dados: Dados): Dados {
      const { apelidos, referencias, pai } = TABELAS[tabela] ?? {};
      const campos: Dados = {};
      for (const [chave, valor] of Object.entries(dados)) {
        const coluna = apelidos?.[chave] ?? chave;
        if (compartilhada(tabela, coluna)) campos[coluna] = valor;
      }
      const ligacoes = Object.entries({ ...referencias, ...(pai && { [pai.coluna]: pai.tabela }) });
      for (const [coluna, outra] of ligacoes) {
        const local = dados[MARCAS[outra] ?? ''];
        if (coluna in campos || local) campos[coluna] = referencia(outra, campos[coluna], local);
      }
      return campos;
    },
  };
}

export type Envio = ReturnType<typeof criarEnvio>;

export function conferirAlcance({ alcance }: Envio, tabela: string, registro: Registro) {
  if (!alcance.ve(tabela, registro)) throw new Recusa('Este registro não está mais ao seu alcance.');
}
