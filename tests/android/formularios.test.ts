import { expect, test } from 'vitest';
import { abrirServico } from '../node/servico';
import { entrar, instalar } from './apoio';
import { FORMULARIOS, type Formulario } from './formularios';
import type { Android } from './telefone/aparelho';
import { anotar, faltam, lerFormulario, preencher } from './telefone/formulario';

const EMPRESA = 1;

async function sincronizar(android: Android) {
  const { fullSync } = android.modulo<typeof import('@/core/sync/sincronizar')>('src/core/sync/sincronizar.ts');
  await android.fazer(() => void fullSync());
}

async function abrir(android: Android, { rota, params, passos = [] }: Formulario, id: number) {
  const [nome = '', ...pilha] = rota.split('/').reverse();
  await android.abrir(['Main', ...pilha], nome, params ?? { id });
  for (const passo of passos) await android.tocar(passo);
}

test('what a form shows when it is saved is what the service holds and a colleague reads', async () => {
  const { armazem, endereco } = await abrirServico();
  const [meu, doColega] = [await instalar({ endereco }), await instalar({ endereco })];
  for (const android of [meu, doColega]) await entrar(android);

  for (const formulario of FORMULARIOS) {
    const { rota, tabela, onde = '1', partes = [], salvar, menos, propoe = [], pede = [] } = formulario;
    // New records of a phone have other ids at the service: they come last.
    const sql = `SELECT id FROM ${tabela} WHERE ${onde} ORDER BY abs(id)`;
    const id = tabela ? (meu.ler<{ id: number }>(sql)[0]?.id ?? 0) : 0;
    const guardado = () => armazem.ler(EMPRESA, tabela ?? '', id);

    if (propoe.length > 0) {
      const vazias = Object.fromEntries(propoe.map((coluna) => [coluna, null]));
      armazem.gravar(EMPRESA, tabela ?? '', { ...guardado(), ...vazias });
      await sincronizar(meu);
      await abrir(meu, formulario, id);
      await anotar(meu);
      await meu.tocar(salvar);
      await sincronizar(meu);
      const semValor = propoe.filter((coluna) => !guardado()?.[coluna]);
      expect.soft(semValor, `${rota}: proposed, saved and not stored`).toEqual([]);
    }

    const antes = armazem.agora();
    const anterior = guardado();
    await abrir(meu, formulario, id);
    const sentidos = await preencher(meu, menos);
    const visto = lerFormulario(meu);
    for (const parte of partes) {
      await meu.tocar(parte);
      for (const [campo, sentido] of await preencher(meu, menos)) sentidos.set(campo, sentido);
    }
    await meu.tocar(salvar);
    await sincronizar(meu);
    const novos = armazem.db.prepare('SELECT dados FROM registros WHERE versao > ?').all(antes) as { dados: string }[];
    expect.soft(faltam(sentidos, novos), `${rota}: typed, and not stored`).toEqual([]);
    const mudou = (coluna: string) =>
      novos.map(({ dados }) => JSON.parse(dados)[coluna]).some((valor) => valor && valor !== anterior?.[coluna]);
    const semCampo = pede.filter((coluna) => !mudou(coluna));
    expect.soft(semCampo, `${rota}: no field for these columns`).toEqual([]);

    if (!tabela || formulario.passos) continue;
    await sincronizar(doColega);
    await abrir(doColega, formulario, id);
    const lido = lerFormulario(doColega);
    const outros = [...visto].filter(([campo, valor]) => lido.get(campo) !== valor).map(([campo]) => campo);
    expect.soft(outros, `${rota}: the colleague reads something else`).toEqual([]);
  }
});
