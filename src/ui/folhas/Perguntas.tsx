import { spacing } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { ImagemAutenticada } from '@/ui/widgets/ImagemAutenticada';
import { Texto } from '@/ui/widgets/Texto';
import { ListaDeOpcoes } from './EscolhaSheet';
import { responder, usePerguntas } from './escolher';
import { Folha } from './Folha';

/** Shows what `escolher` asks. The app mounts it once, at its root. */
export function Perguntas() {
  const pergunta = usePerguntas(({ abertas }) => abertas.at(-1));
  if (!pergunta) return null;
  const { titulo, texto, botoes, imagem } = pergunta;
  const cancelar = botoes.find((botao) => botao.estilo === 'cancelar');
  return (
    <Folha visible onClose={() => cancelar && responder(pergunta, cancelar)} titulo={titulo}>
      {texto ? <Texto cor="secundario">{texto}</Texto> : null}
      {imagem && (
        <ImagemAutenticada
          source={{ uri: imagem }}
          contentFit="contain"
          style={{ height: 180, marginTop: spacing.md }}
        />
      )}
      <ListaDeOpcoes
        opcoes={botoes.flatMap((botao, key) =>
          botao === cancelar ? [] : [{ key, label: botao.texto, perigo: botao.estilo === 'destrutivo' }],
        )}
        onSelect={(key) => {
          const botao = botoes[key];
          if (botao) responder(pergunta, botao);
        }}
      />
      {cancelar && (
        <Button title={cancelar.texto} variant="secondary" fullWidth onPress={() => responder(pergunta, cancelar)} />
      )}
    </Folha>
  );
}
