/*
 * Offers the actions for one client in a sheet: edit, call, WhatsApp and delete. The options shown
 * depend on the client's numbers, and the chosen key picks the function to run from acoes. The
 * first three close the sheet before they act; deleting closes it only after the client is
 * archived.
 */
import { getDb } from '@/core/db/conexao';
import { getErrorMessage } from '@/core/session/api';
import { abrirLink } from '@/platform/abrirLink';
import { confirmar } from '@/ui/folhas/confirmar';
import { EscolhaSheet, type Opcao } from '@/ui/folhas/EscolhaSheet';
import { useAcao } from '@/ui/tela/useAcao';
import { linkTelefone, linkWhatsApp } from '@/ui/textos/links';
import { arquivarCliente } from '../clientes';
import { whatsappDe } from '../regras';
import type { ClienteDaLista } from './consulta';

type Acao = 'editar' | 'ligar' | 'whatsapp' | 'excluir';

type Props = {
  cliente: ClienteDaLista;
  aoEditar: () => void;
  aoArquivar: () => void;
  aoFechar: () => void;
};

/** What can be done with a client without opening it. */
export function MenuDoCliente({ cliente, aoEditar, aoArquivar, aoFechar }: Props) {
  const nome = cliente.nome_fantasia || cliente.nome || '';
  const numero = cliente.celular || cliente.telefone;
  // Needs a mobile number, and then whatever whatsappDe returns is both the test for the option
  // and the number opened.
  const whatsapp = cliente.celular && whatsappDe(cliente);

  // A refused confirmation leaves the sheet open. If archiving fails, neither callback runs, so
  // the parent is not told of a removal that did not happen.
  const excluir = useAcao(
    async () => {
      if (!(await confirmar('Excluir cliente', `Remover "${nome}"?`, { sim: 'Excluir', destrutivo: true }))) return;
      await arquivarCliente(await getDb(), cliente.id);
      aoFechar();
      aoArquivar();
    },
    { mensagem: (erro) => getErrorMessage(erro) || 'Não foi possível arquivar.' },
  );
  const acoes: Record<Acao, () => void> = {
    editar() {
      aoFechar();
      aoEditar();
    },
    ligar() {
      aoFechar();
      if (numero) abrirLink(linkTelefone(numero));
    },
    whatsapp() {
      aoFechar();
      if (whatsapp) abrirLink(linkWhatsApp(whatsapp));
    },
    excluir: excluir.executar,
  };
  // An option that does not apply becomes false and is filtered out before the sheet gets the
  // list.
  const opcoes: (Opcao<Acao> | false)[] = [
    { key: 'editar', label: 'Editar cliente', icone: 'pencil-outline' },
    Boolean(numero) && { key: 'ligar', label: 'Ligar', icone: 'phone-outline' },
    Boolean(whatsapp) && { key: 'whatsapp', label: 'Abrir WhatsApp', icone: 'whatsapp' },
    { key: 'excluir', label: 'Excluir cliente', icone: 'trash-can-outline', perigo: true },
  ];
  return (
    <EscolhaSheet
      visible
      titulo={nome}
      subtitulo={numero ?? undefined}
      opcoes={opcoes.filter((opcao) => opcao !== false)}
      onSelect={(acao) => acoes[acao]()}
      onClose={aoFechar}
    />
  );
}
