/*
 * Draws the choice of where a banner or button leads: first the kind of destination, then the
 * field that kind needs. The destination stays with the caller: renderDestino reads it from its
 * props and reports each change through aoMudar as a complete type and value pair. TelaPicker
 * keeps one piece of state of its own, whether its sheet is open, and hands back the key of the
 * tapped screen.
 */
import { Fragment, useState } from 'react';
import { ScrollView } from 'react-native';
import { Input } from '@/ui/campos/Input';
import { Marcacao } from '@/ui/campos/Marcacao';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Folha } from '@/ui/folhas/Folha';
import { spacing } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Texto } from '@/ui/widgets/Texto';
import type { Destino } from '../formatos';
import type { Conteudo } from './conteudo';

/**
 * The keys are the destino_tipo values that the branches of renderDestino compare with, so a kind
 * added here needs a branch there to get its value.
 */
const COM_TOQUE = { artigo: 'Artigo', tela: 'Tela do app', externo: 'Link externo' };

type Props = {
  rotulo?: string;
  destino: Destino;
  conteudo: Conteudo;
  /**
   * Receives both fields at once, so a caller can merge the result into a larger record in one
   * step.
   */
  aoMudar: (destino: Destino) => void;
  podeSerNenhum?: boolean;
};

/** Where a banner or a button leads. */
export function renderDestino({ rotulo, destino, conteudo, aoMudar, podeSerNenhum }: Props) {
  const { destino_tipo } = destino;
  // Spread into the article and screen pickers as their valor and aoMudar. A change made here
  // keeps the current kind and replaces the value alone.
  const valor = {
    valor: destino.destino_valor ?? '',
    aoMudar: (destino_valor: string) => aoMudar({ destino_tipo, destino_valor }),
  };
  // Choosing another kind does not carry the old value over: an article's slug would mean nothing
  // as a screen key or a link.
  return (
    <>
      <Opcoes
        rotulo={rotulo}
        opcoes={podeSerNenhum ? { nenhum: 'Só imagem', ...COM_TOQUE } : COM_TOQUE}
        valor={destino_tipo}
        aoMudar={(tipo) => aoMudar({ destino_tipo: tipo, destino_valor: '' })}
      />
      {destino_tipo === 'artigo' && (
        <Opcoes opcoes={conteudo.artigos.map(({ slug, titulo }) => [slug, titulo])} {...valor} />
      )}
      {destino_tipo === 'tela' && <TelaPicker conteudo={conteudo} {...valor} />}
      {destino_tipo === 'externo' && (
        <Input
          label="Endereço do link"
          dica="https://..."
          helper="Cole o endereço completo. Se faltar o https://, o sistema completa sozinho."
          autoCapitalize="none"
          autoCorrect={false}
          keyboardType="url"
          value={valor.valor}
          onChangeText={valor.aoMudar}
        />
      )}
    </>
  );
}

function TelaPicker({
  conteudo,
  valor,
  aoMudar,
}: {
  conteudo: Conteudo;
  valor: string;
  aoMudar: (chave: string) => void;
}) {
  const [aberto, setAberto] = useState(false);
  // A missing or an empty telas_grupos falls back to one group built from the flat map: { inicio:
  // 'Início' } becomes a group 'Telas' with the item { chave: 'inicio', rotulo: 'Início' }.
  const grupos = conteudo.telas_grupos?.length
    ? conteudo.telas_grupos
    : [{ grupo: 'Telas', itens: Object.entries(conteudo.telas).map(([chave, rotulo]) => ({ chave, rotulo })) }];
  // Undefined when the stored key is in none of the groups; the button then asks for a screen
  // instead of showing a label.
  const escolhida = grupos.flatMap(({ itens }) => itens).find(({ chave }) => chave === valor);
  const fechar = () => setAberto(false);
  // Group names and screen keys serve as React keys, so names must differ between groups, and
  // screen keys within a group.
  return (
    <>
      <Button
        title={escolhida?.rotulo ?? 'Escolher a tela'}
        icone="view-grid-outline"
        variant="secondary"
        onPress={() => setAberto(true)}
      />
      <Folha visible={aberto} onClose={fechar} alta>
        <CabecalhoDaFolha titulo="Escolha a tela" subtitulo="" aoFechar={fechar} />
        <ScrollView>
          {grupos.map(({ grupo, itens }) => (
            <Fragment key={grupo}>
              <Texto tipo="rotulo" style={{ marginTop: spacing.md }}>
                {grupo}
              </Texto>
              {itens.map(({ chave, rotulo }) => (
                <Marcacao
                  key={chave}
                  unica
                  titulo={rotulo}
                  valor={chave === valor}
                  aoMudar={() => {
                    // One tap both chooses and closes; the sheet has no confirming step.
                    aoMudar(chave);
                    fechar();
                  }}
                />
              ))}
            </Fragment>
          ))}
        </ScrollView>
      </Folha>
    </>
  );
}
