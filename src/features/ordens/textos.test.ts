import { expect, test } from 'vitest';
import { modelosPara } from './checklist/modelos';
import { etapasDaEntrega, resumoDaEntrega } from './detalhe/conclusao/etapas';
import { type Historia, linhaDoTempo, resumoDoTrabalho } from './detalhe/historico/linhaDoTempo';
import { sugestoesDeTipo } from './equipamentos/tipos';
import { handleClienteChange, NOVA_OS, usarEnderecoDoCliente } from './formulario/formulario';
import { ehDoAutor } from './notas/comentarios';
import { buildHTML } from './relatorio/documento';

test("correcting the client replaces the first one's address and keeps what was typed", () => {
  const a = {
    id: 1,
    nome: 'A',
    tipo: 'pf',
    telefone: '1',
    endereco: 'Rua A',
    numero: '1',
    complemento: 'Fundos',
    bairro: 'Sul',
  };
  const b = { id: 2, nome: 'B', tipo: 'pf', celular: '2', endereco: 'Rua B', numero: '2', bairro: 'Norte' };
  const comA = { ...NOVA_OS, ...handleClienteChange(NOVA_OS, a), exec_numero: '99' };
  const semNinguem = { ...comA, ...handleClienteChange(comA, null) };
  expect({ ...semNinguem, ...handleClienteChange(semNinguem, b) }).toMatchObject({
    cliente_telefone: '2',
    endereco: 'Rua B',
    exec_numero: '99',
    exec_complemento: '',
    bairro: 'Norte',
  });
  expect(usarEnderecoDoCliente({ ...b, latitude: 0, longitude: null })).toMatchObject({
    latitude: null,
    longitude: null,
  });
});

const as = (hora: string) => new Date(`2025-03-04T${hora}:00`).toISOString();
const NADA: Historia = { os: {}, trechos: [], equipe: [], comentarios: [], fotos: [], equipamentos: [] };

test('the timeline tells the day in local time and in order', () => {
  const quem = { tecnico_nome: 'Técnico' };
  const historia: Historia = {
    ...NADA,
    os: { status: 'concluida', tecnico_nome: 'ana ruziv', data_prevista: '2025-03-04', hora_prevista: '08:30:00' },
    trechos: [
      { ...quem, tipo: 'trabalho', inicio: as('10:30'), fim: as('11:20'), horas_calc: 0.83 },
      { ...quem, tipo: 'trabalho', inicio: as('08:45'), fim: as('10:00'), horas_calc: 1.25 },
      {
        ...quem,
        tipo: 'deslocamento',
        inicio: as('08:10'),
        fim: as('08:40'),
        horas_calc: 0.5,
        distancia_m: 12_500,
        chegada_origem: 'geofence_confirmada',
      },
    ],
    fotos: [null, 'antes', 'depois'].map((categoria) => ({ categoria, criado_em: as('08:50') })),
  };
  expect(linhaDoTempo(historia).map(({ hora, texto }) => `${hora} ${texto}`)).toEqual([
    '08:10 Ana saiu para o local',
    '08:30 Agendada para este horário',
    '08:40 Ana confirmou a chegada pelo aviso de proximidade, 30 min e 12,5 km',
    '08:45 Ana iniciou o atendimento',
    '08:50 3 fotos adicionadas (antes)',
    '10:00 Ana encerrou um trecho de serviço',
    '10:30 Ana retomou o atendimento',
    '11:20 Ana finalizou o serviço',
  ]);
  expect(resumoDoTrabalho(historia)).toBe('ana trabalhou 2 h 5 min e dirigiu 30 min (12,5 km) nesta OS.');
  expect(resumoDoTrabalho(NADA)).toBe('');
});

