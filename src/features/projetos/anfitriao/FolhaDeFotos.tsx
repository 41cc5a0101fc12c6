import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Folha } from '@/ui/folhas/Folha';
import { Loading } from '@/ui/tela/Loading';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { useEstavel } from '@/ui/tela/useEstavel';
import { radius } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { ImagemAutenticada } from '@/ui/widgets/ImagemAutenticada';
import { Texto } from '@/ui/widgets/Texto';
import { useEnviando } from '../useEnviando';
import { escolherFoto, type Origem } from './escolherFoto';
import { addFoto, type Foto, listarFotos, prepararFotos, TIPOS_DE_FOTO } from './fotos';

type Props = {
  projeto: number;
  equipamento: { uid: string; nome: string };
  /** The kind of the next photo: it outlasts the sheet. */
  tipo: string;
  aoMudarTipo: (tipo: string) => void;
  aoGuardar: (uid: string) => void;
  aoFechar: () => void;
};

export function FolhaDeFotos({ projeto, equipamento: { uid, nome }, tipo, aoMudarTipo, aoGuardar, aoFechar }: Props) {
  const carga = useCarga(
    async (bd) => (await listarFotos(bd, projeto)).filter(({ equip_uid }) => equip_uid === uid).reverse(),
    { assunto: [uid], filtros: [useEnviando()] },
  );
  const recarregar = useEstavel(carga.recarregar);
  const baixar = useEstavel(async () => {
    await prepararFotos(await getDb(), projeto);
    await recarregar();
  });
  useEffect(() => void baixar(), [baixar]);

  const adicionar = useAcao(
    async (origem: Origem) => {
      const foto = await escolherFoto(origem);
      if (!foto) return;
      await addFoto(await getDb(), projeto, uid, tipo, foto);
      aoGuardar(uid);
      await recarregar();
      void baixar();
    },
    { mensagem: 'Não foi possível salvar a foto.' },
  );

  return (
    <Folha visible onClose={aoFechar}>
      <CabecalhoDaFolha titulo={`Fotos — ${nome}`} aoFechar={aoFechar} />
      <Coluna gap="lg">
        <GrupoDeChips>
          {[...TIPOS_DE_FOTO].map(([chave, rotulo]) => (
            <Chip key={chave} label={rotulo} selected={chave === tipo} onPress={() => aoMudarTipo(chave)} />
          ))}
        </GrupoDeChips>
        <Linha>
          <Button
            title="Câmera"
            icone="camera-outline"
            loading={adicionar.ocupada}
            onPress={() => adicionar.executar('camera')}
            style={estilos.botao}
          />
          <Button
            title="Galeria"
            icone="image-outline"
            variant="secondary"
            disabled={adicionar.ocupada}
            onPress={() => adicionar.executar('galeria')}
            style={estilos.botao}
          />
        </Linha>
        <View style={estilos.fotos}>
          {carga.estado === 'carregando' ? (
            <Loading />
          ) : carga.dados?.length ? (
            <Fileira>
              {carga.dados.map((foto) => (
                <Miniatura key={foto.id} foto={foto} />
              ))}
            </Fileira>
          ) : (
            <Texto cor="secundario" centro>
              Nenhuma foto ainda.
            </Texto>
          )}
        </View>
      </Coluna>
    </Folha>
  );
}

function Miniatura({ foto }: { foto: Foto }) {
  const rotulo = TIPOS_DE_FOTO.get(foto.tipo) ?? foto.tipo;
  return (
    <Coluna gap={2} centro>
      <ImagemAutenticada
        source={{ uri: foto.uri }}
        contentFit="cover"
        accessibilityLabel={`Foto: ${rotulo}`}
        style={estilos.miniatura}
      />
      <Texto tipo="legenda" peso="bold">
        {rotulo}
      </Texto>
      {foto._dirty === 1 && (
        <Texto tipo="legenda" cor="aviso">
          ⏳ Enviando
        </Texto>
      )}
    </Coluna>
  );
}

const estilos = StyleSheet.create({
  botao: { flex: 1 },
  fotos: { minHeight: 132, justifyContent: 'center' },
  miniatura: { width: 88, height: 88, borderRadius: radius.md },
});
