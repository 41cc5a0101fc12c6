import type { Armazem, Registro } from '@service/base/armazem';
import { type Conta, contaDoToken, respostaDeEntrada } from '@service/base/contas';
import { criarAplicacao } from '@service/servidor';
import { Recusa } from '@service/sync/recusa';
import axios from 'axios';
import { expect, vi } from 'vitest';
import { type Memoria, novaMemoria } from '../node/memoria';
import { ligarTelefone } from '../node/telefone';
import { conferirFim, conferirTela, lerTela, marcaDe, vigiar } from './conferir';
import { criarRede, type Sorte } from './rede';
import { type Cena, TELAS, type Tela } from './telas';
import { DIRETAS, vivo } from './telas/cena';

const EMPRESA = 1;
const UM_DIA_MS = 86_400_000;
const SERVICO = 'http://servico.teste';

/** Refusals that would not be repeated: the first waits for the user, the second is tried again by itself. */
export const MOTIVOS = ['O cadastro está fechado para balanço.', 'SQLSTATE[40001]: deadlock detected'] as const;

export type Gesto = { tela: Tela; a: number; b: number };
export type Sincronizacao = {
  faz: 'fullSync' | 'push' | 'pull';
  sortes: readonly Sorte[];
  /** Done while a request is on its way. */
  durante?: Gesto | undefined;
  /** Meanwhile the phone also begins to send what waits, and gets so far with it before that request is answered. */
  enviando?: number | undefined;
  /** After so many statements of its database the phone goes off, its session ends, or its user saves something. */
  noMeio?: { apos: number; acontece: 'queda' | 'saída' | Gesto } | undefined;
  /** Of the changes that the service has not applied before, it refuses the one at this place. */
  recusa?: { qual: number; motivo: (typeof MOTIVOS)[number] } | undefined;
};
export type Passo = {
  fone: number;
} & ( // After `queda` statements of its database the phone goes off. // `sorte` befalls a save that asks the service first; `aberta` happens between a screen's reading and its saving.
  | {
      faz: 'usar';
      gesto: Gesto;
      sorte?: Sorte;
      aberta?: Pick<Sincronizacao, 'faz' | 'sortes'> | undefined;
      queda?: number | undefined;
    }
  | Sincronizacao
  | { faz: 'religar' }
  | { faz: 'sair' }
  // On the pending-changes screen: a waiting change is held back, one that was set aside is settled.
  | { faz: 'rever'; qual: number; insiste: boolean }
  // Everybody's clock goes on to the next morning, or by several weeks.
  | { faz: 'dormir'; dias: number }
);

