import { View } from 'react-native';
import type { Item } from '@/negocio/orcamentos/tipos';
import { ehMaterial, ehPendente, ehServico, somarValores, versaoAprovada } from '@/negocio/orcamentos/totais';
import { ehAprovado } from '@/registros/status/orcamentos';
import { comLargura } from '@/ui/campos/LadoALado';
import { palette, spacing } from '@/ui/tema/tema';
import { comoUnidade, fmt, plural } from '@/ui/textos/formatos';
import { Abas } from '@/ui/widgets/Abas';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Dado } from '@/ui/widgets/Dado';
import { Texto } from '@/ui/widgets/Texto';
import { BarraDePartes } from '../BarraDePartes';
import { COR_DOS_MATERIAIS } from './cores';
import type { DetalheOrcamento, Vista } from './detalhe';
import { Secao } from './Secao';

const fmtQtd = (quantidade: number | null) => String(Math.round((quantidade ?? 0) * 1000) / 1000);
const somar = (itens: readonly Item[]) => somarValores(itens.map(({ total }) => total));
const seHouver = (sinal: string, valor: number | null | undefined) =>
  valor && valor > 0 ? `${sinal} ${fmt.brl(valor)}` : null;

type Props = { detalhe: DetalheOrcamento; vista: Vista; versaoId: number | undefined; escolher: (id: number) => void };

/** What the quote sells, one version at a time. */
export function Itens({ detalhe: { orcamento, itens, versoes }, vista, versaoId, escolher }: Props) {
  if (itens.length === 0 && !orcamento.total) return null;
  const contam = vista.itens.filter((item) => !ehPendente(item));
  const servicos = contam.filter(ehServico);
  const materiais = contam.filter(ehMaterial);
  const partes = [
    { nome: 'Serviços', valor: somar(servicos), cor: palette.brand },
    { nome: 'Materiais', valor: somar(materiais), cor: COR_DOS_MATERIAIS },
  ];
  const aprovada = ehAprovado(orcamento.status) ? versaoAprovada(versoes, orcamento) : undefined;
  const abas = versoes.map(({ id, nome }) => ({
    key: id,
    label: nome ?? '',
    marca: id === aprovada?.id ? '  · aprovada' : undefined,
  }));
  return (
    <Secao chave="itens" titulo="Itens do orçamento" icone="format-list-bulleted" preenchida={itens.length > 0}>
      {versoes.length > 1 && (
        <View style={{ marginHorizontal: -spacing.lg, marginTop: -spacing.sm }}>
          <Abas opcoes={abas} valor={versaoId} aoMudar={escolher} />
        </View>
      )}
      {partes.some(({ valor }) => valor > 0) && (
        <Coluna gap={6}>
          <BarraDePartes partes={partes} />
          <Linha entre quebra gap={2}>
            {partes.map(({ nome, valor, cor }) => (
              <Texto key={nome} tipo="legenda" peso="semibold" cor={cor}>{`${nome} ${fmt.brl(valor)}`}</Texto>
            ))}
          </Linha>
        </Coluna>
      )}
      <Grupo titulo="Serviços" rodape="Subtotal serviços" itens={servicos} />
      <Grupo titulo="Materiais / Produtos" rodape="Subtotal materiais" itens={materiais} />
      <Dado rotulo="Desconto" valor={seHouver('−', vista.desconto)} cor="sucesso" />
      <Dado rotulo="Taxa de entrega" valor={seHouver('+', orcamento.taxa_entrega)} />
      <Dado rotulo={orcamento.taxa_descricao || 'Outras taxas'} valor={seHouver('+', orcamento.outras_taxas)} />
      <Dado rotulo="Total" valor={fmt.brl(vista.total)} cor="marca" forte />
    </Secao>
  );
}

function Grupo({ titulo, rodape, itens }: { titulo: string; rodape: string; itens: readonly Item[] }) {
  if (itens.length === 0) return null;
  return (
    <Coluna gap="md">
      <Linha entre>
        <Texto tipo="rotulo">{titulo}</Texto>
        <Texto tipo="legenda">{plural(itens.length, 'item', 'itens')}</Texto>
      </Linha>
      {itens.map((item) => (
        <Linha key={item.id} quebra topo gap="md" style={{ rowGap: 0 }}>
          <Texto style={comLargura(90)}>{item.descricao || '—'}</Texto>
          <Coluna gap={0} style={{ marginLeft: 'auto', alignItems: 'flex-end' }}>
            <Texto tipo="legenda">{`${fmtQtd(item.quantidade)} ${comoUnidade(item.unidade) || 'un'} × ${fmt.brl(item.preco_unit ?? 0)}`}</Texto>
            <Texto peso="semibold">{fmt.brl(item.total ?? 0)}</Texto>
          </Coluna>
        </Linha>
      ))}
      <Dado rotulo={rodape} valor={fmt.brl(somar(itens))} />
      <Divisa />
    </Coluna>
  );
}
