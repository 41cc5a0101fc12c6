/*
 * Draws the card where the site's address and the company's own domain are edited, each with its
 * own save button. Typed text lives in local state tied to the answer it was typed over, and
 * saving hands a single change to `acao`. Once a domain is saved and the service reports on it, a
 * panel shows its state, a link to check it again and the records to create, which are copied by a
 * tap.
 */
import { useState } from 'react';
import { Input, type InputProps } from '@/ui/campos/Input';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao, Nota } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Link, Toque } from '@/ui/widgets/Toque';
import { useCopiar } from '../pecas';
import { type Dominio, limparSlug, type MeuSiteResposta, type MudancaDoSite } from './site';

type Props = { resposta: MeuSiteResposta; ocupado: boolean; acao: (mudanca: MudancaDoSite) => void };

/** Where the site is found: its address at the service, and a domain of the company's own. */
export function Enderecos({ resposta, ocupado, acao }: Props) {
  const { site, dominio } = resposta;
  // The saved values in the form that the inputs need: a missing domain is an empty string, so an
  // untouched field compares equal and its button stays disabled.
  const salvos = { slug: site.slug, dominio_proprio: site.dominio_proprio ?? '' };
  // What is typed lasts until the next answer.
  const [digitado, setDigitado] = useState({ sobre: resposta, ...salvos });
  // Compared by identity: a new answer object drops the typed text even if its contents are the
  // same. With "loja" saved and "loja-2" typed, the field shows "loja-2" until `resposta` is
  // replaced, then whatever the new answer holds. No effect is needed to reset the state.
  const { slug, dominio_proprio } = digitado.sobre === resposta ? digitado : salvos;
  // Starts from the values now shown, not from the raw state, so the first key after a new answer
  // does not bring back old text in the other field.
  const digitar = (campo: Partial<typeof salvos>) => setDigitado({ sobre: resposta, slug, dominio_proprio, ...campo });

  return (
    <Cartao>
      <CampoComSalvar
        label="Endereço do site"
        value={slug}
        onChangeText={(texto) => digitar({ slug: limparSlug(texto) })}
        maxLength={60}
        mudou={slug !== salvos.slug}
        ocupado={ocupado}
        salvar={() => acao({ slug })}
      />
      <CampoComSalvar
        label="Domínio próprio"
        value={dominio_proprio}
        onChangeText={(texto) => digitar({ dominio_proprio: texto })}
        maxLength={120}
        keyboardType="url"
        mudou={dominio_proprio !== salvos.dominio_proprio}
        ocupado={ocupado}
        salvar={() => acao({ dominio_proprio })}
      />
      {site.dominio_proprio && dominio ? (
        <PainelDoDominio dominio={dominio} ocupado={ocupado} verificar={() => acao({ acao: 'verificar_dominio' })} />
      ) : null}
    </Cartao>
  );
}

type PropsDoCampo = InputProps & { mudou: boolean; ocupado: boolean; salvar: () => void };

/**
 * The button works only while the text differs from the saved one and no request is running. The
 * input's own settings come after the spread, so a caller cannot turn capitals or autocorrection
 * back on.
 */
const CampoComSalvar = ({ mudou, ocupado, salvar, ...campo }: PropsDoCampo) => (
  <Linha>
    <Input {...campo} autoCapitalize="none" autoCorrect={false} containerStyle={{ flex: 1 }} />
    <Button
      title="Salvar"
      rotulo={`Salvar ${campo.label}`}
      size="sm"
      variant={mudou ? 'primary' : 'secondary'}
      disabled={ocupado || !mudou}
      onPress={salvar}
    />
  </Linha>
);

/**
 * From the colour word in the service's label to the tone used by the widgets. A word that is not
 * here falls back to 'neutro' in the panel.
 */
const TONS = new Map([
  ['ok', 'sucesso'],
  ['aviso', 'aviso'],
  ['erro', 'perigo'],
]);

function PainelDoDominio({
  dominio,
  ocupado,
  verificar,
}: {
  dominio: Dominio;
  ocupado: boolean;
  verificar: () => void;
}) {
  // The default covers a report without instructions, which then shows only the label and its
  // text.
  const { rotulo, erro, instrucoes = [] } = dominio;
  const tom = TONS.get(rotulo.cor) ?? 'neutro';
  const copiar = useCopiar();
  return (
    <Nota faixa={tom}>
      <Linha>
        <Ico name="circle" size={10} color={tom} />
        <Texto tipo="destaque" flex>
          {rotulo.texto}
        </Texto>
        <Link texto="Verificar" disabled={ocupado} onPress={verificar} />
      </Linha>
      <Texto tipo="legenda">{erro || rotulo.ajuda}</Texto>
      {instrucoes.length > 0 && (
        <Cartao>
          <Texto peso="semibold">No painel do seu provedor de domínio, crie:</Texto>
          {instrucoes.map(({ tipo, nome, valor }) => (
            <Toque key={`${tipo} ${nome} ${valor}`} onPress={() => copiar(valor, `${tipo} · ${valor}`)}>
              <Coluna gap={0}>
                <Texto tipo="legenda">{`${tipo} · ${nome}`}</Texto>
                <Texto cor="marca" peso="semibold" linhas={1}>
                  {valor}
                </Texto>
              </Coluna>
            </Toque>
          ))}
          <Texto tipo="legenda">
            Toque em uma linha para copiar. A mudança pode levar algumas horas para valer em toda a internet.
          </Texto>
        </Cartao>
      )}
    </Nota>
  );
}
