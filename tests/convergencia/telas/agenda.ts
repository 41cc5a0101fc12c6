import {
  concluirCompromisso,
  lerCompromisso,
  removerCompromisso,
  salvarCompromisso,
} from '@/features/agenda/compromisso/compromissos';
import { abrirFormulario, formularioVazio } from '@/features/agenda/compromisso/formulario';
import { eventoDoCompromisso } from '@/features/agenda/eventos';
import { listarMembros, salvarMembro } from '@/features/agenda/gestao/membros';
import { reagendarPorDrag } from '@/features/agenda/remarcar/remarcar';
import { carregarTecnicos } from '@/features/agenda/tecnicos';
import { type Cena, escolher, vivo } from './cena';

async function aberto(c: Cena) {
  const linha = await escolher(c, 'agenda_compromissos', `${vivo} AND status <> 'concluido'`);
  return linha && lerCompromisso(c.bd, linha.id);
}

export const agenda = {
  async novoCompromisso(c: Cena) {
    const cliente = await escolher(c, 'clientes');
    const dados = {
      ...formularioVazio('2030-05-02'),
      ...{ hora: `${10 + (c.b % 4)}:00`, tecnicoId: 1 + (c.a % 2), lembrete: 0 },
      ...{ titulo: c.digitar(cliente?.nome), clienteId: cliente?.id ?? null },
    };
    await salvarCompromisso(c.bd, { dados, tecnicos: await carregarTecnicos(c.bd) });
  },
  async editarCompromisso(c: Cena) {
    const base = await aberto(c);
    if (!base) return;
    const tecnicos = await carregarTecnicos(c.bd);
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
    if (c.b % 2) await salvarMembro(c.bd, membro.id, { ...membro, status: c.b % 3 ? 'ferias' : 'ativo' });
    else await salvarMembro(c.bd, undefined, { ...membro, nome: c.digitar(), tecnico_id: null });
  },
};
