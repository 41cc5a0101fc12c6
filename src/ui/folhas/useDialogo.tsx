import { useEffect, useState } from 'react';
import { ScrollView } from 'react-native';
import { useTom } from '@/ui/tema/cores';
import { spacing } from '@/ui/tema/tema';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { type AcaoDialogo, criarControleDialogo, type OpcoesDialogo } from './controleDialogo';
import { Folha } from './Folha';

/** The open question of a screen, and its controller. */
export function usePergunta<Pergunta>() {
  const [pergunta, mostrar] = useState<Pergunta | null>(null);
  const [controle] = useState(() => criarControleDialogo<Pergunta>(mostrar));
  useEffect(() => {
    controle.montar();
    return controle.desmontar;
  }, [controle]);
  return { pergunta, ...controle };
}

/**
 * A question in a sheet, which belongs to its screen and goes with it. Draw `dialogo`, then
 * `await perguntar({ titulo, mensagem, acoes })` gives the `valor` of the button, or null.
 */
export function useDialogo() {
  const { pergunta, perguntar, encerrar, fechar } = usePergunta<OpcoesDialogo>();
  return { dialogo: pergunta && <DialogoView {...pergunta} aoResponder={encerrar} />, perguntar, fechar };
}

function DialogoView({
  titulo,
  mensagem,
  acoes,
  aoResponder,
}: OpcoesDialogo & { aoResponder(v: string | null): void }) {
  const botoes: readonly AcaoDialogo[] = acoes?.length ? acoes : [{ rotulo: 'Fechar' }];
  const perigo = useTom('perigo').texto;
  return (
    <Folha visible titulo={titulo} onClose={() => aoResponder(null)}>
      {mensagem ? (
        <ScrollView style={{ maxHeight: 320, flexGrow: 0 }}>
          <Texto cor="secundario">{mensagem}</Texto>
        </ScrollView>
      ) : null}
      <Coluna style={{ marginTop: spacing.lg }}>
        {botoes.map(({ rotulo, valor, icone, estilo = botoes.length === 1 ? 'principal' : undefined }) => (
          <Button
            key={`${valor}:${rotulo}`}
            title={rotulo}
            icone={icone}
            variant={estilo === 'principal' ? 'primary' : 'secondary'}
            style={estilo === 'perigo' && { backgroundColor: 'transparent', borderWidth: 1.5, borderColor: perigo }}
            textStyle={estilo === 'perigo' && { color: perigo }}
            onPress={() => aoResponder(valor ?? null)}
          />
        ))}
      </Coluna>
    </Folha>
  );
}
