import { useState } from 'react';
import { View } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { numOuNull } from '@/core/numeros';
import { abrirLink } from '@/platform/abrirLink';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { useFormulario } from '@/ui/campos/useFormulario';
import { type PropsTela, useNavegacao } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { Pagina } from '@/ui/tela/Pagina';
import { Rodape, Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { fmt } from '@/ui/textos/formatos';
import { soDigitos } from '@/ui/textos/mascaras';
import { Abas } from '@/ui/widgets/Abas';
import { Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { aspectoDoTipo, senao } from './aspecto';
import { PainelDeEstoque } from './estoque/PainelDeEstoque';
import { abrirFormulario, type DadosDoItem, pendenciaDoItem } from './formulario';
import { FotosProduto } from './fotos/FotosProduto';
import { CamposDePreco, Unidades } from './item/campos';
import { DadosPrincipais } from './item/DadosPrincipais';
import { abrirItem, type ItemAberto, salvarItem } from './item/edicao';
import { Especificacoes, FichaTecnica, type LinhaDeSpec, Promocao } from './item/FichaTecnica';
import { Grupo, useGrupos } from './item/Grupo';
import { ProdutosRelacionados } from './item/ProdutosRelacionados';
import { CamposDeBusca, Interruptores } from './item/Publicacao';
import { carregarRelacionados, type TipoDeRelacao } from './item/relacionados';
import { voltarALista, voltarUmPasso } from './item/sair';
import { duplicarItemCatalogo, guardarCapa } from './itens';
import { margem } from './regras';
import { useAberto } from './useAberto';
import { useAutor } from './useAutor';

function MargemReal({ dados }: { dados: DadosDoItem }) {
  const preco = numOuNull(dados.preco) ?? 0;
  const custo = numOuNull(dados.custo) ?? 0;
  const real = margem({ preco, custo });
  if (real === null) return null;
  const texto = `Margem real: ${real}% · Lucro: ${fmt.brl(preco - custo)} por ${dados.unidade}`;
  return <Aviso tom={preco < custo ? 'aviso' : 'sucesso'} texto={texto} />;
}

type Props = {
  /** As it is stored now. The form stays as it was opened; only the stock and the service's id follow this. */
  atual: ItemAberto;
  recarregar: () => void;
};

function Formulario({ atual, recarregar }: Props) {
  const navegacao = useNavegacao();
  const autor = useAutor();
  const [aberto] = useState(atual);
  const form = useFormulario(() => abrirFormulario(aberto.item));
  const [specs, setSpecs] = useState<LinhaDeSpec[]>(() => aberto.specs.map((spec, linha) => ({ ...spec, linha })));
  const [secoes, setSecoes] = useState(aberto.secoes);
  const { rolagem, grupo } = useGrupos<'dados' | 'unidade' | 'preco' | 'ficha' | 'seo' | 'estoque'>('dados');
  const { dados, campo } = form;
  const { id, server_id } = atual.item;
  const tipo = aspectoDoTipo(dados.tipo);

  const salvar = useAcao(async () => {
    const pendencia = pendenciaDoItem(dados, autor.podeVerValores);
    if (pendencia) return alertar(pendencia);
    await salvarItem(await getDb(), aberto, { dados, specs, secoes }, autor);
    voltarUmPasso(navegacao);
  }, senao('Não foi possível salvar.'));
  const duplicar = useAcao(
    async () => voltarALista(navegacao, await duplicarItemCatalogo(await getDb(), id, autor.empresaId)),
    senao('Não foi possível duplicar.'),
  );
  const mudarCapa = (url: string | null) =>
    void getDb()
      .then((bd) => guardarCapa(bd, id, url))
      .catch(() => undefined); // the next pull brings it
  const verPagina = () =>
    server_id
      ? abrirLink(`${aberto.site}${server_id}`)
      : alertar('Sincronize primeiro', 'Este produto ainda não foi sincronizado com o servidor.');

  return (
    <>
      <Pagina ref={rolagem}>
        <FotosProduto
          titulo={dados.tipo === 'servico' ? 'Fotos do serviço' : 'Fotos do produto'}
          serverId={server_id}
          onCapaChange={mudarCapa}
        />
        <Badge label={tipo.rotulo} tom={tipo.cor} />
        <Interruptores {...form} />
        <Grupo {...grupo('dados')} titulo="Dados principais" subtitulo="Nome, marca e categoria">
          <DadosPrincipais {...form} secoes={{ todas: aberto.todasAsSecoes, escolhidas: secoes, aoMudar: setSecoes }} />
        </Grupo>
        <Grupo {...grupo('unidade')} titulo="Unidade e identificação" subtitulo="Unidade de medida e SKU">
          <Unidades {...form} />
          <Input {...campo('codigo', 'SKU / Código')} autoCapitalize="characters" />
          <Input {...campo('ean13', 'EAN-13', (texto) => soDigitos(texto).slice(0, 13))} keyboardType="number-pad" />
        </Grupo>
        {autor.podeVerValores && (
          <Grupo {...grupo('preco')} titulo="Preço" subtitulo="Custo, margem e venda">
            <CamposDePreco {...form} />
            <MargemReal dados={dados} />
          </Grupo>
        )}
        <Grupo {...grupo('ficha')} titulo="Ficha técnica" subtitulo="Especificações, medidas, busca e vídeo">
          {autor.podeVerValores && <Promocao item={aberto.item} />}
          <Especificacoes specs={specs} aoMudar={setSpecs} />
          <FichaTecnica {...form} />
        </Grupo>
        {dados.publicar_no_site && (
          <Grupo {...grupo('seo')} titulo="Google / Busca" subtitulo="Como o produto aparece na busca">
            <CamposDeBusca {...form} />
          </Grupo>
        )}
        {dados.tipo === 'produto' && (
          <Grupo {...grupo('estoque')} titulo="Controle de estoque" subtitulo="Saldo, mínimo e movimentação">
            <PainelDeEstoque {...form} itemId={id} saldo={atual.item.estoque_atual ?? 0} aoMovimentar={recarregar} />
          </Grupo>
        )}
        <Linha>
          <Button
            title="Duplicar"
            icone="content-copy"
            variant="secondary"
            disabled={!autor.podeVerValores}
            loading={duplicar.ocupada}
            onPress={duplicar.executar}
            style={{ flex: 1 }}
          />
          {dados.publicar_no_site && aberto.site && (
            <Button
              title="Ver página"
              icone="open-in-new"
              variant="secondary"
              onPress={verPagina}
              style={{ flex: 1 }}
            />
          )}
        </Linha>
      </Pagina>
      <Rodape>
        <Button title="Salvar alterações" loading={salvar.ocupada} onPress={salvar.executar} />
      </Rodape>
    </>
  );
}

function Editor(props: Props) {
  const { id, server_id } = props.atual.item;
  const [aba, setAba] = useState<'item' | 'relacionados'>('item');
  const [relacao, setRelacao] = useState<TipoDeRelacao>('alternativa');
  const vinculos = useConsulta(async () => (server_id ? carregarRelacionados(await getDb(), server_id) : []), {
    assunto: [server_id],
    ativa: aba === 'relacionados',
  });
  return (
    <>
      <Abas
        opcoes={[
          { key: 'item', label: 'Editar item' },
          { key: 'relacionados', label: 'Produtos relacionados', contagem: vinculos.dados?.length },
        ]}
        valor={aba}
        aoMudar={setAba}
      />
      {/* Hidden, it keeps what was typed. */}
      <View style={{ flex: 1, display: aba === 'item' ? 'flex' : 'none' }}>
        <Formulario {...props} />
      </View>
      {aba === 'relacionados' && (
        <ProdutosRelacionados
          itemId={id}
          serverId={server_id}
          vinculos={vinculos}
          tipo={relacao}
          aoMudarTipo={setRelacao}
        />
      )}
    </>
  );
}

export function CatalogoItemScreen({ navigation, route: { params } }: PropsTela<'CatalogoItem'>) {
  const carga = useAberto((bd) => abrirItem(bd, params.id), { assunto: [params.id] });
  return (
    <Tela titulo="Editar Item" subtitulo={carga.dados?.item.descricao ?? ' '} voltar={() => voltarUmPasso(navigation)}>
      <Carga carga={carga}>
        {(atual) => atual && <Editor key={params.id} atual={atual} recarregar={carga.recarregar} />}
      </Carga>
    </Tela>
  );
}
