import type { Page } from '@playwright/test';
import type { Servico } from '@service/servidor';
import { diaCivilISO, somarDias } from '@/core/datas';
import { diasDaSemana, somarMeses } from '@/features/agenda/calendario';
import { feriadoEm } from '@/negocio/agenda/feriados';
import { formatDatePT } from '@/ui/textos/formatos';
import { abrirAba, abrirDoMenu, abrirRota, botao, digitar, entrar, expect, opcao, responder, test } from './apoio';

/** A working Monday three months from now, on which the demo company has nothing. */
const SEGUNDA =
  ['15', '22']
    .map((dia) => diasDaSemana(somarMeses(diaCivilISO(), 3).slice(0, 8) + dia, 1)[0] ?? '')
    .find((dia) => !feriadoEm(dia)) ?? '';

const celula = (page: Page, dia: string) => botao(page, new RegExp(`^${formatDatePT(dia)},`));
const noServico = (servico: Servico, tabela: string, titulo: string) =>
  servico.armazem.listar(1, tabela).find((registro) => registro.titulo === titulo);

async function abrirOMes(page: Page) {
  await entrar(page);
  await page.getByRole('tab', { name: 'Agenda' }).click();
  await botao(page, 'Mês').click();
  for (let i = 0; i < 3; i++) await botao(page, 'Próximo mês').click();
}

const marcarVisita = (servico: Servico, visita: object) =>
  servico.armazem.gravar(1, 'agenda_visitas', {
    origem_tipo: 'avaliacao',
    status: 'agendado',
    data: SEGUNDA,
    duracao_prevista_min: 60,
    tecnico_id: 1,
    ...visita,
  });

test('an appointment survives registering its client; dragged on, its reminder follows; done, it is gone', async ({
  page,
  servico,
}) => {
  marcarVisita(servico, { titulo: 'Ver o telhado', janela_inicio: '08:00' });
  await abrirOMes(page);
  for (const dias of [4, 3, 2, 1, 0]) await celula(page, somarDias(SEGUNDA, dias)).click();
  await expect(page.getByText('Ver o telhado')).toBeVisible();
  await expect(page.getByText('Estimativa · 26h livres')).toBeVisible();

  // The phone books reminders for the next weeks only.
  await page.clock.setSystemTime(new Date(`${somarDias(SEGUNDA, -14)}T09:00`));
  await botao(page, 'Novo evento').click();
  await page.getByRole('menuitem', { name: 'Novo compromisso' }).click();
  await digitar(page, 'Título *', 'Medir o quadro');
  await botao(page, 'Aumentar hora').click();
  await botao(page, /^LEMBRETE/).click();
  await page.getByRole('radio', { name: '1 dia' }).click();
  await botao(page, /^CLIENTE E LOCAL/).click();
  await botao(page, 'Cadastrar novo cliente').click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await digitar(page, /^Nome completo/, 'Zélia Prado');
  await botao(page, /Salvar · Zélia/).click();
  await expect(page.getByLabel('Título *')).toHaveValue('Medir o quadro');
  await expect(botao(page, 'Tirar o cliente')).toBeVisible();
  await botao(page, 'Agendar compromisso').click();
  await expect(page.getByRole('dialog')).toBeHidden();

  const lembrete = () =>
    page.evaluate(() =>
      Object.values<{ corpo: string; data: string }>(JSON.parse(localStorage.getItem('lembretes') ?? '{}'))
        .filter(({ corpo }) => corpo === 'Medir o quadro')
        .map(({ data }) => new Date(data).toLocaleString('sv')),
    );
  await expect.poll(lembrete).toEqual([`${somarDias(SEGUNDA, -1)} 10:00:00`]);

  const terca = somarDias(SEGUNDA, 1);
  await page.getByText('Medir o quadro').hover();
  await page.mouse.down();
  await page.waitForTimeout(500); // the long press
  const { x = 0, y = 0 } = (await celula(page, terca).boundingBox()) ?? {};
  await page.mouse.move(x + 20, y + 20, { steps: 6 });
  await page.mouse.up();
  await expect.poll(lembrete).toEqual([`${SEGUNDA} 10:00:00`]);
  await celula(page, terca).click();
  await botao(page, 'Concluir Medir o quadro').click();
  await expect.poll(lembrete).toEqual([]);
  await expect
    .poll(() => noServico(servico, 'agenda_compromissos', 'Medir o quadro'))
    .toMatchObject({ data: terca, status: 'concluido', cliente_nome: 'Zélia Prado' });
});

