import type { Page } from '@playwright/test';
import { dia } from '@service/base/dias';
import type { Servico } from '@service/servidor';
import { abrirRota, botao, digitar, entrar, expect, sincronizar, texto } from './apoio';
import { test } from './relogio';

const SEDE = { latitude: -19.9386, longitude: -43.9355 };

async function abrirRotaDoDia(page: Page, email: string) {
  await entrar(page, email);
  await sincronizar(page);
  await abrirRota(page, 'RotaDia');
}

/** Leaves Cícero the demo's four stops of today, and gives them by their time. */
function paradasDeHoje({ armazem }: Servico) {
  const suas = armazem.buscar(1, 'agenda_visitas', dia(0)).filter(({ tecnico_id }) => tecnico_id === 1);
  const daRota = suas.filter(({ local }) => /Sion|Paraíso|Ouro Preto|Castelo/.test(String(local)));
  for (const visita of suas)
    if (!daRota.includes(visita)) armazem.gravar(1, 'agenda_visitas', { ...visita, data: dia(9) });
  return daRota;
}

const irAoDia = async (page: Page, hora: string) =>
  page.clock.install({ time: new Date(`${dia(0)}T${hora}:00-03:00`) });

test.describe('with the location allowed', () => {
  test.use({ geolocation: SEDE, permissions: ['geolocation'] });

  test('a technician who is late is asked once, pauses, drives on and arrives', async ({
    page,
    context,
    servico,
    acertarRelogios,
  }) => {
    const [visita] = paradasDeHoje(servico);
    await irAoDia(page, '10:14');
    // The service and the positions keep that time too: late in the day, they would find this travel expired.
    await acertarRelogios(`${dia(0)} 10:14`);
    await page.addInitScript(() => {
      Object.defineProperty(GeolocationPosition.prototype, 'timestamp', { get: () => Date.now() });
    });
    await abrirRotaDoDia(page, 'cicero@demo.com.br');
    await botao(page, 'Iniciar rota').click();
    await expect(texto(page, /O atendimento está 1h1\d depois do combinado/)).toBeVisible();
    await botao(page, 'Continuar atendimento').click();
    await botao(page, /^Marcar a caminho/).click();
    await expect(texto(page, 'A caminho — registrado na OS')).toBeVisible();
    await expect(texto(page, /^Chegada ~10:/)).toBeVisible();
    await expect(texto(page, /Previsão de atraso: \d+ min \(09:00\)/)).toBeVisible();

    await botao(page, 'Pausar rota').click();
    await botao(page, 'Continuar rota').click();
    await botao(page, /^Marcar a caminho/).click();
    await expect(texto(page, 'A caminho — registrado na OS')).toBeVisible();

    await context.setGeolocation({ latitude: -19.9496, longitude: -43.9301 });
    await page.getByRole('dialog').getByRole('button', { name: 'Confirmar chegada' }).click();
    await expect(texto(page, 'Chegada registrada. Abra a OS para iniciar o serviço.')).toBeVisible();
    await expect(texto(page, 'Falar com: Seu Antônio')).toBeVisible();
    await expect.poll(() => servico.armazem.ler(1, 'agenda_visitas', Number(visita?.id))?.status).toBe('em_execucao');
    await expect
      .poll(() => servico.armazem.filhos(1, 'os_apontamentos', [Number(visita?.origem_id)]))
      .toMatchObject([{ fim: expect.any(String) }]);
  });
});

test('with the location refused, the outside map still opens', async ({ page, servico }) => {
  paradasDeHoje(servico);
  await irAoDia(page, '07:00');
  await page.addInitScript(() => {
    window.open = (endereco) => {
      document.body.dataset.aberto = String(endereco);
      return null;
    };
  });
  await abrirRotaDoDia(page, 'cicero@demo.com.br');
  await botao(page, 'Iniciar rota').click();
  await expect(texto(page, 'Permita a localização para iniciar a navegação.')).toBeVisible();
  await botao(page, 'Abrir esta parada no Google Maps').click();
  await expect(page.locator('body')).toHaveAttribute('data-aberto', /-19\.9497%2C-43\.9301.*navigate/);
});

test('a manager compares, accepts the delay by name and applies; a late answer is not shown', async ({
  page,
  servico,
}) => {
  const [, longe, perto] = paradasDeHoje(servico);
  servico.armazem.gravar(1, 'agenda_visitas', { ...longe, chegada_ate: '12:00' });
  await abrirRotaDoDia(page, 'helena@demo.com.br');
  await botao(page, 'Iniciar rota').waitFor();
  const escolher = async (nome: string) => {
    await botao(page, 'Escolher técnico da rota').click();
    await botao(page, nome).click();
  };
  servico.falhas.preparar({ caminho: '/rota-dia/contexto', tipo: 'demorar', ms: 2500 });
  const atrasada = page.waitForResponse(/contexto.*tecnico_id=2/);
  await escolher('Tainá Ribeiro');
  await escolher('Cícero Batista');
  await atrasada;
  await expect(texto(page, 'Rua Pium-í, 640, Sion')).toBeVisible();

  await botao(page, 'Planejar e comparar rotas').click();
  await page.getByRole('radio', { name: 'Outro endereço' }).last().click();
  await digitar(page, 'Destino final', 'pampulha');
  await botao(page, /^Lagoa da Pampulha/).click();
  await expect(texto(page, 'Ponto selecionado.')).toBeVisible();
  await page.getByRole('radio', { name: /Só avisar/ }).click();
  await botao(page, 'Calcular e comparar').click();
  await expect(botao(page, 'Aplicar sequência')).toBeDisabled();
  await page.getByRole('checkbox', { name: 'Aceito este atraso' }).click();
  await botao(page, 'Aplicar sequência').click();
  await botao(page, 'Aplicar').click();
  await expect(botao(page, /^Navegar até/).nth(1)).toHaveAccessibleName(`Navegar até ${perto?.cliente_nome}`);
  await expect(texto(page, 'Compare antes de decidir')).toBeHidden();
});

test('the team map shows who is on the way, and says when his order is not on the phone yet', async ({
  page,
  servico,
}) => {
  await entrar(page, 'helena@demo.com.br');
  await sincronizar(page);
  const { armazem } = servico;
  const os = armazem.gravar(1, 'os', { numero: 'OS-900', titulo: 'Chamado urgente', status: 'aberta' });
  const inicio = new Date().toISOString();
  armazem.gravar(1, 'os_apontamentos', {
    os_id: os.id,
    tipo: 'deslocamento',
    id_tecnico: 3,
    tecnico_nome: 'Valdir',
    inicio,
  });
  await page.route('**/api/app/sync*', (rota) => rota.abort());
  await abrirRota(page, 'LocalizacaoEquipe');
  await expect(texto(page, '2 pessoas a caminho')).toBeVisible();
  await botao(page, /sem posição ainda/).click();
  await expect(texto(page, 'Atendimento não disponível no aparelho')).toBeVisible();
});
