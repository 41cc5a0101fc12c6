import { expect, test } from 'vitest';
import { formularioVazio, paraGuardar } from '@/features/agenda/compromisso/formulario';
import { ITEM_NOVO, valoresDoItem } from '@/features/catalogo/formulario';
import { CLIENTE_NOVO, paraEnviar } from '@/features/clientes/formulario';
import { abrirEdicao, edicaoParaGuardar } from '@/features/ordens/formulario/formulario';
import type { AgendaConfig } from '@/negocio/agenda/configuracao';
import type { Ordem } from '@/negocio/ordens/registros';
import { REGISTROS } from './todos';

/** What the forms send of the records whose fields are compared. */
const FORMULARIOS: Readonly<Record<string, object>> = {
  agenda_compromissos: paraGuardar(formularioVazio('2024-03-05'), {} as AgendaConfig, []),
  catalogo: valoresDoItem(ITEM_NOVO),
  clientes: paraEnviar(CLIENTE_NOVO),
  // The technician's notes have a form of their own, on the order's page.
  os: { ...edicaoParaGuardar(abrirEdicao({} as Ordem)), notas_tecnico: '' },
};

test('two people’s edits are compared in each field that a form sends, unless it is named as exempt', () => {
  const comparadas = Object.entries(REGISTROS).filter(([, { campos }]) => campos);
  const declarados = comparadas.map(([tabela, { campos = {}, semComparar = [] }]) => [
    tabela,
    [...Object.keys(campos), ...semComparar].sort(),
  ]);
  const enviados = Object.entries(FORMULARIOS).map(([tabela, dados]) => [tabela, Object.keys(dados).sort()]);
  expect(Object.fromEntries(declarados)).toEqual(Object.fromEntries(enviados));
});

test('declarations name columns and tables that exist', () => {
  const estranhas = Object.entries(REGISTROS).flatMap(
    ([tabela, { colunas = {}, campos = {}, juntos = [], semComparar = [], identidade = {} }]) => {
      const {
        refs = {},
        identifica = [],
        atuais = [],
        locais = [],
        seCheias = [],
        seVazias = {},
        unicas = [],
        porUltimo = [],
      } = identidade;
      const citadas = [
        ...[...Object.keys(campos), ...semComparar, ...Object.keys(refs)],
        // A kind without rows names the fields of its payload.
        ...(tabela === 'empresa_config' ? [] : juntos.flat()),
        ...[...identifica, ...atuais, ...locais, ...seCheias, ...Object.keys(seVazias), ...unicas, ...porUltimo],
      ].filter((coluna) => !(coluna in colunas));
      return [...citadas, ...Object.values(refs).filter((alvo) => !REGISTROS[alvo]?.colunas)].map(
        (nome) => `${tabela}: ${nome}`,
      );
    },
  );
  expect(estranhas).toEqual([]);
});
