import { type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { comVirgula } from '@/core/numeros';
import { FotosProduto } from '@/features/catalogo/fotos/FotosProduto';
import { acharHomonimo } from '@/features/catalogo/itens';
import { CategoriaPicker, MarcaPicker } from '@/features/catalogo/picker/CampoDeNome';
import { FornecedorPicker } from '@/features/catalogo/picker/FornecedorPicker';
import { limitarMargem, precoPorMargem } from '@/features/catalogo/regras';
import { useAutor } from '@/features/catalogo/useAutor';
import { totalDoItem } from '@/negocio/orcamentos/itens';
import { aguardarPessoa } from '@/platform/aguardarPessoa';
import { alertar } from '@/platform/alertas';
import { DecimalInput } from '@/ui/campos/DecimalInput';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import { MoneyInput } from '@/ui/campos/MoneyInput';
import { CampoDeToque } from '@/ui/campos/Selecao';
import { escolherImagem } from '@/ui/imagens/escolherImagem';
import { useAcao } from '@/ui/tela/useAcao';
import { spacing } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Divisa } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Aviso } from '@/ui/widgets/Aviso';
import { Badge } from '@/ui/widgets/Badge';
import { Nota } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { CORES } from '../aspecto';
import { useEditor, useGravacao } from '../estado/contexto';
import { Recusa } from '../estado/orcamento';
import { cancelar, FolhaDoEditor } from '../pecas/FolhaDoEditor';
import { useCampos } from '../pecas/useCampos';
import { numero } from '../textos';
import { enviarFotoDoProduto, type Ficha, gravarNoCatalogo } from './catalogo';
import { FolhaDeUnidade } from './FolhaDeUnidade';
import { type Item, secaoDe } from './item';

type PropsDoGrupo = {
  num: string;
  titulo: string;
  sub: string;
  aberto: boolean;
  onToggle(): void;
  children: ReactNode;
};

const GrupoDrawer = ({ num, titulo, sub, aberto, onToggle, children }: PropsDoGrupo) => (
  <Coluna gap="md">
    <Toque aria-expanded={aberto} onPress={onToggle} style={estilos.linha}>
      <Avatar letras={num} tom={num === '3' ? 'neutro' : CORES.ciano} size={32} quadrado />
      <Coluna flex gap={0}>
        <Texto tipo="destaque">{titulo}</Texto>
        <Texto tipo="legenda">{sub}</Texto>
      </Coluna>
      <Ico name={aberto ? 'menu-down' : 'menu-right'} size={24} color="secundario" />
    </Toque>
    {aberto && children}
    <Divisa />
  </Coluna>
);

type PropsDosCampos = ReturnType<typeof useCampos<Ficha>> & { produto: boolean };

/** @param children Stands beneath the price. */
function QuantidadeEPreco({ campos, mudar, aoMudar, produto, children }: PropsDosCampos & { children: ReactNode }) {
  const [naUnidade, setNaUnidade] = useState(false);
  const quantidade = numero(campos.quantidade);
  const preco = numero(campos.preco_unit);
  const calcMiPreco = (custo: string, margem: string) =>
    mudar({ custo, margem, preco_unit: precoPorMargem(custo, margem) ?? campos.preco_unit });
  return (
    <>
      <LadoALado>
        <CampoDeToque
          label="Unidade"
          texto={campos.unidade}
          onPress={() => setNaUnidade(true)}
          containerStyle={comLargura(120)}
        />
        <DecimalInput
          label="Quantidade *"
          dica="1,00"
          value={campos.quantidade}
          onChangeValue={aoMudar('quantidade')}
          containerStyle={comLargura(120)}
        />
      </LadoALado>
      <MoneyInput
        label="Preço unitário (R$) *"
        dica="0,00"
        selectTextOnFocus
        value={campos.preco_unit}
        onChangeValue={aoMudar('preco_unit')}
      />
      {children}
      <LadoALado>
        <MoneyInput
          label="Custo (R$)"
          selectTextOnFocus
          value={campos.custo}
          onChangeValue={(custo) => calcMiPreco(custo, campos.margem)}
          containerStyle={comLargura(120)}
        />
        <Input
          label="Margem (%)"
          keyboardType="decimal-pad"
          value={campos.margem}
          onChangeText={(margem) => calcMiPreco(campos.custo, limitarMargem(margem))}
          containerStyle={comLargura(120)}
        />
      </LadoALado>
      <Texto tipo="legenda">Use vírgula ou ponto para decimais (ex.: 100,50 ou 100.50).</Texto>
      {quantidade > 0 && preco > 0 && (
        <Nota>
          <Dado rotulo="Quantidade" valor={comVirgula(quantidade)} />
          <Dado rotulo="Preço unitário" valor={fmt.brl(preco)} />
          <Dado rotulo="Total do item" valor={fmt.brl(totalDoItem({ quantidade, preco_unit: preco }))} forte />
        </Nota>
      )}
      {naUnidade && (
        <FolhaDeUnidade
          tipo={produto ? 'produto' : 'servico'}
          unidade={campos.unidade}
          aoEscolher={aoMudar('unidade')}
          aoFechar={() => setNaUnidade(false)}
        />
      )}
    </>
  );
}

