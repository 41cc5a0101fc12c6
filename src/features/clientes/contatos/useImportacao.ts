import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { getErrorMessage } from '@/core/session/api';
import { SessaoEncerrada } from '@/core/session/sessao';
import { alertar } from '@/platform/alertas';
import { lerContatos } from '@/platform/contatos';
import type { Contato } from '@/platform/contatos.tipos';
import { plural } from '@/ui/textos/formatos';
import type { Andamento } from './AndamentoDaImportacao';
import { comNome, importarContatos } from './importar';
import { pedirPermissao } from './pedirPermissao';

function resumir({ importados, ignorados }: { importados: number; ignorados: number }) {
  const jaExistiam = ignorados > 0 ? `\n ${ignorados} já existiam e foram ignorados.` : '';
  return {
    titulo: 'Importação concluída!',
    texto: `${plural(importados, 'contato importado', 'contatos importados')}.${jaExistiam}`,
  };
}

/** Makes clients of the phone's whole address book, after asking. */
export function useImportacao(aoTerminar: () => Promise<unknown>) {
  const [andamento, setAndamento] = useState<Andamento | null>(null);

  const importar = async (contatos: readonly Contato[]) => {
    const total = contatos.length;
    setAndamento({ atual: 0, total });
    const aviso = await getDb()
      .then((bd) => importarContatos(bd, contatos, (atual) => setAndamento({ atual, total })))
      .then(resumir, (erro) =>
        erro instanceof SessaoEncerrada ? null : { titulo: 'Erro', texto: getErrorMessage(erro) },
      );
    setAndamento(null);
    await aoTerminar();
    if (aviso) alertar(aviso.titulo, aviso.texto);
  };

  const importarTodos = async () => {
    try {
      if (!(await pedirPermissao())) return;
      const contatos = (await lerContatos()).contatos.filter(comNome);
      const total = contatos.length;
      if (total === 0) return alertar('Agenda vazia', 'Nenhum contato encontrado no dispositivo.');
      alertar(
        'Importar toda a agenda',
        `Encontramos ${plural(total, 'contato')} no dispositivo.\n\nContatos já cadastrados serão ignorados. Deseja continuar?`,
        [
          { texto: 'Cancelar', estilo: 'cancelar' },
          { texto: 'Importar', aoPressionar: () => void importar(contatos) },
        ],
      );
    } catch (erro) {
      alertar('Erro', getErrorMessage(erro) || 'Não foi possível acessar os contatos.');
    }
  };

  return { andamento, importarTodos };
}
