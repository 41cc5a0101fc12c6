import type { Registro } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { ehAdministrador, escopoDe, exigir, lerDoUsuario, pode } from '@service/base/direitos';
import { encerradoNaAgenda } from '@service/base/estados';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { MOTIVOS_TROCA } from '@/features/agenda/equipes/equipes';
import { auxiliaresDe } from './visitaDaOs';

type Dados = Record<string, unknown>;

function conferir(certo: unknown, frase: string): asserts certo {
  if (!certo) throw new ErroDoServico(422, frase);
}

/** Teams, and the swap of one person of a visit. */
export const rotasDeEquipes: Rotas = ({ app, armazem }) => {
  const daGestao = (conta: Conta) => exigir(ehAdministrador(conta) || pode(conta, 'equipe_gerenciar'));

  function lerTecnico({ empresa }: Conta, id: unknown) {
    const tecnico = armazem.ler(empresa, 'tecnicos', Number(id));
    conferir(tecnico?.ativo, 'Este técnico não existe ou está inativo.');
    return tecnico;
  }

  function definirMembros({ empresa }: Conta, equipeId: number, membros: readonly number[]) {
    for (const tecnico of armazem.listar(empresa, 'tecnicos')) {
      const dentro = membros.includes(tecnico.id);
      if (dentro !== (tecnico.equipe_id === equipeId))
        armazem.gravar(empresa, 'tecnicos', { ...tecnico, equipe_id: dentro ? equipeId : null });
    }
  }

  function salvar(conta: Conta, dados: Dados, antes?: Registro) {
    daGestao(conta);
    const nome = String(dados.nome ?? '')
      .trim()
      .slice(0, 60);
    const membros = (Array.isArray(dados.membros) ? dados.membros : []).map((id) => lerTecnico(conta, id));
    conferir(nome, 'Dê um nome para a equipe.');
    conferir(/^#[0-9a-f]{6}$/i.test(String(dados.cor)), 'Escolha uma cor para a equipe.');
    conferir(
      membros.some(({ id }) => id === dados.responsavel_id),
      'O responsável precisa fazer parte da equipe.',
    );
    const ocupado = membros.find(({ equipe_id }) => equipe_id && equipe_id !== antes?.id);
    conferir(!ocupado, `${ocupado?.nome} já está em outra equipe.`);
    return armazem.transacao(() => {
      const equipe = armazem.gravar(conta.empresa, 'equipes', {
        ...antes,
        nome,
        cor: dados.cor,
        responsavel_id: dados.responsavel_id,
      });
      definirMembros(
        conta,
        equipe.id,
        membros.map(({ id }) => id),
      );
      return {
        ok: true,
        equipe: { ...equipe, membros: membros.map((membro) => ({ id: membro.id, nome: membro.nome })) },
      };
    });
  }

  const lerEquipe = (conta: Conta, id: string) => lerDoUsuario(armazem, conta, 'equipes', id);

  app.post('/api/app/equipes', async (c) => c.json(salvar(c.get('conta'), await c.req.json())));
  app.post('/api/app/equipes/:id', async (c) =>
    c.json(salvar(c.get('conta'), await c.req.json(), lerEquipe(c.get('conta'), c.req.param('id')))),
  );
  app.post('/api/app/equipes/:id/excluir', (c) => {
    const conta = c.get('conta');
    daGestao(conta);
    const { id } = lerEquipe(conta, c.req.param('id'));
    armazem.transacao(() => {
      definirMembros(conta, id, []);
      armazem.excluir(conta.empresa, 'equipes', id);
    });
    return c.json({ ok: true });
  });

  app.post('/api/app/visitas/:id/trocar', async (c) => {
    const conta = c.get('conta');
    const { sai, entra, motivo, texto } = await c.req.json<Dados>();
    exigir(pode(conta, 'os_gerenciar') || (pode(conta, 'agenda') && escopoDe(conta, 'agenda') === 'all'));
    const visita = lerDoUsuario(armazem, conta, 'agenda_visitas', c.req.param('id'));
    const auxiliares = auxiliaresDe(visita);
    const pessoas: unknown[] = [visita.tecnico_id, ...auxiliares];
    const novo = lerTecnico(conta, entra);
    conferir(!encerradoNaAgenda(visita.status), 'Esta visita já foi encerrada.');
    conferir(pessoas.includes(sai), 'Essa pessoa não está mais nesta visita.');
    conferir(!pessoas.includes(novo.id), `${novo.nome} já está nesta visita.`);
    conferir(
      MOTIVOS_TROCA.some(({ k }) => k === motivo) && (motivo !== 'outro' || texto),
      'Informe o motivo da troca.',
    );

    const trocar = (id: unknown) => (id === sai ? novo.id : id);
    const historico = Array.isArray(visita._trocas) ? visita._trocas : [];
    armazem.transacao(() => {
      armazem.gravar(conta.empresa, 'agenda_visitas', {
        ...visita,
        tecnico_id: trocar(visita.tecnico_id),
        auxiliares_json: JSON.stringify(auxiliares.map(trocar)),
        _trocas: [...historico, { sai, entra, motivo, texto, por: conta.id, em: armazem.agora() }],
      });
      const os = visita.origem_tipo === 'os' ? armazem.ler(conta.empresa, 'os', Number(visita.origem_id)) : undefined;
      if (!os || os.tecnico_id !== sai) return;
      armazem.gravar(conta.empresa, 'os', { ...os, tecnico_id: novo.id, tecnico_nome: novo.nome });
      // Whoever stays in the order's team would still find it among his work.
      const equipe = armazem.filhos(conta.empresa, 'os_tecnicos', [os.id]);
      const lugar = equipe.find(({ id_tecnico }) => id_tecnico === sai);
      const { usuario_id, nome: usuario_nome, id: id_tecnico } = novo;
      if (lugar && equipe.some((membro) => membro.id_tecnico === id_tecnico))
        armazem.excluir(conta.empresa, 'os_tecnicos', lugar.id);
      else if (lugar) armazem.gravar(conta.empresa, 'os_tecnicos', { ...lugar, usuario_id, usuario_nome, id_tecnico });
    });
    return c.json({ ok: true });
  });
};
