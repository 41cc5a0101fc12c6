import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { fmt } from '@/ui/textos/formatos';
import { diaOuTexto } from '@/ui/textos/mascaras';
import { Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link } from '@/ui/widgets/Toque';
import { SELOS } from '../aspecto';
import type { Item } from '../itens';
import { emPromocao, precoCheio, precoVigente } from '../regras';
import { type FormDoItem, TermosDePesquisa } from './campos';
import type { Especificacao } from './partes';

const MEDIDAS = [
  ['peso_kg', 'Peso (kg)'],
  ['largura_cm', 'Largura (cm)'],
  ['altura_cm', 'Altura (cm)'],
  ['profundidade_cm', 'Profundidade (cm)'],
] as const;

/** `linha` tells the rows apart, also those that are not stored yet. */
export type LinhaDeSpec = Especificacao & { linha: number };

type PropsDasSpecs = { specs: readonly LinhaDeSpec[]; aoMudar: (specs: LinhaDeSpec[]) => void };

export function Especificacoes({ specs, aoMudar }: PropsDasSpecs) {
  const mudar = (linha: number, mudanca: Partial<Especificacao>) =>
    aoMudar(specs.map((spec) => (spec.linha === linha ? { ...spec, ...mudanca } : spec)));
  const proxima = Math.max(0, ...specs.map(({ linha }) => linha)) + 1;
  return (
    <>
      <Texto tipo="legenda">Tensão, corrente, alcance do IR — o que o cliente compara na hora de decidir.</Texto>
      {specs.map(({ linha, chave, valor }, posicao) => (
        <Linha key={linha} gap={6}>
          <Input
            label="Característica"
            value={chave}
            maxLength={60}
            onChangeText={(texto) => mudar(linha, { chave: texto })}
            containerStyle={{ flex: 1 }}
          />
          <Input
            label="Valor"
            value={valor}
            maxLength={200}
            onChangeText={(texto) => mudar(linha, { valor: texto })}
            containerStyle={{ flex: 1 }}
          />
          <BotaoDeIcone
            icone="close"
            rotulo={`Remover especificação ${posicao + 1}`}
            onPress={() => aoMudar(specs.filter((spec) => spec.linha !== linha))}
            style={{ width: 28 }}
          />
        </Linha>
      ))}
      <Link
        icone="plus"
        texto="Adicionar especificação"
        onPress={() => aoMudar([...specs, { linha: proxima, chave: '', valor: '' }])}
      />
    </>
  );
}

/** Promotions are set on the service: here they can only be read. */
export function Promocao({ item }: { item: Item }) {
  if (!emPromocao(item)) return null;
  const cheio = precoCheio(item);
  const fim = diaOuTexto(item.promocao_fim);
  return (
    <Aviso tom="perigo" icone="sale" titulo={(item.promocao_nome || 'Promoção').toUpperCase()}>
      <Linha quebra>
        <Texto tipo="titulo">{fmt.brl(precoVigente(item))}</Texto>
        {cheio !== null && (
          <Texto cor="secundario" style={{ textDecorationLine: 'line-through' }}>
            {fmt.brl(cheio)}
          </Texto>
        )}
      </Linha>
      <Texto tipo="legenda">
        Este preço vale nos orçamentos novos e no site.{fim ? ` Termina em ${fim}.` : ''} O preço de venda abaixo não
        muda — quando a promoção acabar, ele volta sozinho.
      </Texto>
    </Aviso>
  );
}

export function FichaTecnica(form: FormDoItem) {
  const { dados, mudar, campo } = form;
  return (
    <>
      <Input {...campo('garantia_meses', 'Garantia (meses)')} keyboardType="number-pad" />
      <TermosDePesquisa {...form} />
      <Input {...campo('video_url', 'Vídeo do produto (YouTube)')} autoCapitalize="none" autoCorrect={false} />
      <GrupoDeChips rotulo="Selo na vitrine do site">
        {SELOS.map(({ chave, rotulo, cor }) => (
          <Chip
            key={chave}
            label={rotulo}
            cor={cor}
            selected={chave === dados.selo}
            onPress={() => mudar({ selo: chave === dados.selo ? '' : chave })}
          />
        ))}
      </GrupoDeChips>
      <Texto tipo="legenda">
        Aparece no canto do cartão, na vitrine. Toque de novo para tirar. O texto e a cor de cada selo ficam no Editor
        do site.
      </Texto>
      <LadoALado>
        {MEDIDAS.map(([nome, rotulo]) => (
          <Input key={nome} {...campo(nome, rotulo)} keyboardType="decimal-pad" containerStyle={comLargura(150)} />
        ))}
      </LadoALado>
    </>
  );
}
