import { Image } from 'expo-image';
import { StyleSheet } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { resolveMediaUrl } from '@/core/session/api';
import { alertar } from '@/platform/alertas';
import { DecimalInput } from '@/ui/campos/DecimalInput';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { MoneyInput } from '@/ui/campos/MoneyInput';
import type { EstadoDoFormulario } from '@/ui/campos/useFormulario';
import { escolherImagem } from '@/ui/imagens/escolherImagem';
import { type PropsTela, useNavegacao } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { Rodape, Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { fmt, juntar, plural } from '@/ui/textos/formatos';
import { Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { aspectoDoKit, CORES, ENTRE, recusarDuplicacao, senao, textoDoPreco } from '../aspecto';
import { CatalogoPicker } from '../picker/CatalogoPicker';
import { Total } from '../Total';
import { useAberto } from '../useAberto';
import { useAutor } from '../useAutor';
import { CartaoDoComponente } from './CartaoDoComponente';
import { buscarKit, type Componente, duplicarKit, enviarImagemDoKit, type Kit } from './kits';
import type { Politica } from './precos';
import { type DadosDoKit, useKit } from './useKit';

const DESTINOS = [
  { key: 'servico', label: 'Serviços', icone: 'wrench-outline' },
  { key: 'produto', label: 'Materiais', icone: 'package-variant-closed' },
] as const;

const DICAS: Record<Politica, string> = {
  fechado: 'Preço fechado: os itens são rateados até somar este valor, e o preço de cada item abaixo deixa de valer.',
  markup:
    'Markup: o preço sai do CUSTO de cada item, não do preço de venda — item sem custo cadastrado mantém o preço dele.',
  componente: 'Em branco, vale o preço de cada item abaixo.',
};

/** What the kit is made of; it warns when none of that belongs where the kit enters. */
function Composicao({ componentes, destino }: { componentes: readonly Componente[]; destino: string }) {
  const materiais = componentes.filter(({ tipo }) => tipo === 'produto').length;
  const servicos = componentes.length - materiais;
  const estranho = (destino === 'produto' ? materiais : servicos) === 0;
  return (
    <Texto tipo="legenda" cor={estranho ? CORES.alerta : undefined}>
      {juntar(
        [materiais > 0 && plural(materiais, 'material', 'materiais'), servicos > 0 && plural(servicos, 'serviço')],
        ENTRE,
      )}
      {estranho && '  —  confira o destino acima'}
    </Texto>
  );
}

function PrecoDoKit({ dados, mudar, politica }: EstadoDoFormulario<DadosDoKit> & { politica: Politica }) {
  const campo = (nome: 'markup' | 'fechado', largura: number) => ({
    value: dados[nome],
    containerStyle: comLargura(largura),
    onChangeValue: (valor: string) => mudar(valor ? { markup: '', fechado: '', [nome]: valor } : { [nome]: '' }),
  });
  const fechado = campo('fechado', 170);
  return (
    <Cartao titulo="PREÇO DO KIT (OPCIONAL)">
      <LadoALado>
        <DecimalInput label="MARKUP %" dica="Ex: 40" {...campo('markup', 120)} />
        <MoneyInput
          label="PREÇO FECHADO"
          dica="0,00"
          vazioEhVazio
          {...fechado}
          // A field whose digits were erased looks empty, so it is: a hidden 0 would make the kit free.
          onChangeValue={(valor) => fechado.onChangeValue(Number(valor) ? valor : '')}
        />
      </LadoALado>
      <Texto tipo="legenda">{DICAS[politica]}</Texto>
    </Cartao>
  );
}

function ImagemDoKit({ kit, aoMudar }: { kit: Kit; aoMudar: () => unknown }) {
  const uri = resolveMediaUrl(kit.imagem_path);
  const enviar = useAcao(
    async () => {
      if (!kit.server_id)
        return alertar('Sincronize primeiro', 'A imagem do kit é enviada ao servidor. Salve e sincronize antes.');
      const imagem = await escolherImagem({ qualidade: 0.7 });
      if (!imagem) return;
      await enviarImagemDoKit(await getDb(), kit.id, kit.server_id, imagem);
      await aoMudar();
    },
    { mensagem: 'Não foi possível enviar a imagem. Verifique a conexão.' },
  );
  return (
    <Cartao titulo="IMAGEM DO KIT">
      <Toque
        rotulo="Escolher imagem"
        disabled={enviar.ocupada}
        onPress={enviar.executar}
        style={[estilos.imagem, { backgroundColor: useTheme().bgMuted }]}
      >
        {uri && !enviar.ocupada ? (
          <Image source={{ uri }} contentFit="contain" style={StyleSheet.absoluteFill} />
        ) : (
          <>
            <Ico name="image-outline" size={32} color="secundario" />
            <Texto cor="secundario">{enviar.ocupada ? 'Enviando…' : 'Escolher imagem'}</Texto>
          </>
        )}
      </Toque>
    </Cartao>
  );
}

function Editor({ inicial }: { inicial?: Kit }) {
  const navegacao = useNavegacao();
  const { empresaId, podeVerValores } = useAutor();
  const { form, kit, componentes, precos, carga, adicionar, remover, alterar, gravar } = useKit(inicial);
  const { dados, mudar, campo } = form;
  const total = textoDoPreco(precos.total, podeVerValores);

  const salvar = useAcao(async () => {
    if (!dados.nome.trim()) return alertar('Informe o nome do kit');
    await gravar();
    if (navegacao.isFocused()) navegacao.goBack();
  });
  const duplicar = useAcao(async (id: number) => {
    if (!podeVerValores) return recusarDuplicacao();
    navegacao.replace('KitEdit', { id: await duplicarKit(await getDb(), id, empresaId) });
  }, senao('Não foi possível duplicar.'));

  return (
    <>
      <Pagina>
        <Cartao>
          <Input {...campo('nome', 'Nome do kit *')} />
          <Input {...campo('descricao', 'Descrição')} />
          <Segmentos
            rotulo="ONDE ESTE KIT ENTRA NO ORÇAMENTO"
            opcoes={DESTINOS}
            valor={dados.tipo}
            cor={aspectoDoKit(dados.tipo).cor}
            aoMudar={(tipo) => mudar({ tipo })}
          />
          {componentes.length > 0 && <Composicao componentes={componentes} destino={dados.tipo} />}
        </Cartao>
        {podeVerValores && <PrecoDoKit {...form} politica={precos.politica} />}
        <Linha entre style={{ marginTop: spacing.sm }}>
          <Texto role="heading" tipo="rotulo">{`ITENS DO KIT (${componentes.length})`}</Texto>
          {precos.total > 0 && <Texto peso="bold">{total}</Texto>}
        </Linha>
        <CatalogoPicker tipoFiltro={dados.tipo} placeholder="Buscar no catálogo" onSelect={adicionar.executar} />
        <Carga carga={carga}>
          {() =>
            componentes.length > 0 ? (
              componentes.map((componente, posicao) => (
                <CartaoDoComponente
                  key={componente.id}
                  componente={componente}
                  unitario={precos.unitarios[posicao] ?? 0}
                  podeVerValores={podeVerValores}
                  aoAlterar={(ajuste) => alterar(componente.id, ajuste)}
                  aoRemover={() => remover.executar(componente.id)}
                />
              ))
            ) : adicionar.ocupada ? (
              <Loading />
            ) : (
              <Texto cor="secundario" centro style={{ padding: spacing.lg }}>
                Nenhum item ainda. Busque acima para montar o kit.
              </Texto>
            )
          }
        </Carga>
        {kit && (
          <>
            <ImagemDoKit kit={kit} aoMudar={carga.recarregar} />
            <Cartao titulo="RESUMO">
              <Linha entre>
                <Texto>{plural(componentes.length, 'item', 'itens')}</Texto>
                <Texto tipo="destaque">{total}</Texto>
              </Linha>
              {kit.atualizado_em ? <Texto tipo="legenda">atualizado em {fmt.datetime(kit.atualizado_em)}</Texto> : null}
              <Button
                title="Duplicar kit"
                icone="content-copy"
                variant="secondary"
                loading={duplicar.ocupada}
                onPress={() => duplicar.executar(kit.id)}
              />
            </Cartao>
          </>
        )}
      </Pagina>
      <Rodape>
        <Linha>
          <Total rotulo="TOTAL DO KIT" valor={total} />
          <Button title={salvar.ocupada ? 'Salvando…' : 'Salvar'} disabled={salvar.ocupada} onPress={salvar.executar} />
        </Linha>
      </Rodape>
    </>
  );
}

function KitGuardado({ id }: { id: number }) {
  const carga = useAberto((bd) => buscarKit(bd, id), { assunto: [id] });
  return <Carga carga={carga}>{(kit) => kit && <Editor inicial={kit} />}</Carga>;
}

export const KitEditScreen = ({ route: { params } }: PropsTela<'KitEdit'>) => (
  <Tela titulo={params.id ? 'Editar kit' : 'Novo kit'} voltar>
    {params.id ? <KitGuardado key={params.id} id={params.id} /> : <Editor />}
  </Tela>
);

const estilos = StyleSheet.create({
  imagem: { height: 140, alignItems: 'center', justifyContent: 'center', borderRadius: radius.md, overflow: 'hidden' },
});
