import { useState } from 'react';
import { FlatList } from 'react-native';
import { fraseDaFalha } from '@/core/session/recusa';
import { alertar } from '@/platform/alertas';
import { EntradaDeBusca } from '@/ui/campos/CampoDeBusca';
import { Formulario } from '@/ui/campos/Formulario';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import { CampoDeToque } from '@/ui/campos/Selecao';
import { useFormulario } from '@/ui/campos/useFormulario';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Folha } from '@/ui/folhas/Folha';
import { useAcao } from '@/ui/tela/useAcao';
import { fecharComPergunta } from '@/ui/tela/useSairSemSalvar';
import { spacing } from '@/ui/tema/tema';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { ItemDeLista } from '@/ui/widgets/ItemDeLista';
import { Texto } from '@/ui/widgets/Texto';
import { buscarBancos, type InstituicaoBancaria } from './bancos';
import { criarConta, editarConta } from './contas';
import {
  abrirFormulario,
  type ContaBancaria,
  detectPixKeyType,
  linhaDoBanco,
  maskAgencia,
  maskConta,
  maskTitular,
  queixaDaConta,
  TIPOS_CONTA,
} from './regras';

type Props = {
  /** Without an id, a new one. */
  conta: Partial<ContaBancaria>;
  aoSalvar: () => Promise<void>;
  aoFechar: () => void;
};

export function FolhaDaConta({ conta, aoSalvar, aoFechar }: Props) {
  const { dados, aoAbrir, alterado, campo, mudar } = useFormulario(() => abrirFormulario(conta));
  const [escolhendo, setEscolhendo] = useState(false);
  const tipoDaChave = detectPixKeyType(dados.chave_pix);

  const handleSalvar = useAcao(
    async () => {
      const queixa = queixaDaConta(dados);
      if (queixa) return alertar(...queixa);
      await (conta.id ? editarConta(conta.id, dados, aoAbrir) : criarConta(dados));
      await aoSalvar();
    },
    { mensagem: (erro) => fraseDaFalha(erro) || 'Não foi possível salvar.' },
  );
  const fechar = fecharComPergunta(alterado, aoFechar);

  return (
    <Folha visible alta onClose={fechar}>
      <CabecalhoDaFolha titulo={conta.id ? 'Editar conta' : '+ Adicionar conta'} aoFechar={fechar} />
      <Formulario>
        <Coluna gap="lg">
          <Input {...campo('apelido', 'Apelido da conta')} />
          <GrupoDoBanco texto={dados.banco_nome && linhaDoBanco(dados)} onPress={() => setEscolhendo(true)} />
          <LadoALado>
            <Input
              {...campo('agencia', 'Agência', maskAgencia)}
              keyboardType="number-pad"
              maxLength={6}
              containerStyle={comLargura(100)}
            />
            <Input
              {...campo('conta', 'Conta', maskConta)}
              autoCapitalize="characters"
              autoCorrect={false}
              maxLength={15}
              containerStyle={comLargura(150)}
            />
          </LadoALado>
          <GrupoDeChips rotulo="Tipo de conta">
            {TIPOS_CONTA.map(({ key, label }) => (
              <Chip
                key={key}
                label={label}
                selected={dados.tipo_conta === key}
                onPress={() => mudar({ tipo_conta: key })}
              />
            ))}
          </GrupoDeChips>
          <Input {...campo('doc_titular', 'CPF ou CNPJ do titular', maskTitular)} keyboardType="number-pad" />
          <Coluna gap="xs">
            <Input
              {...campo('chave_pix', 'Chave PIX')}
              autoCapitalize="none"
              autoCorrect={false}
              helper="CPF, CNPJ, e-mail, telefone ou chave aleatória"
            />
            {tipoDaChave && <Texto cor="sucesso" peso="semibold" anuncia>{`✓ ${tipoDaChave} detectado`}</Texto>}
          </Coluna>
          <LinhaDeInterruptor
            titulo="Definir como conta padrão para recebimentos"
            dica="Os próximos orçamentos já saem com esta conta selecionada, incluindo o QR Code do PIX."
            valor={dados.padrao}
            aoMudar={(padrao) => mudar({ padrao })}
          />
        </Coluna>
      </Formulario>
      <Button
        title={conta.id ? 'Salvar alterações' : 'Adicionar conta'}
        loading={handleSalvar.ocupada}
        onPress={handleSalvar.executar}
        style={{ marginTop: spacing.md }}
      />
      {escolhendo && (
        <FolhaDeBancos
          aoFechar={() => setEscolhendo(false)}
          aoEscolher={({ codigo, nome }) => {
            mudar({ banco_codigo: codigo, banco_nome: nome });
            setEscolhendo(false);
          }}
        />
      )}
    </Folha>
  );
}

const GrupoDoBanco = (props: { texto: string; onPress: () => void }) => (
  <Coluna>
    <Texto tipo="rotulo">Banco</Texto>
    <CampoDeToque
      label="Selecione o banco da lista"
      placeholder="Selecionar banco..."
      icone="bank-outline"
      {...props}
    />
  </Coluna>
);

function FolhaDeBancos({
  aoEscolher,
  aoFechar,
}: {
  aoEscolher: (banco: InstituicaoBancaria) => void;
  aoFechar: () => void;
}) {
  const [busca, setBusca] = useState('');
  return (
    <Folha visible onClose={aoFechar}>
      <CabecalhoDaFolha titulo="Selecionar Banco" aoFechar={aoFechar} />
      <EntradaDeBusca placeholder="Buscar banco..." value={busca} onChangeText={setBusca} autoFocus />
      <FlatList
        data={buscarBancos(busca)}
        keyExtractor={({ codigo }) => codigo}
        keyboardShouldPersistTaps="handled"
        style={{ height: 380, flexGrow: 0, flexShrink: 1 }}
        renderItem={({ item }) => (
          <ItemDeLista
            titulo={item.nome}
            direita={<Texto tipo="legenda">{item.codigo}</Texto>}
            onPress={() => aoEscolher(item)}
          />
        )}
      />
    </Folha>
  );
}
