import type { Dispatch, SetStateAction } from 'react';
import { StyleSheet, View } from 'react-native';
import { escolherImagens } from '@/ui/imagens/escolherImagem';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useAcao } from '@/ui/tela/useAcao';
import { useContorno } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { Cartao } from '@/ui/widgets/Cartao';
import { Fileira } from '@/ui/widgets/Fileira';
import { Ico } from '@/ui/widgets/Ico';
import { ImagemAutenticada } from '@/ui/widgets/ImagemAutenticada';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link, Toque } from '@/ui/widgets/Toque';
import { VEU_DE_FOTO } from '../constantes';
import { MAXIMO_DE_MIDIAS, type MidiaEscolhida, type Rascunho } from './rascunho';

type Props = { midias: MidiaEscolhida[]; setRascunho: Dispatch<SetStateAction<Rascunho>> };

export function MidiasDoRascunho({ midias, setRascunho }: Props) {
  const abrir = useAbrir();
  const tracejado = [estilos.tracejado, { borderColor: useContorno() }];
  const vagas = MAXIMO_DE_MIDIAS - midias.length;

  const pickMidia = useAcao(async () => {
    const escolhidas = await escolherImagens(vagas, { videos: true, qualidade: 0.85 });
    const novas = escolhidas.map(({ uri, video }): MidiaEscolhida => ({ uri, tipo: video ? 'video' : 'imagem' }));
    if (novas.length === 0) return;
    setRascunho((antes) => ({
      ...antes,
      tipo: antes.tipo === 'texto' ? 'foto' : antes.tipo,
      midias: [...antes.midias, ...novas],
    }));
  });
  const trocar = (uri: string, por: MidiaEscolhida[]) =>
    setRascunho((antes) => ({ ...antes, midias: antes.midias.flatMap((midia) => (midia.uri === uri ? por : midia)) }));
  const removeMidia = (uri: string) => trocar(uri, []);
  const editarMidia = (uri: string) =>
    abrir('ImageEditor', { uri, modo: 'editar', onSalvar: (nova) => trocar(uri, [{ uri: nova, tipo: 'imagem' }]) });

  return (
    <Cartao titulo="Fotos e Vídeos" direita={vagas > 0 && <Link texto="+ Adicionar" onPress={pickMidia.executar} />}>
      {midias.length === 0 ? (
        <Toque onPress={pickMidia.executar} style={[tracejado, estilos.convite]}>
          <Ico name="image-multiple-outline" size={30} color="acento" />
          <Texto cor="secundario" centro>
            Toque para adicionar fotos ou vídeos
          </Texto>
        </Toque>
      ) : (
        <Fileira>
          {midias.map(({ uri, tipo }, i) => (
            <View key={uri} style={estilos.miniatura}>
              <ImagemAutenticada source={{ uri }} contentFit="cover" style={StyleSheet.absoluteFill} />
              {tipo === 'video' ? (
                <View style={estilos.veu}>
                  <Ico name="play" size={30} color="branco" />
                </View>
              ) : (
                <BotaoDeIcone
                  icone="pencil"
                  rotulo={`Editar foto ${i + 1}`}
                  cor="branco"
                  tamanho={15}
                  onPress={() => editarMidia(uri)}
                  style={[estilos.canto, { left: 3 }]}
                />
              )}
              <BotaoDeIcone
                icone="close"
                rotulo={`Remover mídia ${i + 1}`}
                cor="branco"
                tamanho={16}
                onPress={() => removeMidia(uri)}
                style={[estilos.canto, { right: 3 }]}
              />
            </View>
          ))}
          {vagas > 0 && (
            <Toque
              rotulo="Adicionar fotos ou vídeos"
              onPress={pickMidia.executar}
              style={[tracejado, estilos.miniatura]}
            >
              <Ico name="plus" size={28} color="secundario" />
            </Toque>
          )}
        </Fileira>
      )}
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  tracejado: { alignItems: 'center', justifyContent: 'center', borderWidth: 1.5, borderStyle: 'dashed' },
  convite: { gap: spacing.sm, padding: spacing.xl, borderRadius: radius.md },
  miniatura: { width: 80, height: 80, borderRadius: radius.md, overflow: 'hidden' },
  veu: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: VEU_DE_FOTO },
  canto: {
    position: 'absolute',
    top: 3,
    width: 26,
    height: 26,
    borderRadius: radius.full,
    backgroundColor: VEU_DE_FOTO,
  },
});