/** A company with a few records of each kind and three people who see them all. */
function semear(armazem: Armazem) {
  const gravar = (tabela: string, registro: Record<string, unknown>) => armazem.gravar(EMPRESA, tabela, registro);
  for (const nome of ['Ana', 'Bia', 'Caio']) {
    const email = `${nome}@a.br`;
    const { id } = gravar('usuarios', { nome, email, ativo: true, proprietario: true, is_admin: true, permissoes: [] });
    armazem.db
      .prepare('INSERT INTO contas (id, empresa, email, senha) VALUES (?, ?, ?, ?)')
      .run(id, EMPRESA, email, '');
  }
  const equipe_id = gravar('equipes', { nome: '#q1', cor: '#16a34a', responsavel_id: 1 }).id;
  for (const [i, nome] of ['Bia', 'Caio'].entries()) {
    const tecnico_id = gravar('tecnicos', { nome, ativo: 1, usuario_id: 2 + i, equipe_id }).id;
    gravar('equipe_membros', { nome, tecnico_id, status: 'ativo', cor_agenda: '#00B7C2' });
  }
  armazem.gravarAjuste(EMPRESA, 'empresa', { nome_fantasia: 'Luz', slogan: 'Ligada' });
  armazem.gravarAjuste(EMPRESA, 'pdf_layout', { global: { template: 'classic' }, overrides: {} });
  const cliente_id = gravar('clientes', { nome: '#c1', celular_whatsapp: 1 }).id;
  gravar('catalogo', { descricao: '#i1', preco: 10, estoque_atual: 5, ativo: 1 });
  const orcamento = { tipo_servico: '#o1 de #c1', numero: 'O-1', status: 'rascunho', cliente_id, cliente_nome: '#c1' };
  const orcamento_id = gravar('orcamentos', { ...orcamento, subtotal: 10, total: 10 }).id;
  gravar('orcamento_itens', {
    tipo: 'servico',
    descricao: '#l1 de #o1',
    orcamento_id,
    quantidade: 1,
    preco_unit: 10,
    total: 10,
  });
  const os_id = gravar('os', { titulo: '#s1 de #c1', numero: 'OS-1', cliente_id, status: 'aberta' }).id;
  gravar('projetos_2d', {
    nome: '#p1',
    id_cliente: cliente_id,
    cliente_nome: '#c1',
    status: 'rascunho',
    dados: { v: 1 },
    revisao: 1,
  });
  gravar('equipamentos_instalados', { modelo: '#m1', id_cliente: cliente_id, status: 'ativo' });
  gravar('site_paginas', { titulo: '#t1', conteudo: '#t2', status: 'publicada' });
  gravar('os_notas', { texto: '#n1 de #s1', os_id });
  gravar('os_equipamentos', { modelo: '#e1 de #s1', tipo: 'outro', os_id });
  const contrato_id = gravar('contratos', { titulo: 'Manutenção', cliente_id, status: 'ativo' }).id;
  for (const data_prevista of ['2030-08-01', '2030-09-01'])
    gravar('contrato_visitas', { contrato_id, data_prevista, status: 'agendada' });
}

type Vigia = ReturnType<typeof vigiar>;

async function criarFone(armazem: Armazem, app: Parameters<typeof criarRede>[0], id: number, vigia: Vigia) {
  const conta = (): Conta => {
    const usuario = armazem.ler(EMPRESA, 'usuarios', id) as Registro;
    return { id, empresa: EMPRESA, email: String(usuario.email), usuario };
  };
  const rede = criarRede(app);
  const memoria = novaMemoria();
  const entrar = (onde: Memoria) => {
    const { token, usuario, empresa } = respostaDeEntrada(armazem, conta());
    const user = { ...usuario, empresa_id: empresa.id, empresa_nome: empresa.nome };
    onde.segredos.set('auth_token', token).set('auth_user', JSON.stringify(user));
  };
  const ligar = async () => {
    const telefone = await ligarTelefone(SERVICO, '', memoria, rede.fetch);
    const aplicativo = await import('./aplicativo');
    return { ...telefone, ...aplicativo, app: aplicativo };
  };
  entrar(memoria);
  return {
    conta,
    rede,
    memoria,
    entrar: () => entrar(memoria),
    ligar,
    t: await ligar(),
    digitados: new Set<string>(),
    /** Texts that the user was typing (true) or giving up when the phone went off or his session ended. */
    emDuvida: new Map<string, boolean>(),
    /** Whether that happened during a save that asks the service first. */
    cortado: false,
    /** Those of them that travel outside the queue, each with the texts of what it cannot arrive without. */
    anexos: new Map<string, string[]>(),
    desistidos: vigia.desistidos,
    repetidos: vigia.repetidos,
    /** Rows (`table:id`) whose creation the user gave up: they may stay on this phone alone. */
    descartados: new Set<string>(),
  };
}

export type Fone = Awaited<ReturnType<typeof criarFone>>;

/** Calls `antes` with the number of each statement that the phone's database is about to run, until it is told to stop. */
function contarComandos({ memoria }: Fone, antes: (numero: number) => void) {
  const [db] = memoria.bancos.values();
  if (!db) throw new Error('The phone has no database.');
  let comandos = 0;
  const contar = <T>(fazer: (sql: string) => T) => {
    return (sql: string) => {
      antes(comandos++);
      return fazer(sql);
    };
  };
  Object.assign(db, { prepare: contar(db.prepare.bind(db)), exec: contar(db.exec.bind(db)) });
  return () => {
    Reflect.deleteProperty(db, 'prepare');
    Reflect.deleteProperty(db, 'exec');
  };
}