test('a busy team takes an order all the same, and a visit is moved onto a taken time', async ({ page, servico }) => {
  servico.armazem.gravarAjuste(1, 'agenda_config', { modo_equipe: 'independente' });
  servico.armazem.gravar(1, 'os', { numero: '900', titulo: 'Portão', cliente_nome: 'Dona Zélia', status: 'aberta' });
  marcarVisita(servico, {
    titulo: 'Ver o telhado',
    janela_inicio: '08:00',
    chegada_ate: '10:00',
    duracao_prevista_min: 180,
  });
  await abrirOMes(page);
  await celula(page, SEGUNDA).click();
  await botao(page, /^A agendar/).click();
  await botao(page, /Dona Zélia/).click();
  for (const passo of ['hora', 'minutos', 'minutos']) await botao(page, `Aumentar ${passo}`).click();
  await page.getByRole('radio', { name: 'Uma equipe' }).click();
  await page.getByRole('radio', { name: /Ocupada até as 11h\.$/ }).click();
  await botao(page, 'Marcar com a Instalações').click();
  await responder(page, 'Conflito de horário', 'Agendar mesmo assim');
  await expect
    .poll(() => noServico(servico, 'agenda_visitas', 'Portão'))
    .toMatchObject({ janela_inicio: '10:30', tecnico_id: 1, auxiliares_json: [2, 3], equipe_id: 1 });

  await botao(page, 'Semana').click();
  await botao(page, '08:00 Ver o telhado').click();
  await botao(page, 'Mudar a data').click();
  await digitar(page, 'Início combinado', '1100');
  await botao(page, 'Salvar remarcação').click();
  await responder(page, 'Conflito de horário', 'Agendar mesmo assim');
  await expect(botao(page, '11:00 Ver o telhado')).toBeVisible();
  await expect
    .poll(() => noServico(servico, 'agenda_visitas', 'Ver o telhado'))
    .toMatchObject({ janela_inicio: '11:00', chegada_ate: '13:00' });

  const coluna = page.getByLabel(/^Horários de TER/);
  await coluna.click({ position: { x: 10, y: 54 * 2 + 20 } });
  await botao(page, 'Agendar às 09:30').click();
  await expect(page.getByRole('heading', { name: 'Novo compromisso' })).toBeVisible();
});

test("a time found for whoever is free keeps the order's technician, and holds for a client who was told any time", async ({
  page,
  servico,
}) => {
  servico.armazem.gravarAjuste(1, 'agenda_config', { modo_equipe: 'junta' });
  const os = servico.armazem.gravar(1, 'os', {
    numero: '900',
    titulo: 'Portão',
    cliente_nome: 'Dona Zélia',
    status: 'aberta',
    tecnico_id: 3,
  });
  marcarVisita(servico, { titulo: 'Portão', origem_tipo: 'os', origem_id: os.id, dia_inteiro: 1, tecnico_id: 3 });
  await entrar(page);
  await page.getByRole('tab', { name: 'Agenda' }).click();
  await botao(page, 'Novo evento').click();
  await page.getByRole('menuitem', { name: 'Próximo horário livre' }).click();
  await opcao(page, 'OS 900 · Dona Zélia').click();
  await expect(opcao(page, 'OS 900 · Dona Zélia')).toBeChecked();
  await botao(page, /Janela de 60 min/)
    .last()
    .click();
  await expect(page.getByRole('radio', { name: 'Valdir Moreira' })).toBeChecked();
  await botao(page, 'Agendar').click();
  await expect
    .poll(() => noServico(servico, 'agenda_visitas', 'Portão'))
    .toMatchObject({ tecnico_id: 3, dia_inteiro: 0, janela_inicio: expect.stringMatching(/^\d\d:\d\d$/) });
});

test('opened by another screen, the agenda first learns what this user may do, and the company’s settings', async ({
  page,
  servico,
}) => {
  const { armazem } = servico;
  const cicero = armazem.listar(1, 'usuarios').find(({ email }) => email === 'cicero@demo.com.br');
  // His modules alone would not let him move a visit: the service does.
  armazem.gravar(1, 'usuarios', { ...cicero, escopos: { os: 'assigned', agenda: 'own' } });
  armazem.gravarAjuste(1, 'agenda_config', { duracao_padrao_min: 120 });
  const os = armazem.gravar(1, 'os', {
    numero: '900',
    titulo: 'Portão',
    status: 'aberta',
    tecnico_id: 1,
    data_prevista: `${SEGUNDA}T14:00:00`,
  });
  marcarVisita(servico, { titulo: 'Portão', origem_tipo: 'os', origem_id: os.id, janela_inicio: '14:00' });
  await entrar(page, 'cicero@demo.com.br');
  await abrirDoMenu(page, /^Central de operações/);
  await abrirAba(page, 'Atendimentos');
  await botao(page, /^Portão/).click();
  await botao(page, /Reagendar/).click();
  await expect(page.getByRole('heading', { name: 'Remarcar visita' })).toBeVisible();

  await page.reload();
  await botao(page, 'Criar novo').click();
  await page.getByText('Novo compromisso', { exact: true }).click();
  await expect(opcao(page, '2h')).toBeChecked();
});

test('settings that were opened before the first data came show them when they come', async ({ page, servico }) => {
  servico.armazem.gravarAjuste(1, 'agenda_config', { modo_equipe: 'junta' });
  let soltar = () => {};
  const chegada = new Promise<void>((resolve) => {
    soltar = resolve;
  });
  await page.route(/\/sync\b/, (rota) => chegada.then(() => rota.continue()));
  await entrar(page);
  await abrirRota(page, 'AgendaConfig');
  await expect(opcao(page, /^Trabalho sozinho/)).toBeChecked();
  soltar();
  await expect(opcao(page, /^Uma equipe trabalha junta/)).toBeChecked();
});
