/*
 * Edits the blocks of an article: a card for each block with buttons to move or remove it, and
 * chips that add new ones. It holds no state; each change is a function from the old list to a new
 * one, sent up through alterar and aimed at a block by its key. A section's fields draw this same
 * editor for the blocks inside it, with the same callback, so changes at both levels take one
 * route.
 */
import { StyleSheet } from 'react-native';
import { Input } from '@/ui/campos/Input';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import { useContorno } from '@/ui/tema/cores';
import { spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone } from '@/ui/widgets/Toque';
import type { Bloco } from '../formatos';
import type { Conteudo } from './conteudo';
import { renderDestino } from './EscolhaDeDestino';
import { Foto } from './Foto';
import { add, type BlocoEmEdicao, mover, muda, remove, TIPOS_DE_BLOCO } from './rascunho';

/**
 * alterar takes a function, not a finished list, so a change that comes late, such as the end of a
 * photo upload, can start from the list as it is then and not as it was when drawn.
 */
type Comuns = { conteudo: Conteudo; alterar: (mudanca: (artigo: BlocoEmEdicao[]) => BlocoEmEdicao[]) => void };

/** The blocks of the article, or of one of its sections, and the chips that add to them. */
export function EditorDeBlocos({ lista, secao, ...comuns }: Comuns & { lista: BlocoEmEdicao[]; secao?: number }) {
  // lista is only what is drawn here. The functions given to alterar work on the article's whole
  // list, even inside a section, so a key must be unique across the article and not just among its
  // neighbours.
  const { alterar } = comuns;
  // Inside a section the chip for 'secao' is left out, which keeps nesting to one level. The test
  // is against undefined because secao is a number, and a key of 0 would otherwise pass for the
  // article's own list.
  return (
    <>
      {lista.map((item) => (
        <Cartao key={item.chave} style={estilos.caixa}>
          <Linha gap={0} style={estilos.topo}>
            <Texto tipo="rotulo" flex>
              {TIPOS_DE_BLOCO.find(({ novo }) => novo.tipo === item.bloco.tipo)?.rotulo}
            </Texto>
            <BotaoDeIcone
              icone="arrow-up"
              rotulo="Subir"
              onPress={() => alterar((todos) => mover(todos, item.chave, -1))}
            />
            <BotaoDeIcone
              icone="arrow-down"
              rotulo="Descer"
              onPress={() => alterar((todos) => mover(todos, item.chave, 1))}
            />
            <BotaoDeIcone
              icone="close"
              cor="perigo"
              rotulo="Remover bloco"
              onPress={() => alterar((todos) => remove(todos, item.chave))}
            />
          </Linha>
          <Campos item={item} {...comuns} />
        </Cartao>
      ))}
      <GrupoDeChips>
        {TIPOS_DE_BLOCO.filter(({ novo }) => secao === undefined || novo.tipo !== 'secao').map(({ rotulo, novo }) => (
          <Chip
            key={rotulo}
            role="button"
            label={`+ ${rotulo}`}
            selected={false}
            onPress={() => alterar((todos) => add(todos, secao, novo))}
          />
        ))}
      </GrupoDeChips>
    </>
  );
}

function Campos({ item: { chave, bloco, filhos }, ...comuns }: Comuns & { item: BlocoEmEdicao }) {
  const contorno = useContorno();
  // Sends only the fields that changed, with this block's key.
  const mudar = (campos: Partial<Bloco>) => comuns.alterar((todos) => muda(todos, chave, campos));
  // False for a kind without a text field, and spreading false adds no props. The kinds that have
  // one share this pair and add just their label and limits.
  const texto = 'texto' in bloco && { value: bloco.texto, onChangeText: (novo: string) => mudar({ texto: novo }) };
  switch (bloco.tipo) {
    // The options work with strings while the block stores a number: choosing 'Médio' gives '3',
    // saved as 3. Left as a string, it would fail the strict comparison with 3 here and in
    // BlocoView, and the heading would show as large.
    case 'titulo':
      return (
        <>
          <Opcoes
            opcoes={{ 2: 'Grande', 3: 'Médio' }}
            valor={bloco.nivel === 3 ? '3' : '2'}
            aoMudar={(nivel) => mudar({ nivel: Number(nivel) })}
          />
          <Input label="Texto" {...texto} />
        </>
      );
    case 'paragrafo':
      return <Input label="Texto (**negrito** e [link](https://...))" multiline {...texto} />;
    // mudar is handed over as it is, so the object that Foto reports is applied directly as fields
    // of the block.
    case 'imagem':
      return (
        <>
          <Foto perfil="midia" path={bloco.path} url={bloco.url} aoEnviar={mudar} />
          <Input
            label="Legenda (opcional)"
            value={bloco.legenda ?? ''}
            onChangeText={(legenda) => mudar({ legenda })}
          />
        </>
      );
    // The link is stored as typed; BlocoView draws the id out of it only when the article is
    // shown.
    case 'video':
      return (
        <Input
          label="Link do YouTube"
          autoCapitalize="none"
          value={bloco.youtube}
          onChangeText={(youtube) => mudar({ youtube })}
        />
      );
    // The block itself serves as the destination, since it carries destino_tipo and destino_valor
    // beside its text.
    case 'botao':
      return (
        <>
          <Input label="Texto do botão" maxLength={60} {...texto} />
          {renderDestino({ destino: bloco, conteudo: comuns.conteudo, aoMudar: mudar })}
        </>
      );
    // A missing or unknown tone shows as 'Informação', as it does in the article.
    case 'aviso':
      return (
        <>
          <Opcoes
            opcoes={{ info: 'Informação', alerta: 'Atenção' }}
            valor={bloco.tom === 'alerta' ? 'alerta' : 'info'}
            aoMudar={(tom) => mudar({ tom })}
          />
          <Input label="Texto" multiline {...texto} />
        </>
      );
    // The blocks inside come from filhos, the editable items with keys of their own, and not from
    // the block's stored list. Passing chave as secao makes the inner chips add to this section
    // instead of the article.
    case 'secao':
      return (
        <>
          <Input label="Título da seção" value={bloco.titulo} onChangeText={(titulo) => mudar({ titulo })} />
          <LinhaDeInterruptor
            titulo="Já abre expandida"
            valor={Boolean(bloco.aberta)}
            aoMudar={(aberta) => mudar({ aberta })}
          />
          <Coluna gap="md" style={[estilos.dentro, { borderColor: contorno }]}>
            <EditorDeBlocos lista={filhos} secao={chave} {...comuns} />
          </Coluna>
        </>
      );
    default:
      return null; // a kind that this version does not know is kept as it is
  }
}

const estilos = StyleSheet.create({
  caixa: { gap: spacing.sm, padding: spacing.md },
  topo: { marginTop: -spacing.sm, marginRight: -spacing.sm },
  dentro: { paddingLeft: spacing.sm, borderLeftWidth: 2 },
});
