/*
 * Fills the demo with warranties, their items and installed equipment, taken from two tables of
 * tuples. The tables hold dates as offsets in days, so the examples keep their place around today
 * whenever they are seeded: some over, some about to end, some with months to go. `semearPosVenda`
 * resolves offsets and clients while it stores the rows.
 */
import { dia, momento } from '@service/base/dias';
import type { Demo } from '@service/demo/elenco';
import { escolher } from '@service/demo/semeador';

/** Client, first and last day from today, what is covered for how many months, and a status other than active. */
const GARANTIAS: readonly (readonly [number, number, number, readonly (readonly [string, number])[], string?])[] = [
  [20, -183, 0, [['Higienização de split', 6]]],
  [
    4,
    -350,
    15,
    [
      ['Câmera dome 2 MP interna', 12],
      ['Instalação de câmera', 6],
    ],
  ],
  [11, -120, 62, [['Passagem de cabo (ponto)', 6]]],
  [
    21,
    -60,
    305,
    [
      ['Gravador digital 16 canais', 12],
      ['Configuração de gravador e acesso remoto', 6],
    ],
  ],
  [
    12,
    -20,
    345,
    [
      ['Inversor solar 5 kW monofásico', 12],
      ['Projeto e homologação solar', 6],
    ],
  ],
  [26, -90, 275, [['Ar-condicionado split 24.000 BTU/h inverter', 12]], 'acionada'],
  [7, -400, -35, [['Quadro de distribuição 24 módulos', 12]]],
];

/** Client, type, model, maker, place, and from today: the installation, the end of the warranty, the next maintenance. */
const EQUIPAMENTOS: readonly (readonly [
  number,
  string,
  string,
  string,
  string,
  number,
  number | null,
  number | null,
])[] = [
  [0, 'camera', 'Câmera bullet 2 MP infravermelho 20 m', 'Visora', 'Portão da garagem', -300, 65, 20],
  [0, 'dvr', 'Gravador digital 8 canais', 'Visora', 'Escritório, dentro do armário', -300, 65, null],
  [0, 'nobreak', 'Nobreak 1200 VA', 'Fonte Certa', 'Escritório', -820, -90, -12],
  [20, 'controle_acesso', 'Leitor facial com catraca', 'Entrada Livre', 'Hall do bloco A', -45, 320, 45],
  [20, 'interfone', 'Central de interfone IP', 'Entrada Livre', 'Portaria', -45, 320, null],
  [26, 'rede', 'Switch 24 portas PoE', 'Malha', 'Sala técnica', -150, null, null],
];

/** What the company answers for after the work: warranties, and equipment installed at clients. */
export function semearPosVenda({ gravar, clientes }: Demo) {
  // The fifth element is optional: a row without it is 'ativa', and only the row that names
  // 'acionada' differs.
  for (const [quem, inicio, fim, itens, status = 'ativa'] of GARANTIAS) {
    const cliente = escolher(clientes, quem);
    // Stored before its items, which need its id.
    const garantia = gravar('garantias', {
      cliente_id: cliente.id,
      cliente_nome: cliente.nome,
      status,
      data_inicio: dia(inicio),
      data_fim: dia(fim),
      observacoes: 'Vale para defeitos de fabricação e de instalação. Guarde este certificado.',
      atualizado_em: momento(inicio, '15:00'),
    });
    // The item with the longest term ends together with the warranty, and shorter ones end 30 days
    // earlier for each month of difference. In the row with days -350 and 15, the 12-month item
    // ends at 15 and the 6-month one at 15 - 6 * 30 = -165, so one term is over while the other
    // still runs.
    const maior = Math.max(...itens.map(([, meses]) => meses));
    for (const [descricao, meses] of itens)
      gravar('garantia_itens', {
        garantia_id: garantia.id,
        descricao,
        tipo: meses === 12 ? 'produto' : 'servico',
        meses,
        data_fim: dia(fim - (maior - meses) * 30),
        tem_garantia: 1,
      });
  }
  // The serial number is derived from the row, so each seeding gives the same one: type 'nobreak'
  // with the 15 characters of 'Nobreak 1200 VA' gives NOB and 4021 + 555, that is NOB4576. A null
  // offset stays null and means that there is no such date, as for the switch, which then has no
  // warranty end.
  for (const [quem, tipo, modelo, fabricante, local_instalacao, instalado, garantia, manutencao] of EQUIPAMENTOS)
    gravar('equipamentos_instalados', {
      id_cliente: escolher(clientes, quem).id,
      tipo,
      modelo,
      fabricante,
      local_instalacao,
      numero_serie: `${tipo.slice(0, 3).toUpperCase()}${4021 + modelo.length * 37}`,
      data_instalacao: dia(instalado),
      garantia_ate: garantia === null ? null : dia(garantia),
      proxima_manutencao: manutencao === null ? null : dia(manutencao),
      tecnico_nome: 'Cícero Batista',
      status: 'ativo',
      criado_em: momento(instalado, '18:00'),
      atualizado_em: momento(instalado, '18:00'),
    });
}
