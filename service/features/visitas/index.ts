import type { Funcionalidade } from '@service/base/funcionalidade';
import type { Rotas } from '@service/base/http';
import { DOCUMENTOS, rotasDaBiblioteca } from './biblioteca';
import { destinatarioDe, rotasDoCliente } from './cliente';
import { semearVisitas } from './demo';
import { atendimentoDe, gerencia, PREPARACAO } from './interacoes';
import { rotasDeRespostas } from './respostas';
import { ROTEIROS, rotasDeRoteiros } from './roteiros';
import { montarSnapshot, ordensAoAlcance, secoesDeAtendimento } from './snapshot';

const rotasDaPreparacao: Rotas = ({ app, armazem }) => {
  /** Without the list of authorised orders: one that names only this order would make the phone forget the others. */
  app.get(PREPARACAO, (c) => {
    const atendimento = atendimentoDe(armazem, c);
    const { conta, empresa, os } = atendimento;
    const daGestao = gerencia(conta) && {
      catalogo: armazem
        .listar(empresa, DOCUMENTOS)
        .map(({ id, titulo, fabricante, modelo }) => ({ id, titulo, fabricante, modelo })),
      roteiros_gestao: armazem.listar(empresa, ROTEIROS).reverse(),
      comunicacao: destinatarioDe(atendimento),
    };
    return c.json({ ...montarSnapshot(armazem, conta, [os], ordensAoAlcance(armazem, conta)), ...daGestao });
  });
};

export const visitas: Funcionalidade = {
  rotas: [rotasDaPreparacao, rotasDeRespostas, rotasDeRoteiros, rotasDaBiblioteca, rotasDoCliente],
  secoes: [secoesDeAtendimento],
  demo: semearVisitas,
};
