import {
  concluirCompromisso,
  lerCompromisso,
  removerCompromisso,
  salvarCompromisso,
} from '@/features/agenda/compromisso/compromissos';
import { abrirFormulario, formularioVazio } from '@/features/agenda/compromisso/formulario';
import { adicionarDia, removerDia } from '@/features/agenda/config/diasSemTrabalho';
import { lerParaEditar, salvar } from '@/features/agenda/editarConfiguracao';
import { carregarEquipes } from '@/features/agenda/equipes/equipes';
import { carregarEventos, encerrado, eventoDoCompromisso } from '@/features/agenda/eventos';
import { listarMembros, marcarDisponib, removerFalta, salvarMembro } from '@/features/agenda/gestao/membros';
import { reagendarPorDrag } from '@/features/agenda/remarcar/remarcar';
import { carregarTecnicos } from '@/features/agenda/tecnicos';
import { AVALIACAO } from '@/features/agenda/tipos';
import { marcarConcluida } from '@/features/contratos/contratos';
import { type Cena, direta, escolher, umDe, vivo } from './cena';

async function aberto(c: Cena) {
  const linha = await escolher(c, 'agenda_compromissos', `${vivo} AND status <> 'concluido'`);
  return linha && lerCompromisso(c.bd, linha.id);
}

export const agenda = {
  async novoCompromisso(c: Cena) {
    const cliente = await escolher(c, 'clientes');
    const dados = {
      ...formularioVazio('2030-05-02'),
      hora: `${10 + (c.b % 4)}:00`,
      tecnicoId: 1 + (c.a % 2),
      lembrete: 0,
      titulo: c.digitar(cliente?.nome),
      clienteId: cliente?.id ?? null,
      ...(c.b % 5 === 4 && { tipo: AVALIACAO }),
    };
    await salvarCompromisso(c.bd, { dados, tecnicos: await carregarTecnicos(c.bd) });
  },
  async editarCompromisso(c: Cena) {
    const base = await aberto(c);
    if (!base) return;
    const tecnicos = await carregarTecnicos(c.bd);
    await c.demorar();
    const dados = { ...abrirFormulario(base, tecnicos), lembrete: 0 };
    if (c.b % 3 === 0) dados.hora = `${14 + (c.b % 5)}:00`;
    else {
      c.esquecer(base.local);
      dados.local = c.digitar();
    }
    await salvarCompromisso(c.bd, { dados, tecnicos, base });
  },
  async arrastarOuConcluirCompromisso(c: Cena) {
    const linha = await aberto(c);
    if (!linha) return;
    if (c.b % 3 === 0) await concluirCompromisso(c.bd, linha.id);
    else await reagendarPorDrag(c.bd, eventoDoCompromisso(linha), `2030-05-0${1 + (c.b % 4)}`, c.b % 2 === 0);
  },
  async excluirCompromisso(c: Cena) {
    const linha = await escolher(c, 'agenda_compromissos');
    if (!linha) return;
    c.esquecer(...Object.values(linha));
    await removerCompromisso(c.bd, linha.id);
  },
  async salvarMembro(c: Cena) {
    const membros = await listarMembros(c.bd);
    const membro = membros[c.a % membros.length];
    if (!membro) return;
    if (c.b % 2) await salvarMembro(c.bd, membro, { ...membro, status: c.b % 3 ? 'ferias' : 'ativo' });
    else await salvarMembro(c.bd, undefined, { ...membro, nome: c.digitar(), tecnico_id: null });
  },
  async marcarFalta(c: Cena) {
    const membro = umDe(await listarMembros(c.bd), c.a);
    if (membro) await marcarDisponib(c.bd, membro.id, `2030-06-0${1 + (c.b % 2)}`, c.b % 3 ? 'folga' : 'atestado');
  },
  async removerFalta(c: Cena) {
    const falta = await escolher(c, 'equipe_disponibilidade');
    if (falta) await removerFalta(c.bd, falta.id);
  },
  /** Its name, or who is in it. */
  editarEquipe: direta(async (c) => {
    const equipe = umDe(await carregarEquipes(c.bd), c.a);
    const pessoa = umDe(await carregarTecnicos(c.bd), c.b);
    if (!equipe || !pessoa) return;
    await c.demorar();
    const ids = equipe.membros.map(({ id }) => id);
    const outros = ids.filter((id) => id !== pessoa.id);
    const membros = c.b % 3 ? ids : [...outros, ...(outros.length < ids.length ? [] : [pessoa.id])];
    if (c.b % 3) c.esquecer(equipe.nome);
    const nome = c.b % 3 ? c.digitar() : equipe.nome;
    await c.app.equipes.salvarEquipe(c.bd, equipe, { ...equipe, nome, membros, responsavel_id: membros[0] ?? null });
  }),
  novoDiaSemTrabalho: (c: Cena) => adicionarDia(c.bd, `2030-06-0${1 + (c.b % 2)}`, c.digitar(), c.a % 3 || null),
  async removerDiaSemTrabalho(c: Cena) {
    const dia = await escolher(c, 'agenda_dias_nao_uteis');
    if (!dia) return;
    c.esquecer(dia.descricao);
    await removerDia(c.bd, dia.id);
  },
  /** Visits, orders, bookings of quotes and visits of contracts. */
  async arrastarNaAgenda(c: Cena) {
    const eventos = await carregarEventos(c.bd, '2030-01-01', '2031-12-31');
    const evento = umDe(
      eventos.filter((um) => um.fonte !== 'compromisso' && !encerrado(um)),
      c.a,
    );
    if (evento) await reagendarPorDrag(c.bd, evento, `2030-07-0${1 + (c.b % 4)}`, c.b % 2 === 0);
  },
  async concluirVisitaDoContrato(c: Cena) {
    const visita = await escolher(c, 'contrato_visitas', "status <> 'concluida'");
    if (visita) await marcarConcluida(c.bd, visita.id, `2030-08-0${1 + (c.b % 4)}`);
  },
  async configurarAgenda(c: Cena) {
    const lido = await lerParaEditar(c.bd);
    await c.demorar();
    const form = { ...lido.form, duracao_padrao_min: 30 + c.b };
    const modelos = ['atraso', 'chegada'].map((chave) => ({ chave, texto: '' }));
    const chave = c.a % 2 ? 'atraso' : 'chegada';
    if (c.b % 2) c.esquecer(lido.mensagens[chave]);
    const mensagens = { ...lido.mensagens, ...(c.b % 2 && { [chave]: c.digitar() }) };
    await salvar(c.bd, { form, mensagens, lido, modelos, podeAlterar: true });
  },
};