function DadosDoCatalogo({ campos, mudar, aoMudar, produto }: PropsDosCampos) {
  const escolherFoto = useAcao(async () => {
    const semPermissao = { texto: 'Permita o acesso às fotos para adicionar a imagem do produto.' };
    const foto = await escolherImagem({ semPermissao, recorte: [1, 1], qualidade: 0.8, guardar: true });
    if (foto) mudar({ foto: foto.uri });
  });
  const categoria = <CategoriaPicker value={campos.categoria} onChange={aoMudar('categoria')} />;
  if (!produto) return categoria;
  return (
    <>
      <Toque onPress={() => escolherFoto.executar()} style={estilos.linha}>
        <Avatar uri={campos.foto} icone="plus" size={56} quadrado />
        <Coluna gap={0}>
          <Texto tipo="legenda">Foto do produto</Texto>
          <Texto cor="marca" peso="bold">
            {campos.foto ? 'Trocar foto' : 'Adicionar foto'}
          </Texto>
        </Coluna>
      </Toque>
      <Input label="Código / SKU" value={campos.codigo} onChangeText={aoMudar('codigo')} />
      <MarcaPicker value={campos.marca} onChange={aoMudar('marca')} />
      <FornecedorPicker value={campos.fornecedor} onChange={aoMudar('fornecedor')} />
      {categoria}
      <Input label="Garantia" value={campos.garantia} onChangeText={aoMudar('garantia')} />
    </>
  );
}

const perguntarPeloHomonimo = (descricao: string) =>
  aguardarPessoa(
    new Promise<'cancelar' | 'criar' | 'usar'>((responder) =>
      alertar(
        'Produto já existe',
        `"${descricao}" já está no catálogo. Deseja usar o item existente em vez de criar um duplicado?`,
        [
          { texto: 'Cancelar', estilo: 'cancelar', aoPressionar: () => responder('cancelar') },
          { texto: 'Criar mesmo assim', estilo: 'destrutivo', aoPressionar: () => responder('criar') },
          { texto: 'Usar existente', aoPressionar: () => responder('usar') },
        ],
        () => responder('cancelar'),
      ),
    ),
  );

function avisarDoCatalogo() {
  alertar('Aviso', 'O item foi adicionado ao orçamento, mas não foi possível salvá-lo no catálogo.');
  return null;
}

