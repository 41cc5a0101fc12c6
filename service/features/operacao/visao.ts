import { pode, tecnicoDe } from '@service/base/direitos';
import type { Rotas } from '@service/base/http';

/** What the service offers, and what this user may see and do in the operation. */
export const rotasDaVisao: Rotas = ({ app, armazem }) => {
  app.get('/api/app/operacao', (c) => {
    const conta = c.get('conta');
    const tecnico = tecnicoDe(armazem, conta);
    const gereEquipe = pode(conta, 'equipe_gerenciar');
    const gereOs = pode(conta, 'os_gerenciar');
    return c.json({
      ok: true,
      suporte: { promessa_chegada: true, rigor_rota: true, ordem_rota: true },
      pode_alterar: gereEquipe,
      executor: { tecnico_id: tecnico?.id ?? null, motivo: tecnico ? null : 'sem_tecnico_vinculado' },
      visibilidade: { localizacao_equipe: gereEquipe || gereOs },
      rota: { reagendar: gereOs || pode(conta, 'agenda'), aplicar_ordem: gereOs, ajustar_empresa: gereEquipe },
    });
  });
};
