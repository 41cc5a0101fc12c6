import { useState } from 'react';
import { StyleSheet, Vibration } from 'react-native';
import { textoDaTaxa } from '@/features/empresa/taxas/tabelas';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useTom } from '@/ui/tema/cores';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Ico } from '@/ui/widgets/Ico';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link, Toque } from '@/ui/widgets/Toque';
import { CORES } from '../aspecto';
import { comoOpcoes } from '../pecas/campos';
import { FolhaDoEditor } from '../pecas/FolhaDoEditor';
import { Moldura } from '../pecas/Moldura';
import {
  basesCondPorVersao,
  type Cartao,
  cartaoDe,
  type FormDaCondicao,
  type ModoDaTaxa,
  type Precos,
  simular,
} from './formulario';
import { brlCond } from './textos';

type Props = { form: FormDaCondicao; mudar: (campos: Partial<FormDaCondicao>) => void; precos: Precos };

const DOZE = Array.from({ length: 12 }, (_, i) => String(i + 1));

function Modo({ modo, cartao, form, mudar, precos }: Props & { modo: ModoDaTaxa; cartao: Cartao }) {
  const marca = useTom('marca');
  const escolhido = cartao.modo === modo;
  const impossivel = modo === 'repassar' && cartao.repasse === null;
  return (
    <Toque role="radio" aria-checked={escolhido} disabled={impossivel} onPress={() => mudar({ taxaModo: modo })}>
      <Moldura style={escolhido && { borderColor: marca.cor, backgroundColor: marca.fundo }}>
        <Linha>
          <Ico
            name={escolhido ? 'radiobox-marked' : 'radiobox-blank'}
            size={20}
            color={escolhido ? 'marca' : 'secundario'}
          />
          <Texto tipo="destaque">{modo === 'repassar' ? 'Repassar' : 'Assumir'}</Texto>
        </Linha>
        {impossivel && <Texto tipo="legenda">Uma taxa de 100% não pode ser repassada.</Texto>}
        {(impossivel ? [] : basesCondPorVersao(form, precos)).map(({ nome, base }) => {
          const { paga, recebe, parcela, perda } = simular(form, cartao, base, modo);
          const vezes = cartao.parcelas > 0 ? `${cartao.parcelas}× de ${brlCond(parcela)}` : 'à vista';
          return (
            <Coluna key={nome} gap={0}>
              <Linha gap={0} style={estilos.colunas}>
                <Texto peso="bold" style={estilos.coluna}>
                  {brlCond(paga)}
                </Texto>
                <Texto peso="bold" cor={perda > 0 ? CORES.perda : 'sucesso'} style={estilos.coluna}>
                  {brlCond(recebe)}
                </Texto>
              </Linha>
              <Linha gap={0}>
                <Texto tipo="legenda" flex style={{ textAlign: 'right' }}>
                  {nome ? `${nome} · ${vezes}` : vezes}
                </Texto>
                <Texto tipo="legenda" cor={CORES.perda} style={estilos.coluna}>
                  {perda > 0 ? `− ${brlCond(perda)}` : ''}
                </Texto>
              </Linha>
            </Coluna>
          );
        })}
      </Moldura>
    </Toque>
  );
}

function Simulador({ cartao, aoFechar, ...props }: Props & { cartao: Cartao; aoFechar: () => void }) {
  const abrir = useAbrir();
  const { maquininhas } = props.precos;
  const mudar: Props['mudar'] = (campos) => {
    Vibration.vibrate(20);
    props.mudar(campos);
  };
  const concluir = (taxaAplicada: boolean) => () => {
    props.mudar({ taxaAplicada });
    aoFechar();
  };
  const configurar = () => {
    aoFechar();
    abrir('TaxasCartao');
  };
  const vezes = props.form.tipoCondicao === 'parcelado' ? 'numParcelas' : 'numParcelasRestante';
  return (
    <FolhaDoEditor
      titulo="Simular taxa do cartão"
      subtitulo="Escolha como tratar a taxa no valor final"
      aoFechar={aoFechar}
      botoes={[
        { title: 'Sem taxa', onPress: concluir(false) },
        { title: 'Confirmar', onPress: concluir(true) },
      ]}
    >
      <Opcoes
        rotulo="Maquininha"
        opcoes={comoOpcoes(maquininhas.map(({ nome }) => nome))}
        valor={cartao.maq?.nome ?? ''}
        aoMudar={(nome) => mudar({ maquininhaIdx: maquininhas.findIndex((uma) => uma.nome === nome) })}
      />
      {!cartao.isDebito && (
        <Opcoes
          rotulo="Parcelas"
          opcoes={comoOpcoes(DOZE, '×')}
          valor={String(cartao.parcelas)}
          aoMudar={(n) => mudar({ [vezes]: n })}
        />
      )}
      <Linha entre>
        <Texto tipo="destaque">
          {cartao.isDebito ? 'Débito' : `Crédito ${cartao.parcelas}×`} · {textoDaTaxa(cartao.taxaPct)}%
        </Texto>
        <Link icone="cog-outline" texto="Configurar" onPress={configurar} />
      </Linha>
      <Linha gap={0} style={[estilos.colunas, estilos.cabecas]}>
        <Texto tipo="legenda" style={estilos.coluna}>
          Cliente paga
        </Texto>
        <Texto tipo="legenda" style={estilos.coluna}>
          Você recebe
        </Texto>
      </Linha>
      <Modo {...props} mudar={mudar} cartao={cartao} modo="repassar" />
      <Modo {...props} mudar={mudar} cartao={cartao} modo="assumir" />
      <Texto tipo="legenda">O cliente vê apenas o valor final — a taxa não aparece no PDF</Texto>
    </FolhaDoEditor>
  );
}

/** The way to the simulator, where the condition is paid by card. */
export function TaxaDoCartao(props: Props) {
  const { form, mudar, precos } = props;
  const [simulando, setSimulando] = useState(false);
  const marca = useTom('marca');
  const cartao = cartaoDe(form, precos.maquininhas);
  if (!cartao) return null;
  const { maq, taxaPct, modo, isDebito, parcelas } = cartao;
  return (
    <Moldura style={form.taxaAplicada && { borderColor: marca.cor }}>
      <Linha gap={0}>
        <Toque onPress={() => setSimulando(true)} style={{ flex: 1 }}>
          <Linha>
            <Ico name="credit-card-outline" size={22} color="marca" />
            <Coluna flex gap={0}>
              <Texto tipo="destaque">Simular taxa do cartão</Texto>
              <Texto tipo="legenda">
                {form.taxaAplicada && maq
                  ? `${maq.nome} · ${textoDaTaxa(taxaPct)}% · ${modo === 'repassar' ? 'repassar ao cliente' : 'você absorve'}`
                  : `${isDebito ? 'Débito' : `${parcelas}x crédito`} · toque para simular o impacto da taxa`}
              </Texto>
            </Coluna>
            {!form.taxaAplicada && <Ico name="chevron-right" size={22} color="secundario" />}
          </Linha>
        </Toque>
        {form.taxaAplicada && (
          <BotaoDeIcone icone="close" rotulo="Remover a taxa" onPress={() => mudar({ taxaAplicada: false })} />
        )}
      </Linha>
      {simulando && <Simulador {...props} cartao={cartao} aoFechar={() => setSimulando(false)} />}
    </Moldura>
  );
}

const estilos = StyleSheet.create({
  colunas: { justifyContent: 'flex-end' },
  cabecas: { paddingRight: 13, marginBottom: -8 },
  coluna: { minWidth: 104, textAlign: 'right', fontVariant: ['tabular-nums'] },
});
