/** What the title block of the technical sheets says. */
import type { Folha } from '@/engenharia/desenho';
import { hoje } from '@/engenharia/documentos/marcacao';
import { PranchasTecnicas } from '@/engenharia/documentos/pranchasTecnicas';
import { alterar, desenho, estaBloqueado } from '../nucleo/estado';
import { pagina } from '../nucleo/ponte';
import { botao, campoTexto, emGrade, secao } from '../ui/campos';
import { desativado, h } from '../ui/dom';
import { criarFolha } from '../ui/folhas';

/**
 * Edits the data of the title block, kept in the drawing's `folha`, through a sheet of text
 * fields. Each field takes its value from `folha` when the body is built and writes back through
 * `ajustar`. The header draws a trial title block from the same data, so a text that cannot be
 * placed turns into an alert there. Revisions are a list inside the same object, with their own
 * rows and buttons.
 */
const folha = () => desenho().folha ?? {};
/**
 * Puts a merged copy in place of the old object, so the first edit works even on a drawing that
 * has no `folha` yet, and keys outside the change stay as they were.
 */
function ajustar(mudanca: Folha) {
  desenho().folha = { ...folha(), ...mudanca };
}

const campo = (
  nome: Exclude<keyof Folha, 'revisoes'>,
  rotulo: string,
  op: { exemplo?: string; linhas?: number } = {},
) => campoTexto(rotulo, folha()[nome], (texto) => ajustar({ [nome]: texto }), op);

/**
 * The title block is drawn only for its exceptions: the drawing is dropped, and the message of
 * what is thrown becomes the alert. Title, sheet 1 of 1 and 1:100 are sample values.
 */
function oQueNaoCabe() {
  try {
    PranchasTecnicas.carimbo(folha(), 'Planta baixa', 1, 1, '1:100', hoje());
    return null;
  } catch (erro) {
    return h('div.alerta.grave', { role: 'alert' }, (erro as Error).message);
  }
}

function revisoes() {
  const { revisoes: todas = [] } = folha();
  const nova = () => {
    // Takes the highest number plus one, not the count, so removing a middle revision does not
    // make a number repeat. A text that is not a number counts as 0, and the -1 makes an empty
    // list start at 0: revisions 0, 1 and 3 give 4.
    const n = String(1 + Math.max(-1, ...todas.map((revisao) => Number(revisao.n) || 0)));
    alterar(() => ajustar({ revisoes: [...todas, { n, data: hoje(), desc: '' }] }));
  };
  return [
    todas.map((revisao) => {
      // Compares objects, not numbers, since two revisions may carry the same `n`.
      const tirar = () => alterar(() => ajustar({ revisoes: todas.filter((outra) => outra !== revisao) }));
      return h(
        'div.rev',
        null,
        campoTexto('Nº', revisao.n, (n) => (revisao.n = n)),
        campoTexto('Descrição', revisao.desc, (desc) => (revisao.desc = desc)),
        campoTexto('Data', revisao.data, (data) => (revisao.data = data)),
        h(
          'button.tirar',
          { 'aria-label': `Excluir a revisão ${revisao.n}`, onclick: tirar, ...desativado(estaBloqueado()) },
          '✕',
        ),
      );
    }),
    botao('Adicionar revisão', nova, { edita: true }),
  ];
}

export const { abrir: abrirDadosFolha } = criarFolha({
  id: 'sh-folha',
  idDoCorpo: 'folha-bd',
  titulo: 'Dados da folha (carimbo)',
  sobre: true,
  cabecalho: oQueNaoCabe,
  corpo: () => [
    campo('empresa', 'Empresa'),
    campo('projeto', 'Projeto', { exemplo: pagina.PARTIDA.nome }),
    campo('proprietario', 'Proprietário'),
    campo('endereco', 'Local da obra'),
    campo('responsavel', 'Responsável técnico'),
    emGrade(
      campo('tituloProfissional', 'Título profissional'),
      campo('registro', 'Registro profissional'),
      campo('fase', 'Fase'),
      campo('disciplina', 'Disciplina'),
      campo('codigo', 'Código'),
      campo('tipoDocumento', 'Tipo de documento', { exemplo: 'Desenho técnico' }),
      campo('autor', 'Autor / desenhista'),
      campo('verificador', 'Verificado por'),
      campo('aprovador', 'Aprovado por'),
      campo('emissao', 'Emissão', { exemplo: hoje() }),
      campo('unidadeDocumento', 'Unidade', { exemplo: 'm' }),
      campo('arquivo', 'Arquivo'),
    ),
    campo('notas', 'Notas gerais', { linhas: 3 }),
    campo('aprovacoes', 'Aprovações / observações', { linhas: 2 }),
    secao('Revisões'),
    revisoes(),
  ],
});
