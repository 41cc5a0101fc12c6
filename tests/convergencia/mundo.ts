import { expect } from 'vitest';
import type { Armazem, Registro } from '../../service/armazem';
import { type Conta, respostaDeEntrada } from '../../service/contas';
import { criarAplicacao } from '../../service/servidor';
import { montarResposta } from '../../service/sync/resposta';
import { mesmoValor } from '../../src/core/db/diferencas';
import { REGRAS, temColuna } from '../../src/core/sync/regras';
import { type Memoria, novaMemoria } from '../node/memoria';
import { ligarTelefone } from '../node/telefone';
import { criarRede, type Sorte } from './rede';
import { type Cena, TELAS, type Tela } from './telas';

const EMPRESA = 1;
const SERVICO = 'http://servico.teste';

export type Gesto = { tela: Tela; a: number; b: number };
type Sincronizacao = {
  faz: 'fullSync' | 'push' | 'pull';
  sortes: readonly Sorte[];
  /** Done while a request is on its way. */
  durante?: Gesto | undefined;
  /** Meanwhile the phone also begins to send what waits, and gets so far with it before that request is answered. */
  enviando?: number | undefined;
  /** The phone goes off after so many statements of its database. */
  queda?: number | undefined;
};
export type Passo = { fone: number } & (
  | { faz: 'usar'; gesto: Gesto }
  | Sincronizacao
  | { faz: 'religar' }
  | { faz: 'sair' }
);

/** The kinds of records that the screens touch, with the field that tells whose they are. */
const COMPARADAS: Readonly<Record<string, { texto?: string; de?: string }>> = {
  clientes: { texto: 'nome' },
  catalogo: { texto: 'descricao' },
  catalogo_specs: { texto: 'valor', de: 'catalogo_id' },
  orcamentos: { texto: 'observacoes', de: 'cliente_id' },
  orcamento_pacotes: { texto: 'nome', de: 'orcamento_id' },
  orcamento_itens: { texto: 'descricao', de: 'orcamento_id' },
  orcamento_condicoes_pagamento: { texto: 'titulo', de: 'orcamento_id' },
  orcamento_clausulas: { texto: 'titulo', de: 'orcamento_id' },
  os: { texto: 'titulo', de: 'cliente_id' },
  os_notas: { texto: 'texto', de: 'os_id' },
  os_checklist: { texto: 'item', de: 'os_id' },
  os_itens: { texto: 'descricao', de: 'os_id' },
  os_equipamentos: { texto: 'modelo', de: 'os_id' },
  os_pendencias: { texto: 'descricao', de: 'os_id' },
  agenda_visitas: {},
  agenda_compromissos: { texto: 'titulo', de: 'cliente_id' },
  recibos: { texto: 'referencia', de: 'cliente_id' },
};

/** A company with a few records of each kind and three people who see them all. */
function semear(armazem: Armazem) {
  const gravar = (tabela: string, registro: Record<string, unknown>) => armazem.gravar(EMPRESA, tabela, registro);
  for (const nome of ['Ana', 'Bia', 'Caio']) {
    const { id } = gravar('usuarios', { nome, ativo: true, proprietario: true, is_admin: true, permissoes: [] });
    armazem.db.prepare('INSERT INTO contas (id, empresa, email, senha) VALUES (?, ?, ?, ?)').run(id, EMPRESA, nome, '');
  }
  for (const nome of ['Téo', 'Lia']) gravar('tecnicos', { nome, ativo: 1 });
  const cliente_id = gravar('clientes', { nome: '#c1', celular_whatsapp: 1 }).id;
  gravar('catalogo', { descricao: '#i1', preco: 10, estoque_atual: 5, ativo: 1 });
  const orcamento_id = gravar('orcamentos', { observacoes: '#o1 de #c1', numero: 'O-1', cliente_id }).id;
  gravar('orcamento_itens', { descricao: '#l1 de #o1', orcamento_id, quantidade: 1, preco_unit: 10, total: 10 });
  const os_id = gravar('os', { titulo: '#s1 de #c1', numero: 'OS-1', cliente_id, status: 'aberta' }).id;
  gravar('os_notas', { texto: '#n1 de #s1', os_id });
}

type Secoes = ReadonlyMap<string, readonly Registro[]>;

