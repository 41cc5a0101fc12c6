import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { Input } from '@/ui/campos/Input';
import { useDebounce } from '@/ui/campos/useDebounce';
import { comOpacidade } from '@/ui/tema/cores';
import { palette, radius } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link } from '@/ui/widgets/Toque';
import { CORES, textoDoPreco } from '../aspecto';
import { Miniatura } from '../Miniatura';
import type { TipoDeItem } from '../regras';
import { useAutor } from '../useAutor';
import { buscarNoCatalogo, type ItemEscolhido, MINIMO_DE_LETRAS } from './consultas';
import { Sugestao, Sugestoes } from './Sugestoes';

type Props = {
  onSelect: (item: ItemEscolhido) => void;
  tipoFiltro?: TipoDeItem;
  placeholder?: string;
  onOpenBrowser?: () => void;
  /** Tints the buttons for browsing and for kits: "#rrggbb". */
  browserColor?: string;
  onOpenKits?: () => void;
  onSaveKit?: () => void;
  /** Offered when nothing is found; gets the typed text. */
  onAddNew?: (texto: string) => void;
};

/** Only the newest search counts; a failed one leaves the list as it was. */
function useResultados(texto: string, tipo: TipoDeItem | undefined, aberto: boolean) {
  const assentado = useDebounce(texto, 260);
  const procurado = texto ? assentado : '';
  const pedido = `${tipo}:${procurado}`;
  const [achado, setAchado] = useState<{ pedido: string; itens: ItemEscolhido[] }>();
  useEffect(() => {
    if (!aberto) return setAchado(undefined);
    let vale = true;
    void getDb()
      .then((bd) => buscarNoCatalogo(bd, procurado, tipo))
      .catch(() => undefined)
      .then((itens) => vale && setAchado((antes) => ({ pedido, itens: itens ?? antes?.itens ?? [] })));
    return () => {
      vale = false;
    };
  }, [aberto, pedido, procurado, tipo]);
  return { itens: (aberto && achado?.itens) || [], buscando: aberto && achado?.pedido !== pedido };
}

function Resultado({
  item,
  podeVerValores,
  onPress,
}: {
  item: ItemEscolhido;
  podeVerValores: boolean;
  onPress(): void;
}) {
  const produto = item.tipo === 'produto';
  const promocao = podeVerValores && item.em_promocao;
  return (
    <Sugestao onPress={onPress}>
      <Miniatura item={item} lado={44} />
      <Coluna flex gap={2}>
        <Linha quebra gap={6}>
          <Badge size="sm" label={produto ? 'Produto' : 'Serviço'} tom={produto ? 'info' : 'sucesso'} />
          <Linha gap={6} style={estilos.preco}>
            {podeVerValores && item.preco_tabela !== null && (
              <Texto tipo="legenda" style={estilos.riscado}>
                {fmt.brl(item.preco_tabela)}
              </Texto>
            )}
            <Texto cor={promocao ? 'perigo' : 'texto'} peso={promocao ? 'extrabold' : 'semibold'}>
              {textoDoPreco(item.preco, podeVerValores)}
              {item.unidade ? ` / ${item.unidade}` : ''}
            </Texto>
          </Linha>
        </Linha>
        <Texto linhas={2}>{item.descricao}</Texto>
      </Coluna>
    </Sugestao>
  );
}

/** The field through which a quote or a kit takes an item from the catalogue, at today's price. */
export function CatalogoPicker({
  onSelect,
  tipoFiltro,
  placeholder = 'Buscar no catálogo...',
  browserColor = palette.brand,
  ...acoes
}: Props) {
  const { onOpenBrowser, onOpenKits, onSaveKit, onAddNew } = acoes;
  const { podeVerValores } = useAutor();
  const [texto, setTexto] = useState('');
  const [ativo, setAtivo] = useState(false);
  const digitado = texto.trim();
  const aberto = ativo || digitado.length >= MINIMO_DE_LETRAS;
  const { itens, buscando } = useResultados(digitado, tipoFiltro, aberto);
  const fechar = () => {
    setTexto('');
    setAtivo(false);
  };
  const botao = (parte: number) => ({
    cor: browserColor,
    style: [estilos.botao, { backgroundColor: comOpacidade(browserColor, parte) }],
  });

  return (
    <Coluna gap="xs">
      <Input
        accessibilityLabel={placeholder}
        placeholder={placeholder}
        value={texto}
        onChangeText={setTexto}
        onFocus={() => setAtivo(true)}
        autoCorrect={false}
        autoCapitalize="none"
        returnKeyType="search"
        rowStyle={[estilos.campo, aberto && { borderColor: palette.brand }]}
        leftIcon={<Ico name="magnify" size={20} color="secundario" />}
        rightIcon={
          <Linha gap={2}>
            {buscando ? (
              <ActivityIndicator color={palette.brand} style={estilos.botao} />
            ) : (
              (ativo || texto !== '') && (
                <BotaoDeIcone icone="close" rotulo="Limpar busca" onPress={fechar} style={estilos.botao} />
              )
            )}
            {onOpenBrowser && (
              <BotaoDeIcone
                icone="book-multiple-outline"
                rotulo="Ver o catálogo"
                onPress={onOpenBrowser}
                {...botao(0.08)}
              />
            )}
            {onOpenKits && <BotaoDeIcone icone="grid-large" rotulo="Kits" onPress={onOpenKits} {...botao(0.05)} />}
          </Linha>
        }
      />
      {onSaveKit && <Link texto="salvar como kit" cor="secundario" onPress={onSaveKit} style={estilos.aDireita} />}
      {!texto && !onOpenBrowser && <Texto tipo="legenda">Digite 2 ou mais letras para buscar</Texto>}
      {itens.length > 0 && (
        <Sugestoes>
          {itens.map((item) => (
            <Resultado
              key={item.id}
              item={item}
              podeVerValores={podeVerValores}
              onPress={() => {
                onSelect(item);
                fechar();
              }}
            />
          ))}
        </Sugestoes>
      )}
      {aberto &&
        !buscando &&
        itens.length === 0 &&
        (onAddNew ? (
          <Link
            texto={`+ Adicionar "${digitado}"`}
            cor={CORES.secaoDeServicos}
            onPress={() => {
              onAddNew(digitado);
              setTexto('');
            }}
          />
        ) : (
          <Texto tipo="legenda">{`Nenhum item para "${texto}" — adicione manualmente abaixo.`}</Texto>
        ))}
    </Coluna>
  );
}

const estilos = StyleSheet.create({
  campo: { paddingRight: 4 },
  botao: { width: 40, height: 40, borderRadius: radius.sm },
  aDireita: { alignSelf: 'flex-end' },
  preco: { marginLeft: 'auto' },
  riscado: { textDecorationLine: 'line-through' },
});
