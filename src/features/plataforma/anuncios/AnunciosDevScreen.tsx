/*
 * Lists announcements and lets the user create, edit, publish, withdraw or delete them. One query
 * holds the rows and the total, and a separate state holds the open form. Publishing and deleting
 * change the loaded list in place once the service has answered, while saving the form closes it
 * and reads the list again.
 */
import { useState } from 'react';
import { confirmar } from '@/ui/folhas/confirmar';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone } from '@/ui/widgets/Toque';
import { anotarFalha } from '../consultas';
import { formatDateTime } from '../formatos';
import { Lista } from '../Lista';
import { type Anuncio, alternarAnuncio, buscarAnuncios, CATEGORIAS, excluirAnuncio } from './anuncios';
import { FormularioDoAnuncio } from './FormularioDoAnuncio';

type Props = { anuncio: Anuncio; ocupado: boolean } & Record<'aoAlternar' | 'aoEditar' | 'aoExcluir', () => void>;

/**
 * Keeps no state of its own: it draws the announcement it is given and reports taps. While its row
 * is busy the publish button shows loading and deletion is disabled.
 */
function CartaoDoAnuncio({ anuncio, ocupado, aoAlternar, aoEditar, aoExcluir }: Props) {
  const { titulo, resumo, url_destino, publicado } = anuncio;
  // A category not in the table borrows the first entry, so the card still has a label, icon and
  // tone.
  const { label, icone, tom } = CATEGORIAS.find(({ key }) => key === anuncio.categoria) ?? CATEGORIAS[0];
  return (
    <Cartao faixa={publicado ? 'marca' : undefined}>
      <Linha entre>
        <Badge label={label} icone={icone} tom={tom} />
        <Badge label={publicado ? 'Publicado' : 'Rascunho'} tom={publicado ? 'sucesso' : 'neutro'} />
      </Linha>
      <Texto tipo="destaque">{titulo}</Texto>
      {resumo ? (
        <Texto cor="secundario" linhas={2}>
          {resumo}
        </Texto>
      ) : null}
      {url_destino ? (
        <Texto tipo="legenda" cor="marca" linhas={1}>
          {url_destino}
        </Texto>
      ) : null}
      <Texto tipo="legenda">{`${publicado ? 'Publicado' : 'Atualizado'} ${formatDateTime(anuncio.updated_at)}`}</Texto>
      <Linha>
        <Button
          size="sm"
          title={publicado ? 'Despublicar' : 'Publicar'}
          variant={publicado ? 'secondary' : 'primary'}
          loading={ocupado}
          onPress={aoAlternar}
          style={{ flexGrow: 1 }}
        />
        <Button size="sm" title="Editar" variant="outline" onPress={aoEditar} style={{ flexGrow: 1 }} />
        <BotaoDeIcone icone="trash-can-outline" rotulo={`Excluir ${titulo}`} disabled={ocupado} onPress={aoExcluir} />
      </Linha>
    </Cartao>
  );
}

export function AnunciosDevScreen() {
  const lista = useConsulta(() => buscarAnuncios().catch(anotarFalha('AnunciosDevScreen')));
  // Undefined means no form, an empty object a new announcement, and an object with anuncio an
  // edit. Each opening creates a new object, and aoSalvar relies on that to tell one opening from
  // another.
  const [aberto, setAberto] = useState<{ anuncio?: Anuncio }>();
  // Toggling and deleting share one action keyed by announcement id, so either of them marks the
  // whole row as busy and leaves the other rows usable.
  const acao = useAcao(
    async ({ id, titulo }: Anuncio, qual: 'alternar' | 'excluir') => {
      if (qual === 'alternar') {
        // The service's answer is used instead of negating the local value. If a colleague had
        // already published a row that still shows as a draft here, the toggle withdraws it, and
        // the row correctly stays a draft.
        const publicado = await alternarAnuncio(id);
        return lista.mudar((antes) => ({
          ...antes,
          itens: antes.itens.map((a) => (a.id === id ? { ...a, publicado } : a)),
        }));
      }
      const pergunta = `Excluir "${titulo}"? Esta ação não pode ser desfeita.`;
      // A refusal ends the action before anything is sent or changed.
      if (!(await confirmar('Excluir anúncio', pergunta, { sim: 'Excluir', destrutivo: true }))) return;
      await excluirAnuncio(id);
      // The total is lowered by hand because the subtitle reads it rather than counting rows:
      // after one deletion, 41 becomes 40. If the request fails, this line is not reached and the
      // row stays.
      lista.mudar((antes) => ({ ...antes, total: antes.total - 1, itens: antes.itens.filter((a) => a.id !== id) }));
    },
    { porLinha: ({ id }, _) => id },
  );
  // The name aberto here is the opening seen by the render that created this callback, while atual
  // is the present one. They are compared by identity, so a form closed and reopened during the
  // save is left alone, even for the same announcement. The reload is not awaited, so the closing
  // does not wait for it.
  const aoSalvar = () => {
    // Only the form that was saved closes, not one that was opened meanwhile.
    setAberto((atual) => (atual === aberto ? undefined : atual));
    void lista.recarregar();
  };

  // The form is mounted only while aberto is set, so closing it discards its text and the next
  // opening starts from the announcement's own values.
  return (
    <Tela
      titulo="Anúncios"
      subtitulo={`${lista.dados?.total ?? '…'} no total`}
      voltar
      acoes={<BotaoDaBarra rotulo="+ Novo" onPress={() => setAberto({})} />}
    >
      <Lista
        consulta={lista}
        itens={lista.dados?.itens}
        chave={({ id }) => id}
        vazio={{
          icon: 'bullhorn-outline',
          title: 'Nenhum anúncio cadastrado',
          description: 'Toque em "+ Novo" para criar o primeiro',
        }}
      >
        {(anuncio) => (
          <CartaoDoAnuncio
            anuncio={anuncio}
            ocupado={acao.ocupadaEm(anuncio.id)}
            aoAlternar={() => acao.executar(anuncio, 'alternar')}
            aoEditar={() => setAberto({ anuncio })}
            aoExcluir={() => acao.executar(anuncio, 'excluir')}
          />
        )}
      </Lista>
      {aberto && (
        <FormularioDoAnuncio anuncio={aberto.anuncio} aoFechar={() => setAberto(undefined)} aoSalvar={aoSalvar} />
      )}
    </Tela>
  );
}
