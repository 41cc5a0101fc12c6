/** Opening a month (marks, capacity, one day) must cost little more than reading that month's rows. */
import { somarDias } from '@/core/datas';
import { abrirBanco } from '@/core/db/abrir';
import { initSchema } from '@/core/db/esquema';
import { osSemData } from '@/features/agenda/agendar/ordens';
import { capacidadePorDia } from '@/features/agenda/capacidade';
import { carregarEventos } from '@/features/agenda/eventos';
import { lerMarcas } from '@/features/agenda/mes/marcas';
import { conferirRazao, medianas } from './apoio/medida';
import { encherBanco } from './apoio/volume';

const dia = (n: number) => somarDias('2030-01-01', n % 500);
const DE = '2030-06-01';
const ATE = '2030-06-30';
const DIA = '2030-06-12';

const bd = await abrirBanco(':memory:');
await initSchema(bd);
await encherBanco(bd, 'os', 5000, (n) => ({
  server_id: n + 1,
  status: n % 3 ? 'concluida' : 'agendada',
  data_prevista: dia(n),
}));
await encherBanco(bd, 'agenda_visitas', 10_000, (n) => ({
  origem_tipo: 'os',
  origem_id: (n % 5000) + 1,
  titulo: `Visita ${n}`,
  data: dia(n),
  janela_inicio: `1${n % 8}:00`,
  duracao_prevista_min: 60,
  tecnico_id: 1 + (n % 8),
}));
const { mes, leitura } = await medianas({
  mes: () =>
    Promise.all([lerMarcas(bd, DIA, DIA), capacidadePorDia(bd, DE, ATE), carregarEventos(bd, DIA, DIA), osSemData(bd)]),
  leitura: async () => [
    await bd.getAllAsync('SELECT * FROM agenda_visitas WHERE data BETWEEN ? AND ?', [DE, ATE]),
    await bd.getAllAsync('SELECT * FROM os WHERE data_prevista BETWEEN ? AND ?', [DE, ATE]),
  ],
});
conferirRazao(
  'A month of the agenda, 10,000 visits and 5,000 orders',
  mes,
  { nome: 'a bare read of its rows', ms: leitura },
  4,
);
