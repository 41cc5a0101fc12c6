import { valorDoItemDaOs } from '@/features/ordens/itens/itens';
import { usePapeis } from '@/features/ordens/useOrdem';
import type { ItemDaOs } from '@/negocio/ordens/registros';
import { origemDaOs, quantia } from '@/negocio/ordens/regras';
import { useAbrir } from '@/ui/navegacao/abrir';
import { fmt, juntar } from '@/ui/textos/formatos';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Dado } from '@/ui/widgets/Dado';
import { Dobra } from '@/ui/widgets/Dobra';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import type { Ficha } from '../ficha';

const A_MOSTRA = 3;

function descrever({ tipo, quantidade, unidade, executado }: ItemDaOs) {
  const especie = tipo === 'servico' ? 'Serviço' : tipo === 'produto' ? 'Produto' : 'Material';
  return juntar(
    [especie, `${quantia(quantidade)} ${unidade || 'un'}`, executado === 1 && (tipo === 'servico' ? 'feito' : 'usado')],
    ', ',
  );
}

type Props = { titulo: string; itens: ItemDaOs[]; vazio?: string; fechado?: boolean; verItens: () => void };

/** The items of one origin. Without `vazio`, an empty group is left out. */
function Grupo({ titulo, itens, vazio, fechado, verItens }: Props) {
  const { administra } = usePapeis();
  if (itens.length === 0 && !vazio) return null;
  const feitos = itens.filter(({ executado }) => executado).length;
  return (
    <Dobra titulo={titulo} icone="tag-outline" abertaNoInicio={!fechado}>
      {itens.length === 0 && <Texto cor="secundario">{vazio}</Texto>}
      {itens.slice(0, A_MOSTRA).map((item) => (
        <Linha key={item.id}>
          <Coluna flex gap={0}>
            <Texto linhas={1} peso="medium" cor={item.executado ? 'secundario' : 'texto'}>
              {item.descricao}
            </Texto>
            <Texto tipo="legenda">{descrever(item)}</Texto>
          </Coluna>
          {administra && <Texto cor={item.executado ? 'secundario' : 'texto'}>{fmt.brl(valorDoItemDaOs(item))}</Texto>}
        </Linha>
      ))}
      {administra && itens.length > 0 && (
        <>
          <Divisa />
          <Dado
            rotulo={`${feitos} de ${itens.length} feitos, subtotal`}
            valor={fmt.brl(itens.reduce((soma, item) => soma + valorDoItemDaOs(item), 0))}
          />
        </>
      )}
      <Link
        texto={itens.length > A_MOSTRA ? `Ver todos os ${itens.length}` : itens.length > 0 ? 'Ver tudo' : 'Gerenciar'}
        onPress={verItens}
      />
    </Dobra>
  );
}

export function ItensDaOs({ os, itens }: Ficha) {
  const abrir = useAbrir();
  const verItens = () => abrir('OSItens', { id: os.id });
  const de = (origem: string) => itens.filter((item) => item.origem === origem);
  const usados = itens.filter(({ quantidade_utilizada }) => quantidade_utilizada !== null);
  const semVendidos =
    origemDaOs(os).tipo === 'avulsa'
      ? 'OS avulsa: não houve orçamento. O que for feito entra como item adicional.'
      : 'O orçamento de origem não trouxe itens.';
  return (
    <>
      <Grupo titulo="O que foi vendido" itens={de('contratado')} vazio={semVendidos} verItens={verItens} />
      <Grupo titulo="Acrescentado em campo" itens={de('adicional')} verItens={verItens} />
      <Grupo
        titulo="Itens sem origem registrada"
        itens={itens.filter(({ origem }) => origem !== 'contratado' && origem !== 'adicional')}
        fechado
        verItens={verItens}
      />
      <Dobra titulo="Materiais usados" icone="package-variant" abertaNoInicio>
        <Coluna gap={0}>
          <Link texto="Registrar quantidade usada →" onPress={verItens} />
          <Texto tipo="legenda">Informe o consumo de cada material do atendimento.</Texto>
        </Coluna>
        {usados.length === 0 && <Texto cor="secundario">Nenhum registrado ainda.</Texto>}
        {usados.slice(0, A_MOSTRA).map((item) => (
          <Coluna key={item.id} gap={0}>
            <Texto linhas={1} peso="medium">
              {item.descricao}
            </Texto>
            <Texto tipo="legenda">{`previsto ${quantia(item.quantidade)}, usado ${quantia(item.quantidade_utilizada)} ${item.unidade || 'un'}`}</Texto>
          </Coluna>
        ))}
        {usados.length > A_MOSTRA && <Link texto={`Ver todos os ${usados.length}`} onPress={verItens} />}
        <Link
          icone="cart-outline"
          texto="Pedir material"
          onPress={() => abrir('CompraCreate', { id_os: os.id, numero_os: os.numero ?? undefined })}
        />
      </Dobra>
    </>
  );
}
