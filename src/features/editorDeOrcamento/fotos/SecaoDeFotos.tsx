import { useState } from 'react';
import { Input } from '@/ui/campos/Input';
import { MiniCalendario } from '@/ui/campos/MiniCalendario';
import { confirmar } from '@/ui/folhas/confirmar';
import { escolherImagem } from '@/ui/imagens/escolherImagem';
import { useCor } from '@/ui/tema/cores';
import { radius } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { ImagemAutenticada } from '@/ui/widgets/ImagemAutenticada';
import { Texto } from '@/ui/widgets/Texto';
import { useEditor, useEstado, useGravacao } from '../estado/contexto';
import { cancelar, FolhaDoEditor } from '../pecas/FolhaDoEditor';
import { Secao } from '../pecas/Secao';
import { useCampos } from '../pecas/useCampos';
import { BancoDeFotos } from './BancoDeFotos';
import { fotoSrc } from './fotoSrc';
import { adicionarFoto, type Foto, legendarFoto, MAXIMO_DE_FOTOS, removeFoto } from './fotos';
import { Grade, Quadrinho } from './Grade';

function FolhaDaFoto({ foto, aoFechar }: { foto: Foto; aoFechar: () => void }) {
  const { gravarMesmoAprovado: gravar } = useEditor();
  const { campos, mudou, mudar, aoMudar } = useCampos(foto);
  const saveFotoModal = useGravacao(async () => {
    await gravar((tx, orcamento) => legendarFoto(tx, orcamento, foto, campos));
    aoFechar();
  });
  const apagar = useGravacao(async () => {
    aoFechar();
    if (await confirmar('Remover foto', 'Remover esta foto do orçamento?', { sim: 'Remover', destrutivo: true }))
      await gravar((tx, orcamento) => removeFoto(tx, orcamento, foto));
  });
  return (
    <FolhaDoEditor
      titulo="Editar foto"
      subtitulo="Título, data e descrição da imagem"
      mudou={mudou}
      aoFechar={aoFechar}
      botoes={[
        { title: 'Apagar', textStyle: { color: useCor('perigo') }, onPress: apagar.executar },
        cancelar(aoFechar),
        { title: 'Salvar', loading: saveFotoModal.ocupada, onPress: saveFotoModal.executar },
      ]}
    >
      <ImagemAutenticada
        source={{ uri: fotoSrc(foto) }}
        contentFit="cover"
        style={{ height: 180, borderRadius: radius.md }}
      />
      <Input label="Título da foto" value={campos.titulo} onChangeText={aoMudar('titulo')} />
      <Texto tipo="rotulo">Data da foto</Texto>
      <MiniCalendario
        label="Selecionar data"
        minDate="2000-01-01"
        value={campos.data_foto}
        onChange={aoMudar('data_foto')}
        onClear={() => mudar({ data_foto: '' })}
      />
      <Input label="Descrição" multiline value={campos.descricao} onChangeText={aoMudar('descricao')} />
    </FolhaDoEditor>
  );
}

const SEM_CAMERA = { titulo: 'Permissão negada', texto: 'Permita acesso à câmera nas configurações.' };
const BOTAO = { variant: 'outline', size: 'sm', style: { flexGrow: 1, paddingHorizontal: 6 } } as const;

export function SecaoDeFotos() {
  const { gravarMesmoAprovado: gravar } = useEditor();
  const fotos = useEstado((estado) => estado.fotos);
  const [aberta, setAberta] = useState<Foto | 'banco' | null>(null);
  const aoFechar = () => setAberta(null);
  const adicionar = useGravacao(async (origem: 'camera' | 'galeria') => {
    const semPermissao = origem === 'camera' ? SEM_CAMERA : undefined;
    const imagem = await escolherImagem({ origem, semPermissao, recorte: [4, 3], qualidade: 0.85, guardar: true });
    if (imagem) await gravar((tx, orcamento) => adicionarFoto(tx, orcamento, { uri: imagem.uri }));
  });
  const tirarFoto = () => adicionar.executar('camera');
  return (
    <Secao
      titulo={`Fotos do orçamento (${fotos.length}/${MAXIMO_DE_FOTOS})`}
      icone="camera-outline"
      defaultOpen={false}
      dotColor={fotos.length > 0 && 'sucesso'}
    >
      {fotos.length === 0 ? (
        <Coluna centro gap="xs">
          <Ico name="camera-outline" size={32} color="apagado" />
          <Texto tipo="destaque">Nenhuma foto adicionada</Texto>
          <Texto tipo="legenda" centro>
            Adicione até 12 fotos — aparecem no final do PDF
          </Texto>
        </Coluna>
      ) : (
        <Grade>
          {fotos.map((foto, i) => (
            <Quadrinho
              key={foto.id}
              foto={foto}
              legenda={foto.titulo}
              rotulo={foto.titulo || `Foto ${i + 1}`}
              onPress={() => setAberta(foto)}
            />
          ))}
        </Grade>
      )}
      {fotos.length < MAXIMO_DE_FOTOS && (
        <Linha quebra gap={6}>
          <Button {...BOTAO} title="Câmera" icone="camera-outline" onPress={tirarFoto} />
          <Button {...BOTAO} title="Galeria" icone="image-outline" onPress={() => adicionar.executar('galeria')} />
          <Button
            {...BOTAO}
            title="Banco"
            rotulo="Banco de fotos"
            icone="folder-image"
            onPress={() => setAberta('banco')}
          />
        </Linha>
      )}
      <Texto tipo="legenda" centro>
        JPG ou PNG · proporção 4:3 · comprimido automaticamente
      </Texto>
      {aberta === 'banco' ? (
        <BancoDeFotos aoFechar={aoFechar} />
      ) : (
        aberta && <FolhaDaFoto foto={aberta} aoFechar={aoFechar} />
      )}
    </Secao>
  );
}
