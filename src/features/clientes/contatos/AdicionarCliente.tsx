import { useState } from 'react';
import { EscolhaSheet, type Opcao } from '@/ui/folhas/EscolhaSheet';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { AgendaDoCelular } from './AgendaDoCelular';
import { AndamentoDaImportacao } from './AndamentoDaImportacao';
import { useImportacao } from './useImportacao';

type Caminho = 'agenda' | 'todos' | 'manual';

const CAMINHOS: Opcao<Caminho>[] = [
  { key: 'agenda', label: 'Da agenda do celular', descricao: 'Selecionar um contato', icone: 'account-box-outline' },
  {
    key: 'todos',
    label: 'Importar toda a agenda',
    descricao: 'Salva todos os contatos automaticamente',
    icone: 'account-multiple-plus-outline',
  },
  { key: 'manual', label: 'Cadastro manual', descricao: 'Preencher os dados à mão', icone: 'pencil-outline' },
];

type Props = { aberto: boolean; aoFechar: () => void; aoImportar: () => Promise<unknown> };

/** The ways to a new client: by hand, from one contact of the phone, or from all of them. */
export function AdicionarCliente({ aberto, aoFechar, aoImportar }: Props) {
  const navegacao = useNavegacao();
  const [naAgenda, setNaAgenda] = useState(false);
  const { andamento, importarTodos } = useImportacao(aoImportar);
  const seguir: Record<Caminho, () => void> = {
    agenda: () => setNaAgenda(true),
    todos: importarTodos,
    manual: () => navegacao.navigate('ClienteCreate'),
  };
  return (
    <>
      <EscolhaSheet
        visible={aberto}
        titulo="Adicionar cliente"
        opcoes={CAMINHOS}
        onClose={aoFechar}
        onSelect={(caminho) => {
          aoFechar();
          seguir[caminho]();
        }}
      />
      {naAgenda && (
        <AgendaDoCelular
          aoFechar={() => setNaAgenda(false)}
          aoEscolher={({ nome, celular = '', telefone = '', email = '' }) => {
            setNaAgenda(false);
            navegacao.navigate('ClienteCreate', { contato: { nome, celular, telefone, email } });
          }}
        />
      )}
      {andamento && <AndamentoDaImportacao {...andamento} />}
    </>
  );
}
