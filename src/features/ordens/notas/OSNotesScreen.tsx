import { useRef } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { lerRascunho, type Rascunho, useRascunho } from '@/negocio/ordens/rascunho';
import type { Comentario, Ordem } from '@/negocio/ordens/registros';
import { Input } from '@/ui/campos/Input';
import { confirmar } from '@/ui/folhas/confirmar';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Pagina } from '@/ui/tela/Pagina';
import { Rodape, Tela } from '@/ui/tela/Tela';
import { useTom } from '@/ui/tema/cores';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link } from '@/ui/widgets/Toque';
import { removerFilho } from '../linhas';
import { ComOrdem, useGravar, useOrdem, usePapeis } from '../useOrdem';
import { comentar, ehDoAutor, listarComentarios } from './comentarios';
import { type Notas, useNotasDoTecnico } from './useNotasDoTecnico';

function NotasDoTecnico({ os, rascunho }: { os: Ordem; rascunho: Rascunho<Notas> }) {
  const { texto, situacao, digitar } = useNotasDoTecnico(os, rascunho);
  const aviso = situacao === 'salvo' ? 'Salvo ✓' : situacao === 'salvando' ? 'Salvando…' : '';
  return (
    <Cartao
      titulo="Notas do técnico"
      icone="note-edit-outline"
      direita={
        <Texto tipo="legenda" cor={situacao === 'salvo' ? 'sucesso' : 'secundario'}>
          {aviso}
        </Texto>
      }
    >
      <Input
        label="Observações da execução"
        helper="Salvo automaticamente ao digitar."
        multiline
        numberOfLines={4}
        value={texto}
        onChangeText={digitar}
      />
    </Cartao>
  );
}

/** Only one's own comments can be removed; they stand on the right. */
function Balao({ comentario, aoRemover }: { comentario: Comentario; aoRemover?: () => void }) {
  const tema = useTheme();
  const { cheio } = useTom();
  return (
    <Coluna gap={2} style={{ alignItems: aoRemover ? 'flex-end' : 'flex-start' }}>
      {!aoRemover && (
        <Texto tipo="legenda" peso="bold">
          {comentario.autor_nome}
        </Texto>
      )}
      <View style={[estilos.balao, { backgroundColor: aoRemover ? cheio : tema.bgMuted }]}>
        <Texto cor={aoRemover ? 'branco' : 'texto'}>{comentario.texto}</Texto>
      </View>
      <Linha>
        <Texto tipo="legenda">{fmt.datetime(comentario.criado_em)}</Texto>
        {aoRemover && <Link texto="Remover" cor="perigo" onPress={aoRemover} />}
      </Linha>
    </Coluna>
  );
}

type Digitado = { texto: string };

type PropsDoNovo = {
  os: Ordem;
  rascunho: Rascunho<Digitado>;
  gravar: ReturnType<typeof useGravar>;
  aoEnviar: () => void;
};

/** What was written and not sent yet outlives the screen. */
function NovoComentario({ os, rascunho, gravar, aoEnviar }: PropsDoNovo) {
  const { autor } = usePapeis();
  const novo = useRascunho<Digitado>(
    rascunho,
    () => ({ texto: '' }),
    ({ texto }) => texto.trim() !== '',
  );
  const { texto } = novo.valor;
  const addNota = async () => {
    if (!texto.trim()) return;
    await gravar('novo', () => novo.entregar((tx) => comentar(tx, os.id, texto, autor)));
    aoEnviar();
  };
  return (
    <Linha>
      <Input
        aria-label="Novo comentário"
        placeholder="Adicionar comentário interno…"
        multiline
        returnKeyType="send"
        submitBehavior="submit"
        value={texto}
        onChangeText={(digitado) => novo.mudar({ texto: digitado })}
        onSubmitEditing={addNota}
        containerStyle={{ flex: 1 }}
        style={{ maxHeight: 110 }}
      />
      <BotaoDeIcone
        icone="arrow-up-circle"
        cor="acento"
        tamanho={38}
        rotulo="Enviar comentário"
        disabled={!texto.trim()}
        onPress={addNota}
      />
    </Linha>
  );
}

export function OSNotesScreen({ route }: PropsTela<'OSNotes'>) {
  const carga = useOrdem(route.params.id, async (bd, { id }) => ({
    comentarios: await listarComentarios(bd, id),
    notas: await lerRascunho<Notas>(bd, 'notas', id),
    novo: await lerRascunho<Digitado>(bd, 'comentario', id),
  }));
  const { autor } = usePapeis();
  const gravar = useGravar(carga.recarregar);
  const rolagem = useRef<ScrollView>(null);

  const deleteNota = (id: number) =>
    gravar(id, async (bd) => {
      if (await confirmar('Remover nota', 'Remover esta nota?', { sim: 'Remover', destrutivo: true }))
        await removerFilho(bd, 'os_notas', id);
    });

  return (
    <Tela titulo="Notas da OS" voltar>
      <ComOrdem carga={carga}>
        {({ os, comentarios, notas, novo }) => (
          <>
            <Pagina ref={rolagem}>
              <NotasDoTecnico os={os} rascunho={notas} />
              <Cartao
                titulo="Comentários internos"
                icone="forum-outline"
                direita={<Badge tom="neutro" label={String(comentarios.length)} />}
              >
                {comentarios.map((comentario) => (
                  <Balao
                    key={comentario.id}
                    comentario={comentario}
                    aoRemover={ehDoAutor(comentario, autor) ? () => deleteNota(comentario.id) : undefined}
                  />
                ))}
                {comentarios.length === 0 && (
                  <Texto cor="secundario" centro>
                    {'Nenhum comentário ainda.\nUse o campo abaixo para adicionar.'}
                  </Texto>
                )}
              </Cartao>
            </Pagina>
            <Rodape>
              <NovoComentario
                os={os}
                rascunho={novo}
                gravar={gravar}
                aoEnviar={() => setTimeout(() => rolagem.current?.scrollToEnd(), 100)}
              />
            </Rodape>
          </>
        )}
      </ComOrdem>
    </Tela>
  );
}

const estilos = StyleSheet.create({
  balao: { maxWidth: '88%', borderRadius: radius.lg, paddingHorizontal: spacing.md, paddingVertical: spacing.sm },
});