export function FolhaDoItem({ item, inicial, aoFechar }: { item: Item; inicial: Ficha; aoFechar: () => void }) {
  const editor = useEditor();
  const autor = useAutor();
  const [novo] = useState(() => !editor.loja.getState().porChave.has(item._key));
  const [aberto, setAberto] = useState('1');
  const form = { ...useCampos(inicial), produto: secaoDe(item) === 'produto' };
  const { campos: ficha, aoMudar, produto } = form;
  const nome = produto ? 'material' : 'serviço';
  const grupo = (num: string) => ({
    num,
    aberto: aberto === num,
    onToggle: () => setAberto(aberto === num ? '' : num),
  });

  const precoNoCatalogo =
    ficha.salvarNoCatalogo && item.catalogo_id && autor.podeVerValores && ficha.preco_unit !== inicial.preco_unit;

  async function levarAoCatalogo() {
    const bd = await getDb();
    const homonimo = item.catalogo_id
      ? null
      : await acharHomonimo(bd, { tipo: secaoDe(item), descricao: ficha.descricao });
    const resposta = homonimo && (await perguntarPeloHomonimo(ficha.descricao.trim()));
    if (resposta === 'cancelar') return null;
    return gravarNoCatalogo(bd, { item, inicial, ficha }, autor, resposta === 'usar' ? homonimo : null);
  }

  const saveItemModal = useGravacao(async () => {
    const { descricao, detalhes, unidade, quantidade, preco_unit, foto } = ficha;
    if (!descricao.trim()) throw new Recusa('Descrição obrigatória', 'Informe a descrição do item antes de adicionar.');
    const noCatalogo = ficha.salvarNoCatalogo ? await levarAoCatalogo().catch(avisarDoCatalogo) : null;
    const catalogo_id = noCatalogo ?? item.catalogo_id;
    await editor.confirmarItem({ ...item, descricao, detalhes, unidade, quantidade, preco_unit, catalogo_id });
    aoFechar();
    if (noCatalogo && foto) await enviarFotoDoProduto(await getDb(), noCatalogo, foto).catch(avisarDoCatalogo);
  });

  return (
    <FolhaDoEditor
      titulo={`${novo ? 'Novo' : 'Editar'} ${nome}`}
      subtitulo={novo ? 'Preencha os dados e clique em adicionar.' : 'Atualize os dados e clique em salvar.'}
      selo={<Badge size="sm" tom={CORES[secaoDe(item)]} label={produto ? 'Material' : 'Serviço'} />}
      mudou={form.mudou}
      aoFechar={aoFechar}
      botoes={[
        cancelar(aoFechar),
        { title: novo ? '+ Adicionar' : 'Salvar', loading: saveItemModal.ocupada, onPress: saveItemModal.executar },
      ]}
    >
      <GrupoDrawer
        {...grupo('1')}
        titulo={produto ? 'O material' : 'O serviço'}
        sub={produto ? 'Descrição e especificações' : 'Descrição e detalhes'}
      >
        <Input label="Descrição *" value={ficha.descricao} onChangeText={aoMudar('descricao')} />
        <Input label="Detalhes / especificações" multiline value={ficha.detalhes} onChangeText={aoMudar('detalhes')} />
        {ficha.serverId ? (
          <FotosProduto serverId={ficha.serverId} titulo={produto ? 'Fotos do material' : 'Fotos do serviço'} />
        ) : null}
      </GrupoDrawer>
      <GrupoDrawer {...grupo('2')} titulo="Quantidade e preço" sub="Unidade, quantidade e valor">
        <QuantidadeEPreco {...form}>
          {precoNoCatalogo ? (
            <Aviso texto="O preço no catálogo também muda. Para mudar só neste orçamento, desligue “Salvar no catálogo”." />
          ) : null}
        </QuantidadeEPreco>
      </GrupoDrawer>
      <GrupoDrawer {...grupo('3')} titulo="Catálogo" sub="Reaproveitar em outros orçamentos — opcional">
        <LinhaDeInterruptor
          titulo="Salvar no catálogo"
          dica="Disponível para reutilizar em outros orçamentos"
          valor={ficha.salvarNoCatalogo}
          aoMudar={aoMudar('salvarNoCatalogo')}
        />
        {ficha.salvarNoCatalogo && <DadosDoCatalogo {...form} />}
      </GrupoDrawer>
    </FolhaDoEditor>
  );
}

const estilos = StyleSheet.create({ linha: { flexDirection: 'row', alignItems: 'center', gap: spacing.md } });
