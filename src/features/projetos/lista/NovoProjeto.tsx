import { useState } from 'react';
import { ScrollView } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { alertar } from '@/platform/alertas';
import { EntradaDeBusca } from '@/ui/campos/CampoDeBusca';
import { Input } from '@/ui/campos/Input';
import { Folha } from '@/ui/folhas/Folha';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Chip } from '@/ui/widgets/Chip';
import { ItemDeLista } from '@/ui/widgets/ItemDeLista';
import { Texto } from '@/ui/widgets/Texto';
import { buscarCliente, type ClienteDoProjeto, criarProjeto } from '../projetos';

type Props = { aberto: boolean; aoFechar: () => void; aoCriar: (id: number, nome: string) => void };

/** Closing it keeps what was typed. */
export function NovoProjeto({ aberto, aoFechar, aoCriar }: Props) {
  const [nome, setNome] = useState('');
  const [cliente, setCliente] = useState<ClienteDoProjeto | null>(null);
  const [busca, setBusca] = useState('');
  const { dados: achados = [] } = useCarga((bd) => buscarCliente(bd, busca), { filtros: [busca] });

  const escolher = (escolhido: ClienteDoProjeto | null) => {
    setCliente(escolhido);
    setBusca('');
  };

  const criar = useAcao(async () => {
    if (!nome.trim()) return alertar('Nome obrigatório', 'Dê um nome ao projeto.');
    const id = await criarProjeto(await getDb(), nome, cliente);
    aoFechar();
    setNome('');
    escolher(null);
    aoCriar(id, nome.trim());
  });

  return (
    <Folha visible={aberto} onClose={aoFechar} titulo="Novo Projeto">
      <Texto cor="secundario">Funciona offline — sincroniza quando houver internet</Texto>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ gap: spacing.lg, paddingVertical: spacing.lg }}
      >
        <Input label="Nome do projeto *" value={nome} onChangeText={setNome} maxLength={200} />
        <Coluna>
          <Texto tipo="rotulo">CLIENTE (OPCIONAL)</Texto>
          {cliente ? (
            <Linha>
              <Chip role="button" icone="close" label={cliente.nome} selected onPress={() => escolher(null)} />
            </Linha>
          ) : (
            <Coluna gap={0}>
              <EntradaDeBusca
                placeholder="Buscar cliente…"
                accessibilityLabel="Buscar cliente"
                value={busca}
                onChangeText={setBusca}
              />
              {achados.map((achado) => (
                <ItemDeLista key={achado.id} titulo={achado.nome} compacta onPress={() => escolher(achado)} />
              ))}
            </Coluna>
          )}
        </Coluna>
      </ScrollView>
      <Coluna gap="xs">
        <Button title="Criar e abrir editor →" loading={criar.ocupada} onPress={criar.executar} />
        <Button title="Cancelar" variant="ghost" onPress={aoFechar} />
      </Coluna>
    </Folha>
  );
}