const ehDireta = (gesto?: Gesto | string) => typeof gesto === 'object' && DIRETAS.has(TELAS[gesto.tela]);

/** No sentence, as no screen shows it. */
const DESLIGADO = 'desligado';

/** The service said no, or the record is no longer what the screen had read: the user is told so in a sentence. */
const ehFrase = (erro: unknown) =>
  axios.isAxiosError(erro) || (erro instanceof Error && erro.name === 'Error' && /^[A-ZÀ-Ú].*\.$/.test(erro.message));

/** The last evening but one of a year. */
const INICIO = new Date('2029-12-30T21:00-03:00');

/**
 * Rejects when the day stands still: on a busy machine it may take long, but only one that waits for something that
 * never comes leaves the processor alone.
 */
function vigiarParada() {
  let relogio: ReturnType<typeof setInterval> | undefined;
  const parada = new Promise<never>((_, recusar) => {
    let antes = process.cpuUsage();
    let quietos = 0;
    relogio = setInterval(() => {
      const { user, system } = process.cpuUsage(antes);
      antes = process.cpuUsage();
      quietos = user + system < 20_000 ? quietos + 1 : 0; // microseconds
      if (quietos > 15) recusar(new Error('O dia parou.'));
    }, 1000);
  });
  return { parada, parar: () => clearInterval(relogio) };
}

export async function viver(passos: readonly Passo[], quantos = 2) {
  vi.useFakeTimers({ toFake: ['Date'], now: INICIO });
  const { parada, parar } = vigiarParada();
  try {
    await Promise.race([viverDesde(passos, quantos), parada]);
  } finally {
    parar();
    vi.useRealTimers();
  }
}

