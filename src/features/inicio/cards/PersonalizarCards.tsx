import { useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions } from 'react-native';
import { Interruptor } from '@/ui/campos/Interruptor';
import { Folha } from '@/ui/folhas/Folha';
import { spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link } from '@/ui/widgets/Toque';
import { type IdCard, MAX_CARDS, type PrefsCards, ROTULOS_CARDS } from './escolha';
import { desligados, desligar, ligar, type Mudanca, mover, pontoDePartida } from './selecao';

type Props = {
  visivel: boolean;
  disponiveis: IdCard[];
  autoIds: IdCard[];
  salva: PrefsCards | null;
  onSalvar: (prefs: PrefsCards | null) => void;
  onFechar: () => void;
};

/** Which cards the home page shows, and in which order. */
export const PersonalizarCards = ({ visivel, ...props }: Props) => (
  <Folha visible={visivel} onClose={props.onFechar} veuFecha={false} titulo="Personalizar painel">
    {visivel && <Escolha {...props} />}
  </Folha>
);

function Escolha({ disponiveis, autoIds, salva, onSalvar, onFechar }: Omit<Props, 'visivel'>) {
  const { height } = useWindowDimensions();
  const [{ selecao, aviso }, mudar] = useState<Mudanca>(() => ({
    selecao: pontoDePartida(salva?.selecionados, autoIds, disponiveis),
  }));
  const outros = desligados(selecao, disponiveis);
  const salvar = (prefs: PrefsCards | null) => {
    onSalvar(prefs);
    onFechar();
  };

  const interruptor = (id: IdCard, ligado: boolean) => (
    <Interruptor
      naFrente
      rotulo={`${ROTULOS_CARDS[id]}: mostrar no painel`}
      valor={ligado}
      aoMudar={() => mudar(ligado ? desligar(selecao, id) : ligar(selecao, id))}
      style={estilos.interruptor}
    >
      <Texto flex tipo="destaque" cor={ligado ? 'texto' : 'secundario'}>
        {ROTULOS_CARDS[id]}
      </Texto>
    </Interruptor>
  );
  const seta = (id: IdCard, de: number, para: number) => (
    <BotaoDeIcone
      icone={para < de ? 'chevron-up' : 'chevron-down'}
      rotulo={`${para < de ? 'Subir' : 'Descer'} ${ROTULOS_CARDS[id]}`}
      disabled={!selecao[para]}
      onPress={() => mudar({ selecao: mover(selecao, de, para) })}
    />
  );

  return (
    // With the sheet's head, it takes at most 88 % of the window.
    <Coluna style={{ maxHeight: height * 0.88 - 80 }}>
      <Texto cor="secundario">Escolha até {MAX_CARDS} cards e a ordem. Vale só neste aparelho.</Texto>
      {aviso ? <Aviso tom="aviso" texto={aviso} /> : null}
      <ScrollView>
        <Texto tipo="rotulo" style={estilos.grupo}>
          NO PAINEL ({selecao.length}/{MAX_CARDS})
        </Texto>
        {selecao.map((id, i) => (
          <Linha key={id} gap="md">
            {interruptor(id, true)}
            <Linha gap={0}>
              {seta(id, i, i - 1)}
              {seta(id, i, i + 1)}
            </Linha>
          </Linha>
        ))}
        {outros.length > 0 && (
          <Texto tipo="rotulo" style={estilos.grupo}>
            OUTROS CARDS
          </Texto>
        )}
        {outros.map((id) => (
          <Linha key={id}>{interruptor(id, false)}</Linha>
        ))}
      </ScrollView>
      <Link
        icone="auto-fix"
        texto="Voltar ao automático"
        rotulo="Voltar ao painel automático"
        onPress={() => salvar(null)}
      />
      <Linha gap="md">
        <Button title="Cancelar" variant="secondary" onPress={onFechar} style={estilos.botao} />
        <Button
          title="Salvar"
          rotulo="Salvar painel"
          onPress={() => salvar({ modo: 'manual', selecionados: [...selecao] })}
          style={estilos.botao}
        />
      </Linha>
    </Coluna>
  );
}

const estilos = StyleSheet.create({
  grupo: { marginTop: spacing.md, marginBottom: spacing.xs },
  interruptor: { flex: 1 },
  botao: { flex: 1 },
});
