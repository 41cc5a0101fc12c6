import { getDb } from '@/core/db/conexao';
import { numOuNull } from '@/core/numeros';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { useFormulario } from '@/ui/campos/useFormulario';
import { confirmar } from '@/ui/folhas/confirmar';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useBotaoVoltar } from '@/ui/tela/useBotaoVoltar';
import { podeDescartar } from '@/ui/tela/useSairSemSalvar';
import { Abas } from '@/ui/widgets/Abas';
import { Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { CORES, senao, textoDoPreco } from './aspecto';
import { type DadosDoItem, ITEM_NOVO, pendenciaDoItem } from './formulario';
import { CamposDePreco, type FormDoItem, LinkDeCadastros, TermosDePesquisa, Unidades } from './item/campos';
import { Grupo, useGrupos } from './item/Grupo';
import { voltarALista, voltarUmPasso } from './item/sair';
import { acharHomonimo, criarItem } from './itens';
import { CategoriaPicker, MarcaPicker } from './picker/CampoDeNome';
import { FornecedorPicker } from './picker/FornecedorPicker';
import { Total } from './Total';
import { useAutor } from './useAutor';

const TIPOS = [
  { key: 'produto', label: 'Produto', icone: 'package-variant-closed' },
  { key: 'servico', label: 'Serviço', icone: 'wrench-outline' },
] as const;

const Identificacao = ({ dados, mudar, campo }: FormDoItem) => (
  <>
    <Input {...campo('descricao', dados.tipo === 'produto' ? 'Nome do produto *' : 'Qual serviço? *')} />
    <Input {...campo('detalhes', 'Detalhes')} multiline helper="Aparece embaixo do produto no orçamento e no PDF" />
    <Input
      {...campo('descricao_longa', 'Descrição do site')}
      multiline
      helper="Aparece só na página online do produto, para o cliente"
    />
    <CategoriaPicker value={dados.categoria} onChange={(categoria) => mudar({ categoria })} />
    <LinkDeCadastros />
  </>
);

function Ficha(form: FormDoItem) {
  const { dados, mudar, campo } = form;
  return (
    <>
      <MarcaPicker value={dados.marca} onChange={(marca) => mudar({ marca })} />
      <LinkDeCadastros />
      <LadoALado>
        <Input {...campo('codigo', 'SKU / Código')} autoCapitalize="characters" containerStyle={comLargura(130)} />
        <Input
          {...campo('garantia_meses', 'Garantia (meses)')}
          keyboardType="number-pad"
          containerStyle={comLargura(150)}
        />
      </LadoALado>
      <Input {...campo('garantia_texto', 'Garantia — condições')} />
      <TermosDePesquisa {...form} />
    </>
  );
}

const EstoqueInicial = ({ dados, mudar, campo }: FormDoItem) => (
  <>
    <FornecedorPicker value={dados.fornecedor} onChange={(fornecedor) => mudar({ fornecedor })} />
    <LinkDeCadastros />
    <LadoALado>
      <Input {...campo('estoque_atual', 'Estoque atual')} keyboardType="decimal-pad" containerStyle={comLargura(110)} />
      <Input
        {...campo('estoque_minimo', 'Estoque mínimo')}
        keyboardType="decimal-pad"
        containerStyle={comLargura(110)}
      />
    </LadoALado>
  </>
);

export function CatalogoCreateScreen({ navigation, route }: PropsTela<'CatalogoCreate'>) {
  const { nomeInicial = '', voltarPara } = route.params ?? {};
  const autor = useAutor();
  const form = useFormulario<DadosDoItem>({ ...ITEM_NOVO, descricao: nomeInicial });
  const { dados, mudar } = form;
  const { rolagem, grupo } = useGrupos<'nome' | 'preco' | 'ficha' | 'estoque'>('nome');
  const produto = dados.tipo === 'produto';
  const preco = textoDoPreco(numOuNull(dados.preco) ?? 0, autor.podeVerValores);

  const sair = (id?: number) => (voltarPara ? voltarUmPasso(navigation) : voltarALista(navigation, id));
  const descartar = useAcao(async () => (await podeDescartar({ titulo: 'Descartar item?' })) && sair());
  useBotaoVoltar(descartar.executar);

  const salvar = useAcao(async () => {
    const pendencia = pendenciaDoItem(dados, autor.podeVerValores);
    if (pendencia) return alertar(pendencia);
    const bd = await getDb();
    const pergunta = `"${dados.descricao.trim()}" já está no catálogo. Deseja criar mesmo assim?`;
    const desistiu =
      (await acharHomonimo(bd, dados)) &&
      !(await confirmar('Produto já existe', pergunta, { sim: 'Criar mesmo assim', destrutivo: true }));
    if (!desistiu) sair(await criarItem(bd, dados, autor));
  }, senao('Não foi possível salvar.'));

  return (
    <Tela
      titulo="Novo Item"
      voltar={descartar.executar}
      acento={produto ? CORES.produto : 'sucesso'}
      rodape={
        <Linha quebra>
          <Total rotulo="PREÇO DE VENDA" valor={preco} />
          <Linha style={{ flexGrow: 1 }}>
            <Button title="Cancelar" variant="secondary" onPress={descartar.executar} style={{ flexGrow: 1 }} />
            <Button
              title={salvar.ocupada ? 'Salvando…' : 'Salvar'}
              disabled={salvar.ocupada}
              onPress={salvar.executar}
              style={{ flexGrow: 1 }}
            />
          </Linha>
        </Linha>
      }
    >
      <Abas<string> opcoes={TIPOS} valor={dados.tipo} aoMudar={(tipo) => mudar({ tipo })} />
      <Pagina ref={rolagem}>
        <Grupo
          {...grupo('nome')}
          titulo="Identificação"
          subtitulo={produto ? 'Nome e categoria' : 'Serviço e categoria'}
        >
          <Identificacao {...form} />
        </Grupo>
        {autor.podeVerValores && (
          <Grupo {...grupo('preco')} titulo="Preço" subtitulo="Custo, margem e venda">
            <CamposDePreco {...form}>
              <Unidades {...form} />
              <Aviso
                tom="acento"
                icone="tag-outline"
                titulo="PREÇO DE VENDA"
                texto={dados.markup_percent ? 'Calculado pela margem' : 'Digite abaixo ou informe a margem'}
              >
                <Texto tipo="numero">{preco}</Texto>
              </Aviso>
            </CamposDePreco>
          </Grupo>
        )}
        {produto ? (
          <>
            <Grupo {...grupo('ficha')} titulo="Ficha técnica" subtitulo="Marca, SKU e garantia — opcional">
              <Ficha {...form} />
            </Grupo>
            <Grupo {...grupo('estoque')} titulo="Estoque e fornecedor" subtitulo="Opcional">
              <EstoqueInicial {...form} />
            </Grupo>
          </>
        ) : (
          <Aviso
            tom="neutro"
            texto="Serviço não usa SKU, marca, fornecedor nem estoque — por isso esses campos não aparecem aqui."
          />
        )}
      </Pagina>
    </Tela>
  );
}