async function viverDesde(passos: readonly Passo[], quantos: number) {
  const { app, armazem } = criarAplicacao({ semear });
  const vigia = vigiar(armazem);
  const fones: Fone[] = [];
  for (let id = 1; id <= quantos; id++) fones.push(await criarFone(armazem, app, id, vigia));

  // Photos and triages go through clients of their own.
  const pelaLinhaDoDono: typeof fetch = (pedido, opcoes) => {
    const token = (pedido as Request).headers.get('authorization')?.replace('Bearer ', '');
    return (fones[(contaDoToken(armazem, token ?? '')?.id ?? 1) - 1] as Fone).rede.fetch(pedido, opcoes);
  };
  Object.assign(axios.defaults, { adapter: 'fetch', env: { ...axios.defaults.env, fetch: pelaLinhaDoDono } });

  let textos = 0;
  const usar = async (fone: Fone, { tela, a, b }: Gesto, bd = fone.t.bd, demora?: () => Promise<void>) => {
    const antes = new Set(fone.digitados);
    const { id, usuario } = fone.conta();
    let podeRecusar = DIRETAS.has(TELAS[tela]);
    const cena: Cena = {
      bd,
      a,
      b,
      app: fone.t.app,
      eu: { id, nome: String(usuario.nome), empresa_id: EMPRESA },
      digitar(dono) {
        textos += 1;
        const de = marcaDe(dono);
        const texto = `#${textos}${de ? ` de ${de}` : ''}`;
        fone.digitados.add(texto);
        return texto;
      },
      anexar(dono, parte = '') {
        const texto = cena.digitar(dono);
        fone.anexos.set(texto, `${dono} ${parte}`.match(/#\w+/g)?.filter((marca) => !marca.startsWith('#c')) ?? []);
        return texto;
      },
      esquecer(...desistidos) {
        for (const texto of desistidos.map(String)) {
          fone.digitados.delete(texto);
          vigia.desistidos.add(texto);
        }
      },
      repetir(...copiados) {
        for (const texto of copiados) vigia.repetidos.add(marcaDe(texto) ?? '');
      },
      async demorar() {
        podeRecusar ||= demora !== undefined;
        await demora?.();
      },
    };
    try {
      await TELAS[tela](cena);
    } catch (erro) {
      const depois = fone.digitados;
      fone.digitados = antes; // nothing was saved, and the user knows
      if (podeRecusar && ehFrase(erro)) return;
      // A save that asks the service first promises nothing until it has ended.
      fone.cortado ||= podeRecusar;
      const novos = podeRecusar ? [] : [...depois].filter((texto) => !antes.has(texto));
      const largados = [...antes].filter((texto) => !depois.has(texto));
      for (const texto of novos) fone.emDuvida.set(texto, true);
      for (const texto of largados) fone.emDuvida.set(texto, false);
      throw erro;
    }
  };
  const religar = async (fone: Fone) => {
    fone.t.cancelarAutoPush();
    vi.setSystemTime(Date.now() + 1000); // no phone starts within the moment in which it went off
    fone.t = await fone.ligar();
    // Now the phone shows what was saved.
    const tela = fone.emDuvida.size > 0 ? await lerTela(fone, vivo) : { linhas: '', mudancas: '' };
    // The copy of a quote's form puts the new text over the old one when the quote is next opened.
    const copias = [...fone.memoria.chaves.values()].join();
    const emCopia = [...fone.emDuvida].some(([texto, novo]) => novo && copias.includes(`"${texto}"`));
    // What was typed over may still stand in a change that the user holds back.
    for (const [texto, novo] of fone.emDuvida)
      if (`${tela.linhas}${novo ? tela.mudancas : ''}`.includes(`"${texto}"`) && (novo || !emCopia))
        fone.digitados.add(texto);
      else fone.digitados.delete(texto);
    fone.emDuvida.clear();
  };

  const usarAteCair = async (fone: Fone, gesto: Gesto, comandos: number) => {
    let caiu = false;
    const parar = contarComandos(fone, (numero) => {
      caiu = numero >= comandos;
      if (caiu) throw new Error(DESLIGADO);
    });
    await usar(fone, gesto).catch((erro) => {
      if (!caiu) throw erro;
    });
    parar();
    await religar(fone);
    await conferirTela(fone, vigia);
  };

  const sair = (fone: Fone) => fone.t.encerrarSessao({ apagarDados: false, avisarServidor: false });

  const sincronizar = async (fone: Fone, { faz, sortes, durante, enviando, noMeio, recusa }: Sincronizacao) => {
    const paralelos: Promise<unknown>[] = [];
    // A person saves one thing at a time.
    let ultimo = Promise.resolve();
    const aSeguir = (salvar: () => Promise<void>) => {
      ultimo = ultimo.then(salvar);
      return ultimo;
    };
    const interrompe = typeof noMeio?.acontece === 'string';
    const relevar = (erro: unknown) => {
      if (!interrompe) throw erro;
    };
    fone.rede.sortes.splice(0, Number.POSITIVE_INFINITY, ...sortes);
    fone.rede.durante(async () => {
      if (durante) {
        const salvo = aSeguir(() => usar(fone, durante).catch(relevar));
        paralelos.push(salvo);
        // A save that asks the service may have to wait for this very request.
        if (![durante, noMeio?.acontece].some(ehDireta)) await salvo.catch(() => undefined);
      }
      if (enviando === undefined) return;
      paralelos.push(fone.t.push().catch(() => undefined));
      for (let i = 0; i < enviando; i++) await new Promise((pronto) => setImmediate(pronto));
    });
    let novas = 0;
    vigia.antesDeAplicar = () => {
      if (novas++ === recusa?.qual) throw new Recusa(recusa.motivo);
    };
    const parar = contarComandos(fone, (numero) => {
      if (!noMeio || numero < noMeio.apos) return;
      const { apos, acontece } = noMeio;
      if (acontece === 'queda') throw new Error(DESLIGADO);
      if (numero > apos) return;
      if (acontece === 'saída') paralelos.push(sair(fone));
      else if (ehDireta(acontece)) paralelos.push(aSeguir(() => usar(fone, acontece)));
      // In one transaction: the screen shows the rows as they are at that moment.
      else paralelos.push(aSeguir(() => fone.t.bd.transacao((tx) => usar(fone, acontece, tx))));
    });
    await fone.t[faz](true).catch(() => undefined);
    for (const paralelo of paralelos) await paralelo;
    fone.t.cancelarAutoPush();
    parar();
    vigia.antesDeAplicar = undefined;
    fone.rede.durante(undefined);
    if (noMeio?.acontece === 'saída') fone.entrar();
    if (interrompe) await religar(fone);
    // A colleague may be saving such a clause with his own by the time it goes again: the quote's text told him of it.
    const recusadas = await fone.t.bd.getAllAsync<{ titulo: string }>(
      `SELECT payload ->> 'titulo' AS titulo FROM sync_queue
       WHERE entidade = 'orcamento_clausulas' AND operacao = 'create' AND erro_msg = ?`,
      [recusa?.motivo ?? null],
    );
    for (const { titulo } of recusadas) vigia.repetidos.add(marcaDe(titulo) ?? '');
    await conferirTela(fone, vigia);
  };

  // One of the phones is new: the others hold the company's records.
  for (const fone of fones.slice(1)) await fone.t.fullSync();
  for (const passo of passos) {
    const fone = fones[passo.fone % fones.length] as Fone;
    if (passo.faz === 'usar') {
      const { gesto, sorte = 'sem sinal', aberta, queda } = passo;
      const lancarSorte = () => void fone.rede.sortes.splice(0, Number.POSITIVE_INFINITY, sorte);
      lancarSorte();
      if (queda === undefined)
        await usar(fone, gesto, fone.t.bd, aberta && (() => sincronizar(fone, aberta).then(lancarSorte)));
      else await usarAteCair(fone, gesto, queda);
      fone.rede.sortes.length = 0;
      fone.t.cancelarAutoPush();
    } else if (passo.faz === 'religar') await religar(fone);
    else if (passo.faz === 'dormir') vi.setSystemTime(Date.now() + passo.dias * UM_DIA_MS);
    else if (passo.faz === 'rever') await rever(fone, passo.qual, passo.insiste);
    else if (passo.faz === 'sair') {
      const envio = fone.t.fullSync().catch(() => undefined);
      await sair(fone);
      await envio;
      fone.entrar();
      await religar(fone);
    } else await sincronizar(fone, passo);
  }

  await acalmar(fones);
  const problemas = await conferirFim(armazem, fones, vigia);
  armazem.db.close();
  expect(problemas, problemas.join('\n')).toEqual([]);
}

type Entrada = {
  id: number;
  entidade: string;
  entidade_id: number;
  operacao: string;
  payload: string;
  erro_msg: string | null;
  falha_permanente: number;
};

const lerFila = ({ t }: Fone) => t.ler<Entrada>('SELECT * FROM sync_queue ORDER BY id');

async function rever(fone: Fone, qual: number, insiste: boolean) {
  const fila = await lerFila(fone);
  const entrada = fila.at(qual % fila.length);
  if (entrada?.falha_permanente) await decidir(fone, entrada, insiste);
  else if (entrada) await fone.t.segurarAlteracao(fone.t.bd, entrada.id);
}

/** The line is good again, and everybody settles what the service refused, until nothing is left to do. */
async function acalmar(fones: readonly Fone[]) {
  for (const fone of fones) {
    fone.rede.sortes.length = 0;
    fone.rede.durante(undefined);
    // A layout that was cut off on its way goes once it is opened again.
    const layout = fone.t.app.lojaDeLayout(null);
    if (fone.cortado) await layout.lerDoAparelho().then(layout.save);
  }
  let quietos = 0;
  for (let volta = 0; quietos < 2; volta++) {
    quietos += 1;
    for (const fone of fones) {
      const { t } = fone;
      await t.fullSync();
      t.cancelarAutoPush();
      const fila = await lerFila(fone);
      if (fila.length > 0 || (volta < 4 && (await t.haAlgoNaoEnviado()))) quietos = 0;
      for (const { id } of fila) {
        // One decision may settle the changes that followed.
        const entrada = (await lerFila(fone)).find((outra) => outra.id === id);
        if (entrada?.falha_permanente) await decidir(fone, entrada, fone.digitados.size % 2 === 1);
      }
      if (volta > 30) expect(fila, 'a fila não anda').toEqual([]);
    }
  }
}

const ESPERANDO = `SELECT payload FROM sync_queue UNION ALL
  SELECT json_quote(nome) || dados FROM projetos_2d WHERE id IN (SELECT entidade_id FROM sync_queue WHERE entidade = 'projetos_2d')`;

/** What a user does about a refused change: chooses between two values, insists on a time, or gives it up. */
async function decidir(fone: Fone, entrada: Entrada, insiste: boolean) {
  const { t, digitados, descartados, desistidos, repetidos } = fone;
  const { id, entidade, entidade_id, operacao, payload, erro_msg } = entrada;
  expect(erro_msg, payload).toMatch(/[a-zà-ú]{3,} [a-zà-ú]+/i);
  const conflito = t.lerConflitoOs(erro_msg);
  const passaria = [...MOTIVOS, t.MOTIVO_SEGURADA_SEM_HISTORICO].includes(String(erro_msg));
  // He does not wait for an item that he has given up himself.
  const largado = descartados.has(`catalogo:${JSON.parse(payload).catalogo_local_id}`);
  const podeChegar = erro_msg?.startsWith('[DEPENDENCIA') && !largado;
  if (conflito) {
    const escolhas: Record<string, 'local' | 'servidor'> = {};
    for (const [campo, { local }] of Object.entries(conflito.campos)) {
      escolhas[campo] = insiste ? 'local' : 'servidor';
      if (escolhas[campo] === 'servidor') digitados.delete(String(local));
    }
    await t.decidirEdicao(t.bd, id, conflito, escolhas);
  } else if (erro_msg?.includes('[CONFLITO_AGENDA]')) {
    await t.forcarConflitoAgendaNoDb(t.bd, id);
  } else if (podeChegar || (insiste && passaria)) {
    // A colleague may just be saving this clause with his own: the quote's text told him of it.
    if (entidade === 'orcamento_clausulas') repetidos.add(marcaDe(JSON.parse(payload).titulo) ?? '');
    await t.reenviarFalha(t.bd, id);
  } else {
    // Nobody else tells what the quote costs, or a signed one without the line.
    if (['orcamentos', 'orcamento_aprovacao_manual'].includes(entidade)) descartados.add(`preço:${entidade_id}`);
    const assinados = `SELECT o.id FROM orcamentos o JOIN orcamento_itens i ON i.orcamento_id = o.id
      WHERE i.id = ${entidade_id} AND o.status IN ('aprovado', 'aceito')`;
    if (entidade === 'orcamento_itens')
      for (const orcamento of await t.ler<{ id: number }>(assinados)) descartados.add(`preço:${orcamento.id}`);
    // A project is created by its first edit, and its changes carry no more than its id.
    if (operacao === 'create' || entidade === 'projetos_2d') descartados.add(`${entidade}:${entidade_id}`);
    // The texts that leave the queue with it are given up, too.
    const esperando = async () =>
      (await t.ler<{ payload: string }>(ESPERANDO)).map((entrada) => entrada.payload).join();
    const antes = await esperando();
    const projetos = async () => (await t.ler<{ id: number }>('SELECT id FROM projetos_2d')).map((linha) => linha.id);
    const conhecidos = await projetos();
    await t.descartarFalhaPermanente(t.bd, id);
    // One that would have been made anew after its deletion gives back the service's id.
    for (const projeto of await projetos())
      if (!conhecidos.includes(projeto)) descartados.add(`projetos_2d:${projeto}`);
    // Photos stay with a project that will never have a name at the service.
    const semNome = `SELECT equip_uid FROM projeto_equip_fotos WHERE projeto_id = ${entidade_id} AND _dirty = 1
      AND projeto_id IN (SELECT id FROM projetos_2d WHERE server_id IS NULL)`;
    if (entidade === 'projetos_2d')
      for (const { equip_uid } of await t.ler<{ equip_uid: string }>(semNome)) digitados.delete(equip_uid);
    const depois = await esperando();
    for (const texto of [...digitados].map((digitado) => JSON.stringify(digitado)))
      if (antes.includes(texto) && !depois.includes(texto)) {
        digitados.delete(JSON.parse(texto));
        desistidos.add(JSON.parse(texto));
      }
  }
}
