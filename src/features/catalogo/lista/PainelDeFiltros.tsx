import { ScrollView } from 'react-native';
import { Folha } from '@/ui/folhas/Folha';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { useCarga } from '@/ui/tela/useCarga';
import { spacing } from '@/ui/tema/tema';
import { plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { CORES } from '../aspecto';
import { type Contagem, categoriasEmUso, contarFiltros, type Filtros, ORDENS, SEM_FILTROS } from './consulta';

type Props = {
  filtros: Filtros;
  filtrar: (mudancas: Partial<Filtros>) => void;
  contagem: Contagem;
  podeVerValores: boolean;
  aoFechar: () => void;
};

/** Every choice applies at once, to the list behind it. */
export function PainelDeFiltros({ filtros, filtrar, contagem, podeVerValores, aoFechar }: Props) {
  const navegacao = useNavegacao();
  const { dados: categorias = [] } = useCarga(categoriasEmUso);
  const estados = [
    { recorte: 'baixo', rotulo: 'Baixo estoque', cor: CORES.alerta, itens: contagem.baixo },
    { recorte: 'inativo', rotulo: 'Inativos', cor: 'neutro', itens: contagem.inativos },
  ] as const;
  const gerenciar = () => {
    aoFechar();
    navegacao.navigate('Cadastros');
  };
  return (
    <Folha visible onClose={aoFechar}>
      <Linha entre style={{ minHeight: 32 }}>
        <Texto role="heading" tipo="titulo">
          Filtros
        </Texto>
        {contarFiltros(filtros) > 0 && (
          <Link texto="Limpar tudo" onPress={() => filtrar({ ...SEM_FILTROS, busca: filtros.busca })} />
        )}
      </Linha>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ gap: spacing.lg, paddingVertical: spacing.lg }}
      >
        <GrupoDeChips rotulo="ESTADO">
          {estados.map(({ recorte, rotulo, cor, itens }) => (
            <Chip
              key={recorte}
              label={itens > 0 ? `${rotulo} · ${itens}` : rotulo}
              cor={cor}
              selected={filtros.recorte === recorte}
              onPress={() => filtrar({ recorte: filtros.recorte === recorte ? 'all' : recorte })}
            />
          ))}
        </GrupoDeChips>
        {categorias.length > 0 && (
          <Coluna gap="xs">
            <Linha entre>
              <Texto tipo="rotulo">CATEGORIA</Texto>
              <Link texto="Gerenciar" onPress={gerenciar} />
            </Linha>
            <GrupoDeChips>
              {categorias.map((categoria) => (
                <Chip
                  key={categoria}
                  label={categoria}
                  selected={filtros.categoria === categoria}
                  onPress={() => filtrar({ categoria: filtros.categoria === categoria ? '' : categoria })}
                />
              ))}
            </GrupoDeChips>
          </Coluna>
        )}
        <GrupoDeChips rotulo="ORDENAR POR">
          {ORDENS.filter(({ chave }) => podeVerValores || !chave.includes('preco')).map(({ chave, rotulo }) => (
            <Chip
              key={chave}
              label={rotulo}
              selected={filtros.ordem === chave}
              onPress={() => filtrar({ ordem: chave })}
            />
          ))}
        </GrupoDeChips>
      </ScrollView>
      <Button title={`Ver ${plural(contagem.resultados, 'resultado')}`} onPress={aoFechar} />
    </Folha>
  );
}
