/*
 * Shows a page's head as visitors will see it and puts the controls that change it on top. The
 * photo and the colour follow different paths: useFotoDaCapa uploads or deletes the photo at once
 * and keeps the resulting address in its own state, while a tap on a colour is only handed to the
 * parent through aoMudarCor. The parent calls the hook and passes its result in as capa, so the
 * photo's state lives with the page and not with the editor. Capa then draws whichever of the two
 * applies.
 */
import { type ReactNode, useState } from 'react';
import { ActivityIndicator, StyleSheet } from 'react-native';
import { escolherImagem } from '@/ui/imagens/escolherImagem';
import { useAcao } from '@/ui/tela/useAcao';
import { palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Link, Toque } from '@/ui/widgets/Toque';
import { VEU_DE_FOTO } from '../constantes';
import { CAPAS } from './capas';
import { Capa } from './pecas';
import { apagarCapa, type DonoDaCapa, enviarCapa } from './perfil';

/** A cover's photo, which the service keeps as soon as it is chosen or removed. */
export function useFotoDaCapa(dono: DonoDaCapa, inicial: string | null | undefined) {
  // The initial address is read on the first render alone, so a later change of the inicial
  // argument does not replace what is shown here.
  const [foto, setFoto] = useState(inicial);
  // The button is disabled while this action is busy, which keeps a second upload from starting on
  // top of the first.
  const trocarCapa = useAcao(
    async () => {
      const imagem = await escolherImagem({ recorte: [3, 1], qualidade: 0.85 });
      // Without a chosen image nothing is sent and the current photo stays. After an upload, the
      // state takes the address the service answers with, not the device's own uri.
      if (imagem) setFoto(await enviarCapa(dono, imagem.uri));
    },
    { mensagem: 'Não foi possível enviar a capa.' },
  );
  const removerCapa = useAcao(
    async () => {
      // The deletion is awaited first, so when it fails the photo stays on screen and matches what
      // the service still holds.
      await apagarCapa(dono);
      setFoto(null);
    },
    { mensagem: 'Não foi possível remover a foto.' },
  );
  return { foto, trocarCapa, removerCapa };
}

type Props = {
  capa: ReturnType<typeof useFotoDaCapa>;
  /**
   * The id of an entry in CAPAS, such as 'azul'. With an id that is not in the list no swatch is
   * checked, while Capa falls back to the first palette.
   */
  cor: string;
  aoMudarCor: (cor: string) => void;
  /** The photo or logo, over the cover's edge. */
  retrato: ReactNode;
  nome: string;
  apoio: string;
  nota: string;
};

/** The head of a page as others will see it, with what changes it. */
export function EditorDeCapa({ capa: { foto, trocarCapa, removerCapa }, cor, aoMudarCor, ...props }: Props) {
  const tema = useTheme();
  return (
    <Cartao rente>
      <Capa foto={foto} cor={cor} altura={120}>
        <Toque disabled={trocarCapa.ocupada} onPress={trocarCapa.executar} style={estilos.alterar}>
          {trocarCapa.ocupada ? (
            <ActivityIndicator size="small" color={palette.white} />
          ) : (
            <Ico name="camera" color="branco" />
          )}
          <Texto tamanho="sm" peso="bold" cor="branco">
            Alterar capa
          </Texto>
        </Toque>
      </Capa>
      <Coluna gap="md" style={estilos.corpo}>
        <Linha topo style={estilos.retrato}>
          {props.retrato}
          <Coluna flex gap={0} style={estilos.nome}>
            <Texto tipo="destaque" peso="bold" linhas={1}>
              {props.nome}
            </Texto>
            {props.apoio ? (
              <Texto tipo="legenda" linhas={2}>
                {props.apoio}
              </Texto>
            ) : null}
          </Coluna>
        </Linha>
        <Divisa />
        <Texto tipo="rotulo">Cor da capa</Texto>
        <Linha role="radiogroup" gap={6}>
          {CAPAS.map(({ id, nome, cores }) => (
            <Toque
              key={id}
              role="radio"
              aria-checked={id === cor}
              rotulo={`Cor ${nome}`}
              onPress={() => aoMudarCor(id)}
              style={[estilos.amostra, { backgroundColor: cores[0], borderColor: id === cor ? tema.text : cores[0] }]}
            />
          ))}
        </Linha>
        {foto ? (
          <Link texto="Remover foto da capa" icone="trash-can-outline" cor="perigo" onPress={removerCapa.executar} />
        ) : null}
        <Texto tipo="legenda">{props.nota}</Texto>
      </Coluna>
    </Cartao>
  );
}

/**
 * The body is pulled up by 40 so that the portrait overlaps the cover. The name sits in that same
 * raised row, so its top margin of 46 brings it back down, 6 below the cover's edge.
 */
const estilos = StyleSheet.create({
  alterar: {
    position: 'absolute',
    right: spacing.sm,
    bottom: spacing.sm,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderRadius: radius.full,
    backgroundColor: VEU_DE_FOTO,
  },
  // The raised row must not take the taps meant for the cover's button.
  corpo: { padding: spacing.lg, paddingTop: 0, marginTop: -40, pointerEvents: 'box-none' },
  retrato: { pointerEvents: 'box-none' },
  nome: { marginTop: 46 },
  amostra: { width: 44, height: 44, flexShrink: 1, borderWidth: 3, borderRadius: radius.md },
});
