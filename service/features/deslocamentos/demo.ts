import type { Registro } from '@service/base/armazem';
import { dia, momento } from '@service/base/dias';
import { semearTarefasEItens } from '@service/demo/campo';
import type { Demo } from '@service/demo/elenco';
import { EMPRESA_DEMO, escolher } from '@service/demo/semeador';
import { emLinhas, type Pedido, somar } from '@service/demo/trabalhos';
import { ROTA } from '@service/features/empresa/regras';
import { numeroLivreDeOs } from '@service/features/ordens/regras';
import type { Coordenada } from '@/core/distancias';
import { guardarPontos, vencimentoDe } from './viagens';

const SEDE = { lat: -19.9386, lng: -43.9355 };

/** Booked as the calls came in, from one end of the city to the other and back: the planner has something to find. */
const DIA_DE_CICERO = [
  ['Trocar o disjuntor geral', 'Rua Pium-í, 640, Sion', -19.9497, -43.9301, '09:00', null, '10:00'],
  ['Revisar as câmeras da portaria', 'Avenida Fleming, 310, Ouro Preto', -19.8712, -43.9846, '10:30', '14:30', '11:30'],
  ['Instalar o motor do portão', 'Rua Niquelina, 1150, Paraíso', -19.9262, -43.9037, '11:30', '15:00', '12:30'],
  ['Limpar os painéis solares', 'Avenida Miguel Perrela, 88, Castelo', -19.8866, -44.0051, '14:00', '17:00', '15:00'],
] as const;

const DE_TAINA = [
  'Passar a fibra do escritório',
  'Rua Jacuí, 2100, Renascença',
  -19.8952,
  -43.9361,
  '13:00',
  '17:00',
  '14:00',
] as const;

/** What was sold for each of these jobs, in their order. */
const VENDIDO: readonly Pedido[] = [
  { 'Disjuntor tripolar': 1, 'Cabo flexível 6': 3, 'Visita técnica': 1 },
  { Balun: 2, 'Manutenção preventiva de CFTV': 1 },
  { 'Cabo flexível 2,5': 20, 'Disjuntor bipolar': 1, 'Passagem de cabo': 2 },
  { 'Limpeza de módulos': 16 },
  { 'Conector óptico': 2, 'Passagem de cabo': 2, 'Fusão de fibra': 2 },
];

function agendar(
  { armazem, gravar, clientes, itens }: Demo,
  tecnico: { id: number; nome: string },
  i: number,
  dados: (typeof DIA_DE_CICERO)[number] | typeof DE_TAINA,
) {
  const [titulo, endereco, latitude, longitude, janela_inicio, chegada_ate, janela_fim] = dados;
  const cliente = escolher(clientes, 40 + i);
  const vendidas = emLinhas(itens, escolher(VENDIDO, i));
  const comum = {
    titulo,
    cliente_id: cliente.id,
    cliente_nome: cliente.nome,
    cliente_telefone: cliente.celular,
    tecnico_id: tecnico.id,
    duracao_prevista_min: 60,
    criado_em: momento(-3, '12:00'),
  };
  const os = gravar('os', {
    ...comum,
    numero: numeroLivreDeOs(armazem, EMPRESA_DEMO),
    status: 'agendada',
    tecnico_nome: tecnico.nome,
    tipo: 'manutencao_corretiva',
    prioridade: 'normal',
    valor: somar(vendidas),
    valor_final: somar(vendidas),
    data_abertura: comum.criado_em,
    endereco,
    cidade: 'Belo Horizonte',
    estado: 'MG',
    latitude,
    longitude,
    data_prevista: dia(0),
    hora_prevista: janela_inicio,
    ...(i === 0 && {
      contato_nome: 'Seu Antônio',
      contato_telefone: '(31) 98700-1122',
      obs_interna: 'Entrar pela garagem.',
    }),
  });
  semearTarefasEItens(gravar, os.id, vendidas);
  const visita = gravar('agenda_visitas', {
    ...comum,
    origem_tipo: 'os',
    origem_id: os.id,
    local: endereco,
    auxiliares_json: '[]',
    status: dados === DE_TAINA ? 'a_caminho' : 'agendado',
    data: dia(0),
    dia_inteiro: 0,
    janela_inicio,
    chegada_ate,
    janela_fim,
  });
  return { os, visita };
}

/** Left the company eighteen minutes ago, and has driven two thirds of the way. */
function porNaEstrada({ armazem, gravar }: Demo, os: Registro, visita: Registro, destino: Coordenada) {
  const inicio = Date.now() - 18 * 60_000;
  const viagem = gravar('os_apontamentos', {
    os_id: os.id,
    visita_id: visita.id,
    tipo: 'deslocamento',
    origem: 'app',
    lat_inicio: SEDE.lat,
    lng_inicio: SEDE.lng,
    id_tecnico: os.tecnico_id,
    tecnico_nome: os.tecnico_nome,
    inicio: new Date(inicio).toISOString(),
    expira_em: new Date(vencimentoDe(inicio)).toISOString(),
  });
  const pontos = Array.from({ length: 9 }, (_, i) => ({
    lat: SEDE.lat + ((destino.lat - SEDE.lat) * i) / 12,
    lng: SEDE.lng + ((destino.lng - SEDE.lng) * i) / 12 + Math.sin(i / 2.5) * 0.004,
    precisao_m: 14,
    registrado_em: new Date(inicio + i * 120_000).toISOString(),
  }));
  guardarPontos(armazem, EMPRESA_DEMO, viagem, pontos);
}

export function semearRotas(demo: Demo) {
  const { armazem, gravar, ordens, tecnicos } = demo;
  armazem.gravarAjuste(EMPRESA_DEMO, 'rota_config', {
    ...ROTA,
    lat_empresa: SEDE.lat,
    lng_empresa: SEDE.lng,
    rotulo_empresa: 'Rua dos Ipês, 210, Savassi',
  });
  for (const [i, { id }] of ordens.entries())
    gravar('os', {
      latitude: Number((SEDE.lat + Math.sin(i * 2.4) * 0.035).toFixed(4)),
      longitude: Number((SEDE.lng + Math.cos(i * 2.4) * 0.045).toFixed(4)),
      ...armazem.ler(EMPRESA_DEMO, 'os', id),
    });
  for (const [i, dados] of DIA_DE_CICERO.entries()) agendar(demo, escolher(tecnicos, 0), i, dados);
  const { os, visita } = agendar(demo, escolher(tecnicos, 1), DIA_DE_CICERO.length, DE_TAINA);
  porNaEstrada(demo, os, visita, { lat: DE_TAINA[2], lng: DE_TAINA[3] });
}
