/** "Meu dia" works out the whole day each minute: that must cost little more than reading its rows, in short steps. */
import { novoBanco } from '@tests/node/bancoDeTeste';
import { somarDias } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { carregarOperacao } from '@/features/visitas/operacao';
import { conferirRazao, conferirTempo, mediana, medianas } from './apoio/medida';
import { encherBanco } from './apoio/volume';

const [VISITAS, ORDENS, DIA] = [10_000, 2000, '2030-06-01'];

const bd = await novoBanco();
await encherBanco(bd, 'tecnicos', 20, (n) => ({ id: n + 1, nome: `Técnico ${n}` }));
await encherBanco(bd, 'os', ORDENS, (n) => ({ id: n + 1, server_id: n + 1, numero: `OS-${n}`, endereco: `Rua ${n}` }));
await encherBanco(bd, 'os_itens', ORDENS * 2, (n) => ({ os_id: (n % ORDENS) + 1, tipo: 'material' }));
await encherBanco(bd, 'agenda_visitas', VISITAS, (n) => ({
  ...{ id: n + 1, server_id: n + 1, origem_tipo: 'os', origem_id: (n % ORDENS) + 1, titulo: `Visita ${n}` },
  ...{ data: somarDias(DIA, ((n * 7919) % 365) - 300), janela_inicio: `1${n % 8}:00`, tecnico_id: (n % 20) + 1 },
  ...{ status: n % 5 ? 'concluido' : 'agendado', auxiliares_json: '[]' },
}));

async function soLer() {
  for (const tabela of ['agenda_visitas', 'os', 'os_itens']) await bd.getAllAsync(`SELECT * FROM ${tabela}`);
}
const calcular = (banco: Banco) => carregarOperacao(banco, DIA, 'all', 1);

/** The longest time in which nothing else could run. On a phone each answer of the database comes in a turn of its own. */
async function maiorTrecho() {
  let [maior, ultima, medindo] = [0, performance.now(), true];
  const marcar = () => {
    maior = Math.max(maior, performance.now() - ultima);
    ultima = performance.now();
    if (medindo) setImmediate(marcar);
  };
  marcar();
  const getAllAsync: Banco['getAllAsync'] = async (...pedido) => {
    await new Promise(setImmediate);
    return bd.getAllAsync(...pedido);
  };
  await calcular({ ...bd, getAllAsync });
  medindo = false;
  marcar();
  return maior;
}

const { leitura, operacao } = await medianas({ leitura: soLer, operacao: () => calcular(bd) }, 11);
conferirRazao(
  `the day with ${VISITAS} visits and ${ORDENS} orders`,
  operacao,
  { nome: 'only reading them', ms: leitura },
  3,
);
const trechos: number[] = [];
for (let vez = 0; vez < 7; vez++) trechos.push(await maiorTrecho());
conferirTempo('its longest step', mediana(trechos), 50);
