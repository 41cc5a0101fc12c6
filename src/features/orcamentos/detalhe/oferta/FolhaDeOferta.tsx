import { useIsFocused } from '@react-navigation/native';
import { FlatList } from 'react-native';
import { buscarCatalogoOferta } from '@/features/orcamentos/ofertas';
import { EntradaDeBusca } from '@/ui/campos/CampoDeBusca';
import { Folha } from '@/ui/folhas/Folha';
import { useAbrir } from '@/ui/navegacao/abrir';
import { Carga } from '@/ui/tela/Carga';
import { useCarga } from '@/ui/tela/useCarga';
import { spacing } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';
import { Configuracao } from './Configuracao';
import { LinhaComAcao } from './LinhaComAcao';
import type { Montagem } from './useNovaOferta';

/** First the product, then its price and the reason for it. The sheet steps aside while a product is being registered. */
export function FolhaDeOferta({ nova }: { nova: Montagem }) {
  const { estado, oferta, mudar } = nova;
  const { paraOCombo } = estado;
  const emFoco = useIsFocused();
  const titulo = oferta ? 'Por que você recomenda?' : 'Escolha o produto';
  return (
    <Folha
      alta
      visible={estado.aberta && emFoco}
      titulo={paraOCombo ? 'Adicionar ao combo' : titulo}
      onClose={() => mudar({ aberta: false, paraOCombo: false })}
      aoTocarFora={() => mudar({ aberta: paraOCombo, paraOCombo: false })}
    >
      {oferta && !paraOCombo ? <Configuracao nova={nova} oferta={oferta} /> : <Produtos nova={nova} />}
    </Folha>
  );
}

function Produtos({ nova: { estado, mudar, escolher } }: { nova: Montagem }) {
  const abrir = useAbrir();
  const { busca } = estado;
  const achados = useCarga((bd) => buscarCatalogoOferta(bd, busca), { filtros: [busca] });
  const nome = busca.trim();
  const inedito =
    nome.length >= 2 && !achados.dados?.some(({ descricao }) => descricao.toLowerCase() === nome.toLowerCase());
  return (
    <Coluna flex gap="md" style={{ marginTop: spacing.sm }}>
      <EntradaDeBusca
        autoFocus
        placeholder="Buscar no catálogo…"
        value={busca}
        onChangeText={(texto) => mudar({ busca: texto })}
      />
      <Carga carga={achados}>
        {(produtos) => (
          <FlatList
            data={produtos}
            keyExtractor={({ id }) => String(id)}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={{ gap: spacing.sm }}
            ListHeaderComponent={
              inedito ? (
                <LinhaComAcao
                  titulo={`Cadastrar "${nome}"`}
                  detalhe="Criar no catálogo e usar nesta oferta"
                  acao="+"
                  onPress={() => abrir('CatalogoCreate', { nomeInicial: nome, voltarPara: 'OrcamentoDetail' })}
                />
              ) : null
            }
            ListEmptyComponent={
              nome.length < 2 ? (
                <Texto cor="secundario">Seu catálogo está vazio. Digite um nome para criar o item.</Texto>
              ) : null
            }
            renderItem={({ item }) => (
              <LinhaComAcao
                titulo={item.descricao}
                detalhe={`${fmt.brl(item.preco ?? 0)} · ${item.unidade || 'un'}`}
                onPress={() => escolher(item)}
              />
            )}
          />
        )}
      </Carga>
    </Coluna>
  );
}
