import { useRef, useState } from 'react';
import type { ScrollView } from 'react-native';
import type { ItemDaOs } from '@/negocio/ordens/registros';
import { CORES, percentual, quantia } from '@/negocio/ordens/regras';
import { Input } from '@/ui/campos/Input';
import { confirmar } from '@/ui/folhas/confirmar';
import { Folha } from '@/ui/folhas/Folha';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { flexao, fmt } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Progresso } from '@/ui/widgets/Progresso';
import { Texto } from '@/ui/widgets/Texto';
import { TextoCortado } from '@/ui/widgets/TextoCortado';
import { BotaoDeIcone, Link, Toque } from '@/ui/widgets/Toque';
import { CorpoDaFolha } from '../CorpoDaFolha';
import { Marca, RISCADO } from '../checklist/pecas';
import { removerFilho } from '../linhas';
import { ComOrdem, useGravar, useOrdem, usePapeis } from '../useOrdem';
import { alternarExecutado, ehMaterial, listarItens, salvarUtilizada, valorDoItemDaOs } from './itens';
import { NovoItem } from './NovoItem';

const medida = (quantidade: number | null, { unidade }: ItemDaOs) => `${quantia(quantidade)} ${unidade ?? 'un'}`;

function Resumo({ itens, verValores }: { itens: ItemDaOs[]; verValores: boolean }) {
  const feitos = itens.filter(({ executado }) => executado).length;
  const parte = percentual(feitos, itens.length);
  return (
    <Coluna>
      <Progresso
        rotulo="Itens executados"
        parte={parte}
        cor={feitos > 0 && feitos === itens.length ? CORES.feito : 'marca'}
        altura={8}
      />
      <Linha entre quebra>
        <Texto cor="secundario">{`${feitos}/${itens.length} ${flexao(itens.length, 'item executado', 'itens executados')} — ${parte}%`}</Texto>
        {verValores && (
          <Texto peso="bold">Subtotal: {fmt.brl(itens.reduce((soma, { total }) => soma + (total ?? 0), 0))}</Texto>
        )}
      </Linha>
    </Coluna>
  );
}

type PropsDoItem = {
  item: ItemDaOs;
  verValores: boolean;
  aoMarcar: () => void;
  perguntarUtilizada: () => void;
  aoRemover?: () => void;
};

function CartaoDoItem({ item, verValores, aoMarcar, perguntarUtilizada, aoRemover }: PropsDoItem) {
  const feito = Boolean(item.executado);
  const usada = item.quantidade_utilizada;
  const selo = item.tipo === 'servico' ? '🔧 Serv.' : ehMaterial(item) ? '📦 Mat.' : 'Mat.';
  return (
    <Cartao style={feito && { opacity: 0.8 }}>
      <Linha gap="md">
        <Toque role="checkbox" aria-checked={feito} rotulo={item.descricao ?? 'Item'} onPress={aoMarcar}>
          <Marca feita={feito} />
        </Toque>
        <Coluna flex gap="xs">
          <Linha entre>
            <Badge size="sm" tom={ehMaterial(item) ? CORES.laranja : 'marca'} label={selo} />
            {verValores && <Texto peso="bold">{fmt.brl(valorDoItemDaOs(item))}</Texto>}
          </Linha>
          <TextoCortado tipo="destaque" linhas={1} cor={feito ? 'secundario' : 'texto'} style={feito && RISCADO}>
            {item.descricao}
          </TextoCortado>
          <Texto cor="secundario">
            {medida(item.quantidade, item) + (verValores ? ` × ${fmt.brl(item.preco_unitario ?? 0)}` : ' previsto')}
          </Texto>
          {ehMaterial(item) && (
            <Link
              texto={usada === null ? 'Registrar quantidade usada' : `Usado: ${medida(usada, item)} · Alterar`}
              cor={usada === null ? 'acento' : usada > (item.quantidade ?? 0) ? 'aviso' : 'sucesso'}
              onPress={perguntarUtilizada}
            />
          )}
        </Coluna>
        {aoRemover && <BotaoDeIcone icone="close" cor="perigo" rotulo="Remover item" onPress={aoRemover} />}
      </Linha>
    </Cartao>
  );
}