async function criarFone(armazem: Armazem, app: Parameters<typeof criarRede>[0], id: number) {
  const conta = (): Conta => {
    const usuario = armazem.ler(EMPRESA, 'usuarios', id) as Registro;
    return { id, empresa: EMPRESA, email: String(usuario.nome), usuario };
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
    // The rules of the phone's own copy of the app.
    const [fila, conflitos, agenda, falhas] = await Promise.all([
      import('../../src/core/db/fila'),
      import('../../src/sync-rules/conflitos'),
      import('../../src/core/sync/falhas'),
      import('../../src/core/sync/pendentes'),
    ]);
    return { ...telefone, ...fila, ...conflitos, ...agenda, ...falhas };
  };
  entrar(memoria);
  return { conta, rede, memoria, entrar: () => entrar(memoria), ligar, t: await ligar(), digitados: new Set<string>() };
}

type Fone = Awaited<ReturnType<typeof criarFone>>;

/** The phone goes off after so many statements. What still ran can't write any more. */
function desligarEm({ memoria }: Fone, comandos: number) {
  const [db] = memoria.bancos.values();
  if (!db) return () => {};
  let restam = comandos;
  const contar = <T>(fazer: (sql: string) => T) => {
    return (sql: string) => {
      restam -= 1;
      if (restam < 0) throw new Error('O aparelho desligou.');
      return fazer(sql);
    };
  };
  Object.assign(db, { prepare: contar(db.prepare.bind(db)), exec: contar(db.exec.bind(db)) });
  return () => {
    Reflect.deleteProperty(db, 'prepare');
    Reflect.deleteProperty(db, 'exec');
  };
}

export async function viver(passos: readonly Passo[], quantos = 2) {
  const { app, armazem } = criarAplicacao({ semear });
  const recebido: string[] = [];
  const { gravar } = armazem;
  armazem.gravar = function (this: Armazem, ...registro) {
    recebido.push(JSON.stringify(registro[2]));
    return gravar.apply(this, registro);
  };
  const fones: Fone[] = [];
  for (let id = 1; id <= quantos; id++) fones.push(await criarFone(armazem, app, id));

  let textos = 0;
  const usar = async (fone: Fone, { tela, a, b }: Gesto) => {
    const antes = new Set(fone.digitados);
    const cena: Cena = {
      ...{ bd: fone.t.bd, a, b },
      digitar(dono) {
        textos += 1;
        const de = /^#\w+/.exec(String(dono ?? ''))?.[0];
        const texto = `#${textos}${de ? ` de ${de}` : ''}`;
        fone.digitados.add(texto);
        return texto;
      },
      esquecer(...desistidos) {
        for (const texto of desistidos) fone.digitados.delete(String(texto));
      },
    };
    try {
      await TELAS[tela](cena);
    } catch (erro) {
      fone.digitados = antes; // nothing was saved, and the user knows
      throw erro;
    }
  };
  const religar = async (fone: Fone) => {
    fone.t.cancelarAutoPush();
    fone.t = await fone.ligar();
  };

  // One of the phones is new: the others hold the company's records.
  for (const fone of fones.slice(1)) await fone.t.fullSync();
  for (const passo of passos) {
    const fone = fones[passo.fone % fones.length] as Fone;
    if (passo.faz === 'usar') await usar(fone, passo.gesto);
    else if (passo.faz === 'religar') await religar(fone);
    else if (passo.faz === 'sair') {
      const envio = fone.t.fullSync().catch(() => undefined);
      await fone.t.encerrarSessao({ apagarDados: false, avisarServidor: false });
      await envio;
      fone.entrar();
      await religar(fone);
    } else {
      const { faz, sortes, durante, enviando, queda } = passo;
      let envio: Promise<unknown> | undefined;
      fone.rede.sortes.splice(0, Number.POSITIVE_INFINITY, ...sortes);
      fone.rede.durante(async () => {
        if (durante) await usar(fone, durante).catch(() => undefined);
        if (enviando === undefined) return;
        envio = fone.t.push().catch(() => undefined);
        for (let i = 0; i < enviando; i++) await new Promise((pronto) => setImmediate(pronto));
      });
      const reparar = queda === undefined ? undefined : desligarEm(fone, queda);
      await fone.t[faz](true).catch(() => undefined);
      await envio;
      fone.t.cancelarAutoPush();
      reparar?.();
      if (reparar) await religar(fone);
      await conferirTela(fone, recebido);
    }
  }

  await acalmar(fones);
  const contas = fones.map(({ conta }) => conta());
  const resposta = montarResposta(armazem, contas[0] as Conta, { desde: '' });
  const servico = new Map(Object.keys(COMPARADAS).map((tabela) => [tabela, (resposta[tabela] ?? []) as Registro[]]));
  const problemas = [
    ...fones.flatMap((fone, i) => perdidos(fone, recebido).map((texto) => `fone ${i}: ${texto} se perdeu`)),
    ...trocados(servico),
  ];
  for (const [i, fone] of fones.entries())
    problemas.push(...(await diferencas(fone, servico)).map((texto) => `fone ${i}: ${texto}`));
  armazem.db.close();
  expect(problemas).toEqual([]);
}

