import fs from 'node:fs';
import { expect, test } from 'vitest';
import type { Funcionalidade, Navegador, Rota } from '@/ui/navegacao/rotas';
import { abrirServico } from '../node/servico';
import { entrar, instalar } from './apoio';
import { PARAMETROS, type PrimeiroId, QUEM_ENTRA } from './exemplos';
import type { Android } from './telefone/aparelho';
import { criarExplorador } from './telefone/explorador';

const rotasDe = (funcionalidade: string) => `src/features/${funcionalidade}/rotas.ts`;

/** This worker's share of the features. */
function funcionalidades() {
  const [minha, fatias = 1] = (process.env.FATIA ?? '0/1').split('/').map(Number);
  const todas = fs.readdirSync('src/features').filter((nome) => fs.existsSync(rotasDe(nome)));
  return (process.env.FUNCIONALIDADES?.split(',') ?? todas).filter((_, i) => i % fatias === minha);
}

/** The screens that a feature has registered, each with the routes that lead to it. */
function telasDe(android: Android, funcionalidade: string) {
  const { pilhas } = android.modulo<typeof import('@/app/navegadores')>('src/app/navegadores.tsx');
  const caminhos: { [N in Navegador]?: string[] } = {
    AuthStack: ['Auth'],
    RootStack: [],
    DrawerNavigator: ['Main'],
    ...Object.fromEntries(pilhas.map(({ rota, navegador }) => [navegador, ['Main', rota]])),
  };
  const registros = Object.values(android.modulo<Record<string, Funcionalidade>>(rotasDe(funcionalidade)));
  return Object.entries(caminhos).flatMap(([navegador, caminho]) =>
    registros
      .flatMap(({ telas }) => Object.keys(telas?.[navegador as Navegador] ?? {}) as Rota[])
      .map((nome) => ({ nome, caminho, comSessao: navegador !== 'AuthStack' })),
  );
}

function primeiroId(android: Android): PrimeiroId {
  return (tabela, condicao = '1') => {
    const linhas = android.ler<{ id: number; _deleted?: number }>(`SELECT * FROM ${tabela} WHERE ${condicao}`);
    const linha = linhas.find(({ _deleted }) => !_deleted);
    if (!linha) throw new Error(`The phone has no row in ${tabela} where ${condicao}: see tests/android/exemplos.ts`);
    return linha.id;
  };
}

test.for(funcionalidades())('%s: every screen opens and its buttons answer', async (funcionalidade, { skip }) => {
  const servico = await abrirServico();
  let android = await instalar(servico);
  const telas = telasDe(android, funcionalidade);
  if (telas.length === 0) skip('it has no screen');
  // The menu and the tabs stand around every screen: the home screen answers for them.
  const explorar = criarExplorador({ comMoldura: funcionalidade === 'inicio' });

  for (const { nome, caminho, comSessao } of telas) {
    const abrir = async () => {
      if (comSessao && !android.comSessao()) {
        await android.abrir(['Auth'], 'Login', {}); // a signed-out screen of the feature may still be open
        await entrar(android, QUEM_ENTRA[funcionalidade]);
      }
      await android.abrir(caminho, nome, PARAMETROS[nome]?.(primeiroId(android)) ?? {});
    };
    const erro = await explorar(android, abrir).catch((erro: Error) => erro.message);
    expect.soft([...android.falhas(), ...(erro ? [erro] : [])], `${nome} on Android`).toEqual([]);
    if (erro) {
      android.desligar();
      android = await instalar(servico);
    }
  }
});
