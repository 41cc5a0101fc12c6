import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { alertar } from '@/platform/alertas';
import { nomeDaOs } from '@/registros/numeros';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useSairSemSalvar } from '@/ui/tela/useSairSemSalvar';
import { tomDe } from '@/ui/tema/cores';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Dado } from '@/ui/widgets/Dado';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone } from '@/ui/widgets/Toque';
import { type LinhaDigitada, lerLinhas, moedaDoFormulario, novaLinha, subtotal } from './formulario';
import { criarSolicitacao } from './pedidos';
import { COR_DAS_COMPRAS, MOTIVOS_COMPRA } from './regras';

const ENVIO = {
  sim: 'A solicitação será enviada como "Pendente" para o setor de compras definir o fornecedor e aprovar.',
  nao: 'A solicitação será salva como "Rascunho" e você poderá editar depois.',
};

export function CompraCreateScreen({ navigation, route }: PropsTela<'CompraCreate'>) {
  const { id_os, numero_os, id_orcamento, cliente_nome } = route.params ?? {};
  const [linhas, setLinhas] = useState(() => [novaLinha()]);
  const [motivo, setMotivo] = useState('');
  const [quando, setQuando] = useState('');
  const [obs, setObs] = useState('');
  const [submeter, setSubmeter] = useState(false);
  const { liberar } = useSairSemSalvar(obs.trim() !== '' || linhas.some(({ nome }) => nome.trim() !== ''));

  const handleSave = useAcao(
    async () => {
      const itens = lerLinhas(linhas);
      if (itens.length === 0) return alertar('Atenção', 'Adicione pelo menos um item ao pedido.');
      const id = await criarSolicitacao(await getDb(), {
        itens,
        obs: obs.trim() || null,
        data_necessidade: quando || null,
        id_os: id_os ?? null,
        id_orcamento: id_orcamento ?? null,
        motivo: motivo || null,
        enviar_para_aprovacao: submeter,
      });
      // However the message is closed, the form goes: a second tap would ask for everything twice.
      const fechar = () => navigation.goBack();
      const ver = { texto: 'Ver solicitação', aoPressionar: () => navigation.replace('CompraDetail', { id }) };
      const texto = 'Vai sincronizar assim que houver conexão com a internet.';
      liberar();
      alertar('Solicitação criada!', texto, [ver, { texto: 'Fechar', aoPressionar: fechar }], fechar);
    },
    { mensagem: 'Não foi possível salvar a solicitação neste aparelho.' },
  );

  const daOs = numero_os ? nomeDaOs(numero_os) : `OS #${id_os}`;
  const doOrcamento = id_orcamento ? juntar(['Vinculada ao orçamento', cliente_nome], ' — ') : 'Solicitação de Compra';
  return (
    <Tela
      titulo="Nova Solicitação"
      subtitulo={id_os ? `Vinculada à ${daOs}` : doOrcamento}
      icone="cart-outline"
      acento={COR_DAS_COMPRAS}
      voltar
      rodape={
        <Linha>
          <Button title="Cancelar" variant="secondary" onPress={navigation.goBack} />
          <Button
            title="Criar Solicitação"
            loading={handleSave.ocupada}
            onPress={handleSave.executar}
            style={{ flex: 1, backgroundColor: tomDe(COR_DAS_COMPRAS, false).cheio }}
          />
        </Linha>
      }
    >
      <Pagina>
        <Aviso
          tom="acento"
          icone="lightbulb-outline"
          texto="Diga o que você precisa — o fornecedor e o preço negociado serão definidos pelo setor de compras na aprovação."
        />
        {id_orcamento ? (
          <Cartao titulo="MOTIVO DA SOLICITAÇÃO">
            <GrupoDeChips>
              {Object.entries(MOTIVOS_COMPRA).map(([chave, { longo }]) => (
                <Chip
                  key={chave}
                  label={longo}
                  selected={chave === motivo}
                  onPress={() => setMotivo(chave === motivo ? '' : chave)}
                />
              ))}
            </GrupoDeChips>
          </Cartao>
        ) : null}
        <Cartao titulo="DETALHES">
          <Input label="Data de necessidade" value={quando} onChangeText={setQuando} />
          <Input label="Observações (opcional)" value={obs} onChangeText={setObs} multiline numberOfLines={3} />
        </Cartao>
        <Cartao titulo="ITENS DO PEDIDO">
          {linhas.map((linha, i) => (
            <Item
              key={linha.chave}
              titulo={`Item ${i + 1}`}
              linha={linha}
              aoMudar={(nova) => setLinhas(linhas.map((outra) => (outra === linha ? nova : outra)))}
              aoRemover={linhas.length > 1 ? () => setLinhas(linhas.filter((outra) => outra !== linha)) : undefined}
            />
          ))}
          <Button title="+ Adicionar item" variant="secondary" onPress={() => setLinhas([...linhas, novaLinha()])} />
          <Dado
            forte
            rotulo="Total estimado"
            cor="acento"
            valor={moedaDoFormulario(linhas.reduce((soma, linha) => soma + subtotal(linha), 0))}
          />
        </Cartao>
        <Cartao titulo="ENVIO">
          <LinhaDeInterruptor
            titulo="Enviar para aprovação"
            dica={submeter ? ENVIO.sim : ENVIO.nao}
            valor={submeter}
            aoMudar={setSubmeter}
          />
        </Cartao>
      </Pagina>
    </Tela>
  );
}

type PropsDoItem = {
  titulo: string;
  linha: LinhaDigitada;
  aoMudar: (linha: LinhaDigitada) => void;
  aoRemover?: () => void;
};

function Item({ titulo, linha, aoMudar, aoRemover }: PropsDoItem) {
  const campo = (nome: Exclude<keyof LinhaDigitada, 'chave'>, label: string) => ({
    label,
    value: linha[nome],
    onChangeText: (texto: string) => aoMudar({ ...linha, [nome]: texto }),
  });
  const numero = { keyboardType: 'decimal-pad', selectTextOnFocus: true, containerStyle: comLargura(100) } as const;
  return (
    <Coluna role="group" aria-label={titulo}>
      <Linha entre>
        <Texto tipo="destaque">{titulo}</Texto>
        {aoRemover && (
          <BotaoDeIcone
            icone="close"
            cor="perigo"
            rotulo={`Remover ${titulo}`}
            onPress={aoRemover}
            style={{ height: 24 }}
          />
        )}
      </Linha>
      <Input {...campo('nome', 'Descrição do item *')} />
      <LadoALado>
        <Input {...campo('unidade', 'Unidade')} autoCapitalize="none" containerStyle={comLargura(76)} />
        <Input {...campo('quantidade', 'Quantidade')} {...numero} />
        <Input {...campo('valor_unitario', 'Vlr. Unitário')} {...numero} />
      </LadoALado>
      <Dado rotulo="Subtotal" valor={moedaDoFormulario(subtotal(linha))} />
      <Divisa />
    </Coluna>
  );
}