type Entrada = { id: number; entidade: string; operacao: string; payload: string; erro_msg: string | null };

/** The line is good again, and everybody settles what the service refused, until nothing is left to do. */
async function acalmar(fones: readonly Fone[]) {
  for (const fone of fones) {
    fone.rede.sortes.length = 0;
    fone.rede.durante(undefined);
  }
  let quietos = 0;
  for (let volta = 0; quietos < 2; volta++) {
    quietos += 1;
    for (const fone of fones) {
      const { t } = fone;
      await t.fullSync();
      t.cancelarAutoPush();
      const fila = await t.ler<Entrada & { falha_permanente: number }>('SELECT * FROM sync_queue ORDER BY id');
      if (fila.length > 0) quietos = 0;
      for (const entrada of fila.filter(({ falha_permanente }) => falha_permanente === 1)) await decidir(fone, entrada);
      if (volta > 30) expect(fila, 'a fila não anda').toEqual([]);
    }
  }
}

/** What a user does about a refused change: chooses between two values, insists on a time, or gives it up. */
async function decidir({ t, digitados }: Fone, { id, payload, erro_msg }: Entrada) {
  expect(erro_msg, payload).toMatch(/[a-zà-ú]{3,} [a-zà-ú]+/i);
  const conflito = t.lerConflitoOs(erro_msg);
  if (conflito) {
    const escolhas: Record<string, 'local' | 'servidor'> = {};
    for (const [campo, { local }] of Object.entries(conflito.campos)) {
      escolhas[campo] = digitados.size % 2 ? 'local' : 'servidor';
      if (escolhas[campo] === 'servidor') digitados.delete(String(local));
    }
    await t.prepararResolucaoEdicao(t.bd, id, conflito, escolhas);
  } else if (erro_msg?.includes('[CONFLITO_AGENDA]')) {
    await t.forcarConflitoAgendaNoDb(t.bd, id);
  } else if (!erro_msg?.startsWith('[DEPENDENCIA')) {
    // The texts that leave the queue with it are given up, too.
    const esperando = async () =>
      (await t.ler<{ payload: string }>('SELECT payload FROM sync_queue')).map((entrada) => entrada.payload).join();
    const antes = await esperando();
    await t.descartarFalhaPermanente(t.bd, id);
    const depois = await esperando();
    for (const texto of [...digitados].map((digitado) => JSON.stringify(digitado)))
      if (antes.includes(texto) && !depois.includes(texto)) digitados.delete(JSON.parse(texto));
  }
}

/** Texts that never reached the service, although nobody gave them up. */
function perdidos({ digitados }: Fone, recebido: readonly string[]) {
  const tudo = recebido.join();
  return [...digitados].filter((texto) => !tudo.includes(`"${texto}"`));
}

/** Changes whose row may be gone: refused ones, and those of a record that a colleague has deleted. */
const SEM_LINHA = `SELECT json(payload) AS texto FROM sync_queue WHERE falha_permanente = 1 OR operacao = 'update'
  OR payload ->> 'os_id' NOT IN (SELECT id FROM os UNION SELECT coalesce(server_id, 0) FROM os)
  OR coalesce(payload ->> 'id_orcamento', payload ->> 'orcamento_id') NOT IN (SELECT id FROM orcamentos)`;

