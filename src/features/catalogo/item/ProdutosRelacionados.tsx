import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { lerRecusa } from '@/core/session/recusa';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { useAcao } from '@/ui/tela/useAcao';
import { type Carga, useCarga } from '@/ui/tela/useCarga';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { textoDoPreco } from '../aspecto';
import { buscarItem } from '../itens';
import { Miniatura } from '../Miniatura';
import { Sugestao, Sugestoes } from '../picker/Sugestoes';
import { useAutor } from '../useAutor';
import { buscarProdutosRel, desvincular, type Relacionado, type TipoDeRelacao, vincularProduto } from './relacionados';

const RELACOES = [
  { key: 'alternativa', label: 'Alternativa', titulo: 'ALTERNATIVAS' },
  { key: 'complemento', label: 'Complemento', titulo: 'COMPLEMENTOS' },
] as const;

const NA_GAVETA = 8;

type Props = {
  itemId: number;
  serverId: number | null;
  vinculos: Carga<Relacionado[]>;
  /** The kind of the next link. */
  tipo: TipoDeRelacao;
  aoMudarTipo: (tipo: TipoDeRelacao) => void;
};

function Produto({
  nome,
  marca,
  preco,
  linhas,
}: {
  nome: string | null;
  marca: string | null;
  preco: number | null;
  linhas: number;
}) {
  const { podeVerValores } = useAutor();
  return (
    <Coluna flex gap={0}>
      <Texto peso="semibold" linhas={linhas}>
        {nome}
      </Texto>
      <Texto tipo="legenda">{juntar([marca, textoDoPreco(preco, podeVerValores)])}</Texto>
    </Coluna>
  );
}

function Busca({ itemId, serverId, vinculos, tipo }: Props & { serverId: number }) {
  const [texto, setTexto] = useState('');
  const [focada, setFocada] = useState(false);
  const { dados: achados = [] } = useCarga((bd) => buscarProdutosRel(bd, itemId, texto), { filtros: [texto] });
  const vincular = useAcao(
    async (id: number) => {
      setFocada(false);
      const outro = (await buscarItem(await getDb(), id))?.server_id;
      if (!outro) return alertar('Sincronize primeiro', 'Este produto ainda não foi sincronizado com o servidor.');
      await vincularProduto(serverId, outro, tipo);
      setTexto('');
      await vinculos.recarregar();
    },
    { mensagem: (erro) => lerRecusa(erro).corpo?.erro || 'Não foi possível vincular.', porLinha: (id) => id },
  );
  const digitou = texto.trim() !== '';
  const gavetaRelAberta = focada || digitou;
  const nota =
    achados.length === 0
      ? digitou
        ? 'Nenhum produto com esse nome.'
        : 'Catálogo vazio.'
      : achados.length > NA_GAVETA && `Mostrando 8 de ${achados.length} — digite para refinar.`;
  return (
    <Coluna gap="xs">
      <Input
        accessibilityLabel="Buscar produto no catálogo"
        placeholder="Buscar produto no catálogo…"
        leftIcon={<Ico name="magnify" size={20} color="secundario" />}
        value={texto}
        onChangeText={setTexto}
        onFocus={() => setFocada(true)}
        autoCorrect={false}
        returnKeyType="search"
      />
      {gavetaRelAberta && (
        <Sugestoes aoFechar={() => setFocada(false)}>
          {achados.slice(0, NA_GAVETA).map((item) => {
            const vinculado = vinculos.dados?.some(({ id_item }) => id_item === item.server_id);
            return (
              <Sugestao key={item.id} disabled={vinculado} onPress={() => vincular.executar(item.id)}>
                <Miniatura item={item} lado={40} />
                <Produto nome={item.descricao} marca={item.marca} preco={item.preco} linhas={1} />
                <Ico name={vinculado ? 'check' : 'plus'} size={22} color={vinculado ? 'sucesso' : 'marca'} />
              </Sugestao>
            );
          })}
          {nota && (
            <Sugestao>
              <Texto tipo="legenda" flex>
                {nota}
              </Texto>
            </Sugestao>
          )}
        </Sugestoes>
      )}
    </Coluna>
  );
}

/** Links change on the service at once, apart from the editor's save. */
export function ProdutosRelacionados(props: Props) {
  const { serverId, vinculos, tipo, aoMudarTipo } = props;
  const remover = useAcao(
    async (doItem: number, id: number) => {
      await desvincular(doItem, id);
      vinculos.mudar((antes) => antes.filter(({ id_relacionado }) => id_relacionado !== id));
    },
    { mensagem: 'Não foi possível desvincular.', porLinha: (_item, id) => id },
  );
  if (!serverId)
    return (
      <EmptyState
        iconName="cloud-upload-outline"
        title="Salve e sincronize este produto antes de vincular relacionados."
      />
    );
  return (
    <Pagina>
      <Texto cor="secundario">
        Estes produtos aparecem na ficha deste item, no link do orçamento.
        <Trecho peso="bold"> Alternativas</Trecho> o cliente pode escolher no lugar;
        <Trecho peso="bold"> complementos</Trecho> são só sugestões que combinam.
      </Texto>
      <Segmentos opcoes={RELACOES} valor={tipo} aoMudar={aoMudarTipo} />
      <Busca {...props} serverId={serverId} />
      {vinculos.estado === 'carregando' && <Loading />}
      {RELACOES.map(({ key, titulo }) => {
        const doTipo = vinculos.dados?.filter((vinculo) => vinculo.tipo === key) ?? [];
        return (
          doTipo.length > 0 && (
            <Cartao key={key} titulo={titulo}>
              {doTipo.map(({ id_relacionado, nome, marca, preco_venda }) => (
                <Linha key={id_relacionado}>
                  <Produto nome={nome} marca={marca} preco={preco_venda} linhas={2} />
                  <Link
                    texto="remover"
                    rotulo={`remover ${nome}`}
                    cor="perigo"
                    disabled={remover.ocupadaEm(id_relacionado)}
                    onPress={() => remover.executar(serverId, id_relacionado)}
                  />
                </Linha>
              ))}
            </Cartao>
          )
        );
      })}
      {vinculos.dados?.length === 0 && (
        <Texto cor="secundario" centro>
          Nenhum produto vinculado ainda.
        </Texto>
      )}
    </Pagina>
  );
}