test("the delivery's steps: the phone's own, or the service's with the equipment once", () => {
  const tarefas = [
    { concluido: 1, obrigatorio: 0 },
    { concluido: 0, obrigatorio: 1 },
  ];
  const registrado = { os: { assinado_em: null, assinado_por: null }, tarefas, fotos: [1], equipamentos: [] };
  const locais = etapasDaEntrega(registrado);
  expect(locais[0]?.detalhe).toBe('1 de 2 feitas; 1 obrigatória antes de concluir');
  expect(resumoDaEntrega(locais, false).texto).toBe(
    'Falta 1 obrigatória. As outras 2 que faltam são recomendação: não impedem encerrar.',
  );
  expect(resumoDaEntrega(locais, true).texto).toBe('3 passos sem registro');
  const semObrigatoria = { ...registrado, tarefas: tarefas.map((tarefa) => ({ ...tarefa, obrigatorio: 0 })) };
  expect(resumoDaEntrega(etapasDaEntrega(semObrigatoria), false).texto).toBe(
    'Pronto para entregar. 3 recomendações em aberto, que não impedem.',
  );

  const fotos = { chave: 'fotos', titulo: 'Fotos', obrigatorio: true };
  const comLocal = etapasDaEntrega(registrado, [fotos]);
  expect(comLocal.map(({ chave }) => chave)).toEqual(['fotos', 'equip']);
  expect(resumoDaEntrega(comLocal, false).texto).toBe(
    'Falta 1 obrigatória. A outra que falta é recomendação: não impedem encerrar.',
  );
  expect(etapasDaEntrega(registrado, [{ chave: 'equipamentos', titulo: 'Equipamentos' }])).toHaveLength(1);
  const assinada = { ...registrado, os: { assinado_em: '2030-05-02T13:00:00Z', assinado_por: 'Rui' } };
  expect(etapasDaEntrega(assinada, [{ chave: 'assinatura', titulo: 'Assinatura', acao: 'Coletar' }])).toContainEqual(
    expect.objectContaining({ feito: true, detalhe: 'Coletada, Rui', acao: 'Ver' }),
  );
});

test('the report escapes every text, keeps internal ones out, and names photo groups only when there are several', () => {
  const os = {
    cliente_nome: '<b>Ana</b>',
    obs_interna: 'segredo',
    notas_tecnico: 'segredo',
    assinatura_img: '" onerror="x',
  };
  const foto = (categoria: string | null) => ({ categoria, uri: 'data:image/jpeg;base64,AA' });
  const simples = buildHTML(os, [], [], 'A & B', [foto('antes')]);
  expect(simples).toContain('&lt;b&gt;Ana&lt;/b&gt;');
  expect(simples).not.toMatch(/segredo|" onerror|Antes do serviço|Financeiro|Checklist de Execução/);
  const fotos = [null, 'depois', 'antes', 'antes', 'antes', 'antes'].map(foto);
  const completo = buildHTML(os, [], [], 'A & B', fotos);
  expect(completo).toMatch(/Antes do serviço.+Após a conclusão.+Fotos do serviço/);
  expect(completo.match(/base64,AA/g)).toHaveLength(6);
  const semPreco = { descricao: 'Tomada', quantidade: 2, unidade: 'un', preco_unitario: 0, total: 0 };
  expect(buildHTML(os, [], [semPreco], 'A & B')).toMatch(/Tomada(?!.*R\$)/s);
  const brinde = { ...semPreco, preco_unitario: 15 };
  expect(buildHTML(os, [], [brinde], 'A & B')).toMatch(/R\$\s15,00.*R\$\s0,00/s);
});

test("suggestions: each type of equipment once, and the order's own template first", () => {
  expect(sugestoesDeTipo(['Câmera', 'câmera', ' camera ', 'equipamento', '', 'nvr'].map((tipo) => ({ tipo })))).toEqual(
    ['Câmera', 'NVR/DVR'],
  );
  expect(modelosPara('vistoria').slice(0, 2)).toEqual(['vistoria', 'instalacao']);
  expect(modelosPara('constructor')).toHaveLength(5);
});

test("a namesake's comment is not one's own", () => {
  const comentarios = [7, 8, null].map((autor_id) => ({ autor_id, autor_nome: 'Ana' }));
  expect(comentarios.map((comentario) => ehDoAutor(comentario, { id: 7, nome: 'Ana' }))).toEqual([true, false, true]);
});
