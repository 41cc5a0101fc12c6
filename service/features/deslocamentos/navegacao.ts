/*
 * Decides whether navigation to a stop may start or resume, records the arrival time announced for
 * a travel, and writes ready-made messages to the customer. The routes share no variables, only
 * the store. The last destination granted is kept per user, and resuming works only for that one.
 * The announced arrival is kept per travel and is read by the team's list of open travels.
 */
import { dia } from '@service/base/dias';
import { exigir, lerDoUsuario } from '@service/base/direitos';
import { encerradoNaAgenda, osEncerrada } from '@service/base/estados';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { diaCivilISO } from '@/core/datas';
import { temCoordenada } from '@/core/distancias';
import { fmt } from '@/ui/textos/formatos';
import { linkWhatsApp } from '@/ui/textos/links';
import { primeiroNome } from '@/ui/textos/nomes';
import { listarViagens } from './viagens';

/** New routes to one stop in a day: each costs a request to the map service. */
const ROTAS_POR_DIA = 20;

/**
 * The values quando, previsao and avaliacao are clauses that bring their own leading space or are
 * empty, so the templates attach them directly to the word before.
 */
type Dados = Record<'cliente' | 'empresa' | 'quando' | 'previsao' | 'avaliacao', string>;

/**
 * In a Map an unknown type finds nothing, not even names that a plain object inherits, and the
 * message route then answers `ok: false`.
 */
const MENSAGENS = new Map<unknown, (dados: Dados) => string>([
  ['confirmar', (d) => `Oi, ${d.cliente}! Aqui é da ${d.empresa}. Podemos confirmar a nossa visita${d.quando}?`],
  ['a_caminho', (d) => `Oi, ${d.cliente}! Já estou a caminho do seu endereço.${d.previsao}`],
  ['atraso', (d) => `Oi, ${d.cliente}! Vou me atrasar um pouco.${d.previsao} Tudo bem para você?`],
  ['concluido', (d) => `Oi, ${d.cliente}! Serviço finalizado.${d.avaliacao} Obrigado pela confiança! — ${d.empresa}`],
]);

export const rotasDeNavegacao: Rotas = ({ app, armazem }) => {
  app.post('/api/app/navegacao/destino', async (c) => {
    const conta = c.get('conta');
    const { os_id, visita_id, lat, lng, data, retomar } = await c.req.json();
    if (!temCoordenada({ lat, lng })) throw new ErroDoServico(422, 'Informe a posição do destino.');
    const os = os_id ? lerDoUsuario(armazem, conta, 'os', os_id) : undefined;
    // In the day check below, the visit's own date outranks the `data` that was sent. With neither
    // of them the check passes.
    const visita = visita_id ? armazem.ler(conta.empresa, 'agenda_visitas', Number(visita_id)) : undefined;
    const recusar = (erro: string, frase: string) => new ErroDoServico(409, frase, { erro });
    // The phone may live in this machine's time zone, or in the company's.
    if (![undefined, dia(0), diaCivilISO()].includes(visita?.data ?? data ?? undefined))
      throw recusar('agendamento_outro_dia', 'O atendimento é de outro dia.');
    if (osEncerrada(os?.status) || encerradoNaAgenda(visita?.status))
      throw recusar('atendimento_encerrado', 'O atendimento já foi encerrado.');

    // Identifies a destination by user, day, ids and coordinates, so changed coordinates or a new
    // day make it a different one with its own count. JSON writes undefined in an array as null,
    // so a left-out id and a null one are the same.
    const destino = JSON.stringify([conta.id, dia(0), os_id, visita_id, lat, lng]);
    if (retomar && armazem.lembrar(conta.empresa, `navegacao:${conta.id}`) !== destino)
      throw recusar('sessao_indisponivel', 'Não há navegação para retomar.');
    // Taking the next number is the counting itself, so a refused attempt uses one up too.
    // Resuming stops at `!retomar` and is not counted.
    if (!retomar && armazem.proximo(`navegacao:${destino}`) > ROTAS_POR_DIA)
      throw recusar('limite_diario_atendimento', 'O limite de rotas para este atendimento foi atingido.');
    // Each user has one slot: after starting towards B, the earlier navigation to A can no longer
    // be resumed.
    armazem.anotar(conta.empresa, `navegacao:${conta.id}`, destino);
    return c.json({ ok: true });
  });

  app.post('/api/app/os/:id/eta', async (c) => {
    const conta = c.get('conta');
    const { segundos } = await c.req.json();
    // From 0 up to one day (86,400 s) in whole seconds; strings and fractions are refused as well.
    if (!Number.isInteger(segundos) || segundos < 0 || segundos > 86_400)
      throw new ErroDoServico(422, 'Informe os segundos.');
    // Only the user's own travel to this order counts, and only while it is open; otherwise
    // `exigir` stops the request before anything is saved.
    const viagem = listarViagens(armazem, conta.empresa).find(
      ({ os_id, id_usuario, fim }) => os_id === Number(c.req.param('id')) && id_usuario === conta.id && !fim,
    );
    exigir(viagem !== undefined);
    // Saved as a point in time and not as a duration, so it can be read later without knowing when
    // it was sent: 900 s announced at 10:00 is 10:15.
    armazem.anotar(conta.empresa, `eta:${viagem?.id}`, new Date(Date.now() + segundos * 1000).toISOString());
    return c.json({ ok: true });
  });

  app.get('/api/app/os/:id/mensagem', (c) => {
    const conta = c.get('conta');
    const os = lerDoUsuario(armazem, conta, 'os', c.req.param('id'));
    const { tipo, eta } = c.req.query();
    // Turns '14:30:00' into ' às 14:30'. It is used only inside `quando`, so an hour without a
    // planned date does not appear.
    const hora = os.hora_prevista ? ` às ${String(os.hora_prevista).slice(0, 5)}` : '';
    // With no name at all the fallback makes the greeting read "Oi, tudo bem!".
    const texto = MENSAGENS.get(tipo)?.({
      cliente: primeiroNome(String(os.contato_nome || os.cliente_nome || '')) || 'tudo bem',
      empresa: armazem.lerAjuste<{ nome: string }>(conta.empresa, 'empresa')?.nome ?? 'empresa',
      quando: os.data_prevista ? ` em ${fmt.date(String(os.data_prevista).slice(0, 10))}${hora}` : '',
      avaliacao: os.avaliacao_hash
        ? ` Conte como foi: ${new URL(`/avaliacao/os/${os.avaliacao_hash}`, c.req.url)}`
        : '',
      previsao: eta ? ` Devo chegar por volta de ${eta}.` : '',
    });
    if (!texto) return c.json({ ok: false });
    const cliente = armazem.ler(conta.empresa, 'clientes', Number(os.cliente_id));
    // The order's contact comes first, then the order's customer phone, then the customer's
    // record. Using `||` skips empty strings too. With no number the text is still returned, only
    // without the link.
    const telefone = os.contato_telefone || os.cliente_telefone || cliente?.celular || cliente?.telefone;
    return c.json({ ok: true, texto, whatsapp: telefone ? linkWhatsApp(String(telefone), texto) : null });
  });
};
