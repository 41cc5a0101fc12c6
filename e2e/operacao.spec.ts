import type { Page } from '@playwright/test';
import { diaCivilISO, somarDias } from '@/core/datas';
import { formatDatePT } from '@/ui/textos/formatos';
import { abrirDoMenu, botao, digitar, entrar, expect, opcao, responder, test } from './apoio';

const aba = (page: Page, name: string) => page.getByRole('tab', { name, exact: true });
const abrirCentral = (page: Page) => abrirDoMenu(page, /^Central de operações/);

test('a late visit is moved from the queue, one whose technician has left gets another, and a double booking shows in the distribution', async ({
  page,
  servico: { armazem },
}) => {
  const hoje = diaCivilISO();
  const [ana, beto] = ['Ana', 'Beto'].map((nome) => armazem.gravar(1, 'tecnicos', { nome, ativo: 1 }).id);
  const marcar = (titulo: string, campos: object) =>
    armazem.gravar(1, 'agenda_visitas', {
      titulo,
      origem_tipo: 'manual',
      status: 'agendado',
      data: hoje,
      tecnico_id: ana,
      janela_inicio: '10:00',
      duracao_prevista_min: 60,
      ...campos,
    }).id;
  const saiu = armazem.gravar(1, 'tecnicos', { nome: 'Caio', ativo: 0 }).id;
  const semDono = marcar('Cerca', { tecnico_id: saiu, janela_inicio: '16:00' });
  const esquecida = marcar('Portão', { data: somarDias(hoje, -1) });
  marcar('Poste norte', {});
  marcar('Poste sul', { tecnico_id: beto, auxiliares_json: `[${ana}]` });
  await entrar(page);
  await abrirCentral(page);

  const mesmoAssim = botao(page, /mesmo assim/i); // these days may be nobody's working days
  await page.addLocatorHandler(mesmoAssim, () => mesmoAssim.click());
  await botao(page, /^Definir: Cerca/).click();
  await opcao(page, 'Beto').click();
  await botao(page, 'Salvar remarcação').click();
  await expect(botao(page, /^Definir: Cerca/)).toBeHidden();
  await expect.poll(() => armazem.ler(1, 'agenda_visitas', semDono)?.tecnico_id).toBe(beto);

  await botao(page, /^Remarcar: Portão/).click();
  // "Back" as the calendar begins to rise closes the calendar, and not the sheet beneath it.
  await botao(page, /^Selecionar data/).evaluate((campo: HTMLElement) => {
    campo.click();
    history.back();
  });
  await botao(page, /^Selecionar data/).click();
  const amanha = somarDias(hoje, 1);
  if (amanha.slice(0, 7) !== somarDias(hoje, -1).slice(0, 7)) await botao(page, 'Próximo mês').click();
  await botao(page, formatDatePT(amanha)).click();
  await botao(page, 'Salvar remarcação').click();
  await expect(botao(page, /^Remarcar: Portão/)).toBeHidden();
  await expect.poll(() => armazem.ler(1, 'agenda_visitas', esquecida)?.data, { timeout: 15_000 }).toBe(amanha);

  await aba(page, 'Distribuição').click();
  await digitar(page, 'Buscar atendimento na distribuição', 'poste');
  await expect(page.getByText('Possível sobreposição de equipe')).toHaveCount(2);
});

test('the list follows a trip, returns from an order, and gets back one whose delete was refused', async ({
  page,
  servico: { armazem },
}) => {
  armazem.gravar(1, 'os', { numero: 'OS-0900-2030', titulo: 'Cerca', cliente_nome: 'JOÃO DA VURA', status: 'aberta' });
  await page.route('**/push', (rota) => {
    const erros = rota
      .request()
      .postDataJSON()
      .map(({ queue_id }: { queue_id: number }) => ({
        queue_id,
        erro: 'Esta OS tem recibo.',
      }));
    return rota.fulfill({ json: { ok: true, synced: [], erros } });
  });
  await entrar(page);
  await abrirCentral(page);
  await page.clock.install();
  await page.clock.pauseAt(Date.now() + 60_000); // the list waits for the trips only so long
  const comViagens = page.evaluate(
    () =>
      new Promise((pronto) => {
        const olhar = () =>
          document.querySelector('[aria-label="Buscar ordem de serviço"]') &&
          pronto(document.body.textContent.includes('A CAMINHO AGORA'));
        new MutationObserver(olhar).observe(document.body, { childList: true, subtree: true });
      }),
  );
  await aba(page, 'Atendimentos').click();
  expect(await comViagens, 'what comes later would push the list away from under a finger').toBe(true);
  await page.clock.resume();
  await expect(page.getByText(/^Chegada prevista/)).toBeVisible();
  await botao(page, 'Ver no mapa').click();
  await botao(page, 'Voltar').last().click();

  for (const viagem of armazem.listar(1, 'os_apontamentos').filter(({ fim }) => !fim))
    armazem.gravar(1, 'os_apontamentos', { ...viagem, fim: new Date().toISOString() });
  await digitar(page, 'Buscar ordem de serviço', 'joão da vura');
  await expect(page.getByText('1 OS encontrada')).toBeVisible();
  const linha = botao(page, 'Cerca, João da Vura, Aberta, OS 0900-2030, sem técnico');
  await linha.click();
  await botao(page, 'Mais ações da OS').waitFor();
  await botao(page, 'Voltar').last().click();
  await expect(linha).toBeVisible();
  await expect(page.getByText(/^A CAMINHO AGORA/)).toBeHidden();

  await linha.click({ delay: 600 });
  await botao(page, 'Excluir OS').click();
  await responder(page, 'Excluir OS', 'Excluir');
  await expect(page.getByText('Você está vendo só: busca "joão da vura".')).toBeVisible();
  await expect(async () => {
    await aba(page, 'Fila').click();
    await aba(page, 'Atendimentos').click();
    await digitar(page, 'Buscar ordem de serviço', 'cerca');
    await expect(linha).toBeVisible({ timeout: 3000 });
  }).toPass();
  await botao(page, 'Seu acesso e configurações da operação').click();
  await botao(page, /^Revisar alterações pendentes/).click();
  await expect(page.getByText(/Esta OS tem recibo\./)).toBeVisible();
});