function QuantidadeUsada({
  item,
  aoSalvar,
  aoFechar,
}: {
  item: ItemDaOs;
  aoSalvar: (texto: string) => void;
  aoFechar: () => void;
}) {
  const [texto, setTexto] = useState(quantia(item.quantidade_utilizada ?? item.quantidade));
  return (
    <Folha visible titulo="Quantidade utilizada" onClose={aoFechar}>
      <CorpoDaFolha>
        <Texto cor="secundario">Previsto: {medida(item.quantidade, item)}. Quanto foi usado de fato?</Texto>
        <Input
          label="Quantidade usada"
          keyboardType="decimal-pad"
          autoFocus
          selectTextOnFocus
          value={texto}
          onChangeText={setTexto}
        />
      </CorpoDaFolha>
      <Linha>
        <Button title="Cancelar" variant="secondary" onPress={aoFechar} style={{ flex: 1 }} />
        <Button title="Salvar" onPress={() => aoSalvar(texto)} style={{ flex: 1 }} />
      </Linha>
    </Folha>
  );
}

export function OSItensScreen({ route }: PropsTela<'OSItens'>) {
  const carga = useOrdem(route.params.id, async (bd, { id }) => ({ itens: await listarItens(bd, id) }));
  const { gerencia, acesso } = usePapeis();
  const verValores = acesso.podeVerValores && !acesso.loading;
  const gravar = useGravar(carga.recarregar);
  const rolagem = useRef<ScrollView>(null);
  const [adicionando, setAdicionando] = useState(false);
  const [medido, setMedido] = useState<ItemDaOs>();

  const alternarFormulario = () => {
    setAdicionando(!adicionando);
    rolagem.current?.scrollTo({ y: 0 });
  };
  const deleteItem = ({ id }: ItemDaOs) =>
    gravar(id, async (bd) => {
      if (await confirmar('Remover item', 'Remover este item da OS?', { sim: 'Remover', destrutivo: true }))
        await removerFilho(bd, 'os_itens', id);
    });

  return (
    <Tela
      titulo={verValores ? 'Itens de serviço' : 'Material e serviços'}
      voltar
      acoes={carga.dados && <BotaoDaBarra rotulo="＋ Adicionar" onPress={alternarFormulario} />}
    >
      <ComOrdem carga={carga}>
        {({ os, itens }) => (
          <Pagina ref={rolagem}>
            <Resumo itens={itens} verValores={verValores} />
            <NovoItem
              osId={os.id}
              aberto={adicionando}
              verValores={verValores}
              aoFechar={() => setAdicionando(false)}
              aoAdicionar={carga.recarregar}
            />
            {itens.map((item) => (
              <CartaoDoItem
                key={item.id}
                item={item}
                verValores={verValores}
                aoMarcar={() => gravar(item.id, (bd) => alternarExecutado(bd, item))}
                perguntarUtilizada={() => setMedido(item)}
                aoRemover={gerencia ? () => deleteItem(item) : undefined}
              />
            ))}
            {itens.length === 0 && !adicionando && (
              <EmptyState
                iconName="package-variant"
                title="Nenhum item adicionado"
                description={
                  verValores
                    ? 'Adicione materiais e serviços com quantidade e preço.'
                    : 'Registre o material usado em campo.'
                }
                actionLabel="＋ Adicionar primeiro item"
                onAction={alternarFormulario}
              />
            )}
          </Pagina>
        )}
      </ComOrdem>
      {medido && (
        <QuantidadeUsada
          item={medido}
          aoFechar={() => setMedido(undefined)}
          aoSalvar={(texto) =>
            gravar(medido.id, async (bd) => {
              await salvarUtilizada(bd, medido.id, texto);
              setMedido(undefined);
            })
          }
        />
      )}
    </Tela>
  );
}
