import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { useAppStore } from '@/core/session/estado';
import { motivoDaFalha } from '@/core/session/recusa';
import { CORES } from '@/negocio/ordens/regras';
import { Input } from '@/ui/campos/Input';
import { confirmar } from '@/ui/folhas/confirmar';
import { escolherImagem } from '@/ui/imagens/escolherImagem';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { SelosDaBarra } from '@/ui/tela/AppBar';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useEstavel } from '@/ui/tela/useEstavel';
import { useSairSemSalvar } from '@/ui/tela/useSairSemSalvar';
import { palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { plural } from '@/ui/textos/formatos';
import { Abas } from '@/ui/widgets/Abas';
import { Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { ImagemAutenticada } from '@/ui/widgets/ImagemAutenticada';
import { Texto } from '@/ui/widgets/Texto';
import { ALVO, BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { ComOrdem, useGravar, useOrdem } from '../useOrdem';
import { enviarFotosOsPendentes } from './envio';
import { guardarFoto, listarFotos } from './fotos';
import { prepararFotosOsOffline } from './offline';
import { editarLegendaFoto, excluirFotoLocal, type FotoOs } from './registros';

const CATEGORIAS = {
  antes: { label: 'Antes', icone: 'magnify', cor: CORES.ardosia },
  durante: { label: 'Durante', icone: 'wrench-outline', cor: CORES.laranja },
  depois: { label: 'Depois', icone: 'check-circle-outline', cor: CORES.feito },
} as const;
type Categoria = keyof typeof CATEGORIAS;

/** A failure shows on the photo's own line. */
const enviar = () => void enviarFotosOsPendentes().catch(() => undefined);

type PropsDaLegenda = { texto: string; aoMudar: (texto: string) => void; aoSalvar: () => void };

const CampoDaLegenda = ({ texto, aoMudar, aoSalvar }: PropsDaLegenda) => (
  <Linha gap={0} style={{ padding: spacing.xs }}>
    <Input
      aria-label="Legenda"
      placeholder="Legenda..."
      maxLength={200}
      autoFocus
      returnKeyType="done"
      value={texto}
      onChangeText={aoMudar}
      onSubmitEditing={aoSalvar}
      containerStyle={{ flex: 1 }}
    />
    <BotaoDeIcone icone="check" cor="sucesso" rotulo="Salvar legenda" onPress={aoSalvar} />
  </Linha>
);

export function OSPhotosScreen({ route }: PropsTela<'OSPhotos'>) {
  const carga = useOrdem(route.params.id, async (bd, { id }) => ({ fotos: (await listarFotos(bd, id)).reverse() }));
  const tema = useTheme();
  const gravar = useGravar(carga.recarregar);
  const [categoria, setCategoria] = useState<Categoria>('durante');
  const [legenda, setLegenda] = useState<{ foto: number; antes: string; texto: string }>();
  const { icone, cor } = CATEGORIAS[categoria];
  const todas = carga.dados?.fotos ?? [];
  const da = (qual: string) => todas.filter((foto) => foto.categoria === qual);
  // Without signal, the photos that are here already will do.
  useFocusEffect(useCallback(() => void prepararFotosOsOffline().catch(() => undefined), []));

  // A synchronisation may give the order another row while the camera is open.
  const idAtual = useEstavel(() => carga.dados?.os.id ?? route.params.id);
  const pickPhoto = useAcao(
    async (origem: 'camera' | 'galeria') => {
      const { user } = useAppStore.getState();
      if (!user) return;
      void salvarLegenda(); // a phone short of memory ends the app behind its camera
      const texto = origem === 'camera' ? 'Câmera não autorizada.' : 'Galeria não autorizada.';
      const imagem = await escolherImagem({
        origem,
        qualidade: 0.8,
        recorte: true,
        semPermissao: { titulo: 'Permissão negada', texto },
      });
      if (!imagem) return;
      await guardarFoto(await getDb(), user, idAtual(), imagem.uri, categoria);
      await carga.recarregar();
      enviar();
    },
    { mensagem: (erro) => motivoDaFalha(erro, 'Não foi possível salvar a foto.') },
  );
  const alterada = legenda !== undefined && legenda.texto !== legenda.antes;
  async function salvarLegenda() {
    if (!alterada) return setLegenda(undefined);
    await gravar(legenda.foto, async (bd) => {
      await editarLegendaFoto(bd, legenda.foto, legenda.texto);
      setLegenda(undefined);
      enviar();
    });
  }
  // A caption also counts without its tick: whoever goes on to the next photo, or leaves, has written it.
  useSairSemSalvar(alterada, () => salvarLegenda().then(() => true));
  async function escreverLegenda({ id, legenda }: FotoOs) {
    await salvarLegenda();
    setLegenda({ foto: id, antes: legenda ?? '', texto: legenda ?? '' });
  }
  const deletarFoto = ({ id }: FotoOs) =>
    gravar(id, async (bd) => {
      if (!(await confirmar('Excluir foto', 'Remover esta foto?', { sim: 'Excluir', destrutivo: true }))) return;
      await excluirFotoLocal(bd, id);
      enviar();
    });

  return (
    <Tela
      titulo="Fotos da OS"
      voltar
      acento={cor}
      acoes={
        <SelosDaBarra>
          <Badge tom="neutro" label={plural(todas.length, 'foto')} />
        </SelosDaBarra>
      }
    >
      <Abas
        opcoes={(Object.keys(CATEGORIAS) as Categoria[]).map((key) => ({
          key,
          ...CATEGORIAS[key],
          contagem: da(key).length,
        }))}
        valor={categoria}
        aoMudar={setCategoria}
      />
      <ComOrdem carga={carga}>
        {() => (
          <Pagina>
            <Linha>
              <Button
                title="Câmera"
                icone="camera-outline"
                size="lg"
                loading={pickPhoto.ocupada}
                onPress={() => pickPhoto.executar('camera')}
                style={estilos.botao}
              />
              <Button
                title="Galeria"
                icone="image-outline"
                variant="secondary"
                size="lg"
                disabled={pickPhoto.ocupada}
                onPress={() => pickPhoto.executar('galeria')}
                style={estilos.botao}
              />
            </Linha>
            {da(categoria).length === 0 && (
              <EmptyState
                iconName={icone}
                title="Nenhuma foto"
                description={`Use os botões acima para adicionar fotos "${categoria}"`}
              />
            )}
            <Linha quebra topo entre gap={0}>
              {da(categoria).map((foto) => (
                <Cartao key={foto.id} rente style={estilos.foto}>
                  <ImagemAutenticada
                    source={{ uri: foto.uri }}
                    contentFit="cover"
                    accessibilityLabel={foto.legenda || 'Foto da OS'}
                    style={[estilos.imagem, { backgroundColor: tema.bgMuted }]}
                  />
                  <View style={estilos.selo}>
                    <Badge size="sm" label={categoria} bg={cor} color={palette.white} />
                  </View>
                  <BotaoDeIcone
                    icone="close"
                    cor="branco"
                    tamanho={18}
                    rotulo="Excluir foto"
                    onPress={() => deletarFoto(foto)}
                    style={estilos.excluir}
                  />
                  {foto._dirty || foto.enviada !== 1 ? (
                    <Toque rotulo="Tentar enviar alterações da foto" onPress={enviar} style={estilos.linha}>
                      <Texto tipo="legenda" cor={foto.sync_erro ? 'aviso' : 'secundario'}>
                        {foto.sync_erro ? 'Envio pendente · tentar novamente' : 'Salva no aparelho'}
                      </Texto>
                    </Toque>
                  ) : null}
                  {legenda?.foto === foto.id ? (
                    <CampoDaLegenda
                      texto={legenda.texto}
                      aoMudar={(texto) => setLegenda({ ...legenda, texto })}
                      aoSalvar={salvarLegenda}
                    />
                  ) : (
                    <Toque onPress={() => escreverLegenda(foto)} style={estilos.linha}>
                      <Texto tamanho="sm" linhas={1} cor={foto.legenda ? 'texto' : 'marca'}>
                        {foto.legenda || '+ Adicionar legenda'}
                      </Texto>
                    </Toque>
                  )}
                </Cartao>
              ))}
            </Linha>
          </Pagina>
        )}
      </ComOrdem>
    </Tela>
  );
}

const estilos = StyleSheet.create({
  botao: { flex: 1, paddingHorizontal: spacing.sm },
  foto: { width: '48.5%', marginBottom: spacing.md, overflow: 'hidden' },
  imagem: { width: '100%', aspectRatio: 1 },
  selo: { position: 'absolute', top: spacing.sm, left: spacing.sm },
  excluir: {
    position: 'absolute',
    top: spacing.xs,
    right: spacing.xs,
    width: 32,
    height: 32,
    minWidth: 32,
    minHeight: 32,
    borderRadius: radius.full,
    backgroundColor: palette.red,
  },
  linha: { minHeight: ALVO, justifyContent: 'center', paddingHorizontal: spacing.md },
});
