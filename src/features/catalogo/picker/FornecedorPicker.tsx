import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { fraseDaFalha } from '@/core/session/recusa';
import { importarDoContato } from '@/features/clientes/contatos/importarDoContato';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { Dialogo } from '@/ui/folhas/Dialogo';
import { useAcao } from '@/ui/tela/useAcao';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone } from '@/ui/widgets/Toque';
import { CampoDeNome, type PropsDoNome, useNomes } from './CampoDeNome';
import { criarFornecedor, listarFornecedores } from './consultas';

/** Where a new supplier cannot be created, the typed name stays in the field all the same. */
export function FornecedorPicker({ value, onChange }: PropsDoNome) {
  const { nomes, reler } = useNomes(listarFornecedores);
  const [criando, setCriando] = useState(false);
  const [telefone, setTelefone] = useState('');
  const importar = useAcao(() => importarDoContato(setTelefone));
  const criar = useAcao(
    async () => {
      const fornecedor = await criarFornecedor(await getDb(), value, telefone).finally(() => setCriando(false));
      onChange(fornecedor.nome);
      setTelefone('');
      await reler();
    },
    {
      aoFalhar: (erro) =>
        alertar('Fornecedor não cadastrado', `${fraseDaFalha(erro)} O nome digitado continua no item.`),
    },
  );
  return (
    <>
      <CampoDeNome
        label="Fornecedor"
        value={value}
        onChange={onChange}
        nomes={nomes}
        novo={{ verbo: 'Adicionar', selo: 'novo', aoEscolher: () => setCriando(true) }}
        semNomes="Nenhum fornecedor ainda. Digite acima para criar."
      />
      {criando && (
        <Dialogo
          titulo="Adicionar novo fornecedor"
          aoFechar={() => setCriando(false)}
          botao={{ title: criar.ocupada ? 'Salvando…' : 'Adicionar', disabled: criar.ocupada, onPress: criar.executar }}
        >
          <Coluna gap={0}>
            <Texto tipo="legenda">Nome (empresa)</Texto>
            <Texto tipo="destaque">{value.trim()}</Texto>
          </Coluna>
          <Input
            label="Telefone"
            keyboardType="phone-pad"
            value={telefone}
            onChangeText={setTelefone}
            rightIcon={
              <BotaoDeIcone
                icone="card-account-details-outline"
                rotulo="Buscar nos contatos"
                cor="marca"
                onPress={importar.executar}
              />
            }
          />
        </Dialogo>
      )}
    </>
  );
}