/** Until the service has a text, its author sees it on the phone. */
async function conferirTela(fone: Fone, recebido: readonly string[]) {
  const faltam = perdidos(fone, recebido);
  if (faltam.length === 0) return;
  const linhas = await Promise.all(Object.keys(COMPARADAS).map((tabela) => fone.t.ler(`SELECT * FROM ${tabela}`)));
  const mudancas = (await fone.t.ler<{ texto: string }>(SEM_LINHA)).map(({ texto }) => texto);
  const presentes = [JSON.stringify(linhas), ...mudancas].join();
  expect(
    faltam.filter((texto) => !presentes.includes(`"${texto}"`)),
    'sumiu da tela',
  ).toEqual([]);
}

/** Records that exist twice, or hang on another one than they were made for. */
function trocados(servico: Secoes) {
  const donos = new Map<string, string | undefined>(
    Object.entries(COMPARADAS).flatMap(([tabela, { texto = '' }]) =>
      (servico.get(tabela) ?? []).map((r) => [`${tabela}:${r.id}`, /^#\w+/.exec(String(r[texto]))?.[0]] as const),
    ),
  );
  return Object.entries(COMPARADAS).flatMap(([tabela, { texto = '', de = '' }]) => {
    const vistos = new Set<unknown>();
    return (servico.get(tabela) ?? []).flatMap((registro) => {
      const escrito = registro[texto];
      if (vistos.has(escrito)) return [`${tabela} ${escrito} existe em dobro`];
      if (escrito) vistos.add(escrito);
      const esperado = String(escrito).split(' de ')[1];
      const dono = donos.get(`${REGRAS[tabela]?.refs?.[de]}:${registro[de]}`);
      return esperado && dono && dono !== esperado ? [`${tabela} ${escrito} está em ${dono}`] : [];
    });
  });
}

const comparavel = (valor: unknown) => {
  const texto = typeof valor === 'object' && valor ? JSON.stringify(valor) : valor;
  return texto === '[]' ? null : texto;
};

/** How a phone's records differ from the service's. */
async function diferencas({ t }: Fone, servico: Secoes): Promise<string[]> {
  const problemas: string[] = [];
  const nomes = new Map<string, Map<unknown, unknown>>();
  for (const tabela of [...Object.keys(COMPARADAS), 'tecnicos', 'usuarios', 'projetos_2d', 'contas_bancarias']) {
    const linhas = await t.ler<Registro>(`SELECT * FROM ${tabela}`);
    nomes.set(tabela, new Map(linhas.map((l) => [l.id, temColuna(tabela, 'server_id') ? l.server_id : l.id])));
  }
  for (const tabela of Object.keys(COMPARADAS)) {
    const { refs = {}, semPai, locais = [] } = REGRAS[tabela] ?? {};
    const [pai, donos = ''] = semPai ? [] : (Object.entries(refs)[0] ?? []);
    const vivas = [
      ...(temColuna(tabela, '_deleted') ? ['coalesce(_deleted, 0) = 0'] : []),
      ...(pai ? [`${pai} IN (SELECT id FROM ${donos} WHERE coalesce(_deleted, 0) = 0)`] : []),
    ];
    const linhas = await t.ler<Registro>(`SELECT * FROM ${tabela} WHERE ${vivas.join(' AND ') || 'true'}`);
    const aqui = new Map(linhas.map((linha) => [linha.server_id, linha]));
    if (aqui.size < linhas.length) problemas.push(`${tabela}: ${linhas.length - aqui.size} em dobro ou sem nome`);
    const la = servico.get(tabela) ?? [];
    for (const registro of la) {
      const linha = aqui.get(registro.id);
      aqui.delete(registro.id);
      if (!linha) {
        problemas.push(`${tabela} ${registro.id} falta`);
        continue;
      }
      for (const [campo, valor] of Object.entries(registro)) {
        if (campo === 'id' || locais.includes(campo)) continue;
        const outra = refs[campo];
        // What hung on a deleted record may say so or not.
        if (outra && valor && servico.has(outra) && !servico.get(outra)?.some(({ id }) => id === valor)) continue;
        const daqui = outra && linha[campo] ? nomes.get(outra)?.get(linha[campo]) : linha[campo];
        if (!mesmoValor(comparavel(daqui), comparavel(valor)))
          problemas.push(`${tabela} ${registro.id}.${campo}: ${daqui} em vez de ${valor}`);
      }
    }
    for (const [id, linha] of aqui) problemas.push(`${tabela} ${id} sobra: ${JSON.stringify(linha)}`);
  }
  return problemas;
}
