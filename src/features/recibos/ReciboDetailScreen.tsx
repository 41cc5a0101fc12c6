import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { idNoServico } from '@/core/db/ids';
import { SERVER_URL } from '@/core/session/api';
import { abrirLink } from '@/platform/abrirLink';
import { alertar } from '@/platform/alertas';
import { confirmar } from '@/ui/folhas/confirmar';
import { FolhaDeAcoes } from '@/ui/folhas/FolhaDeAcoes';
import { useAbrir } from '@/ui/navegacao/abrir';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useBotaoVoltar } from '@/ui/tela/useBotaoVoltar';
import { useCarga } from '@/ui/tela/useCarga';
import { useEstavel } from '@/ui/tela/useEstavel';
import { fmt, juntar, pontuar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Dado } from '@/ui/widgets/Dado';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { buscarRecibo } from './consultas';
import { EscolhaDoModelo } from './EscolhaDoModelo';
import { alterarReciboLocal } from './recibos';
import {
  type Pagamento,
  PROVISORIO,
  pagamentosOuTotal,
  parcelasDe,
  type Recibo,
  SITUACOES,
  situacaoDe,
} from './regras';

/** The page is the service's, which knows a receipt only by its own id. */
function enviarPorWhatsApp(recibo: Recibo) {
  const noServico = idNoServico(recibo);
  if (noServico) abrirLink(`${SERVER_URL}/recibos/${noServico}/whatsapp`);
  else
    alertar('Sincronize primeiro', 'Este recibo ainda não chegou ao servidor. Sem sinal, envie o PDF em "Gerar PDF".');
}

export function ReciboDetailScreen({ navigation, route }: PropsTela<'ReciboDetail'>) {
  const { id } = route.params;
  const carga = useCarga((bd) => buscarRecibo(bd, id), { assunto: [id] });
  const recibo = carga.dados?.recibo;
  const [comAcoes, setComAcoes] = useState(false);
  const irParaLista = useEstavel(() => navigation.reset({ index: 0, routes: [{ name: 'RecibosList' }] }));
  useBotaoVoltar(irParaLista);

  const alterar = useAcao(
    async (mudanca: Mudanca) => {
      await alterarReciboLocal(await getDb(), id, mudanca);
      await carga.recarregar();
    },
    { titulo: 'Não foi possível alterar', porLinha: (mudanca) => mudanca.status_recibo ?? mudanca.template_pdf },
  );
  const excluir = useAcao(
    async () => {
      const pergunta = `Excluir o recibo #${recibo?.numero}?`;
      if (!(await confirmar('Excluir recibo', pergunta, { sim: 'Excluir', destrutivo: true }))) return;
      await alterarReciboLocal(await getDb(), id, { _deleted: 1 });
      irParaLista();
    },
    { titulo: 'Não foi possível excluir' },
  );
  const editar = () => navigation.navigate('ReciboEdit', { id });
  const verPdf = () => navigation.navigate('ReciboPDF', { id, template: recibo?.template_pdf || 'formal' });
  const titulo = recibo ? `Recibo #${recibo.numero}` : 'Recibo';

  return (
    <Tela
      titulo={titulo}
      voltar={irParaLista}
      acoes={
        recibo && (
          <>
            <BotaoDaBarra rotulo="Editar" onPress={editar} />
            <BotaoDaBarra icone="dots-vertical" rotulo="Mais ações do recibo" onPress={() => setComAcoes(true)} />
          </>
        )
      }
      rodape={
        recibo && (
          <Linha>
            <Button title="Gerar PDF" onPress={verPdf} style={{ flex: 1 }} />
            <Button title="WhatsApp" onPress={() => enviarPorWhatsApp(recibo)} variant="whatsapp" style={{ flex: 1 }} />
          </Linha>
        )
      }
    >
      <Carga carga={carga}>
        {(lido) =>
          lido ? (
            <Conteudo {...lido} aoAlterar={alterar.executar} aoVerPdf={verPdf} />
          ) : (
            <EmptyState iconName="receipt-text" title="Recibo não encontrado." />
          )
        }
      </Carga>
      {recibo && (
        <FolhaDeAcoes
          visible={comAcoes}
          titulo={titulo}
          subtitulo={recibo.cliente_nome || 'Sem cliente'}
          onClose={() => setComAcoes(false)}
          entradas={[
            { icon: 'pencil-outline', label: 'Editar recibo', run: editar },
            { icon: 'file-pdf-box', label: 'Visualizar / Gerar PDF', run: verPdf },
            { icon: 'whatsapp', label: 'Enviar por WhatsApp', run: () => enviarPorWhatsApp(recibo) },
            {
              icon: 'trash-can-outline',
              label: 'Excluir recibo',
              cor: 'perigo',
              separada: true,
              run: excluir.executar,
            },
          ]}
        >
          <Button title="Cancelar" variant="secondary" fullWidth onPress={() => setComAcoes(false)} />
        </FolhaDeAcoes>
      )}
    </Tela>
  );
}

type Mudanca = { status_recibo?: string; template_pdf?: string };
type Props = { recibo: Recibo; pagamentos: Pagamento[]; aoAlterar: (mudanca: Mudanca) => void; aoVerPdf: () => void };

function Conteudo({ recibo, pagamentos, aoAlterar, aoVerPdf }: Props) {
  const abrir = useAbrir();
  const situacao = situacaoDe(recibo.status_recibo);
  const { id_orcamento, id_os, forma_pagamento } = recibo;
  const cliente = Object.entries({
    Nome: recibo.cliente_nome,
    Documento: pontuar(recibo.cliente_documento, 'cpfCnpj'),
    Telefone: pontuar(recibo.cliente_telefone, 'phone'),
    'E-mail': recibo.cliente_email,
    Endereço: recibo.cliente_endereco,
  }).filter(([, valor]) => valor);
  const textos = Object.entries({
    'Descrição dos serviços': recibo.descricao,
    'ℹ️ Informações adicionais': recibo.informacoes_adicionais,
    Observações: recibo.observacoes,
  }).filter(([, valor]) => valor);
  const mudarStatus = (status_recibo: string) => aoAlterar({ status_recibo });
  const changeTemplate = (template_pdf: string) => aoAlterar({ template_pdf });
  const dia = (rotulo: string, valor: string | null) => <Dado rotulo={rotulo} valor={valor && fmt.date(valor)} />;
  return (
    <Pagina>
      <Cartao faixa={situacao.cor}>
        <Coluna gap={2}>
          <Texto tipo="legenda">Valor pago</Texto>
          <Texto tipo="numero">{fmt.brl(recibo.valor)}</Texto>
        </Coluna>
        <Linha quebra>
          <Badge tom="marca" label={`Recibo #${recibo.numero}`} />
          {situacao.key === recibo.status_recibo && <Badge tom={situacao.cor} label={situacao.selo} />}
          {forma_pagamento ? <Badge tom="neutro" label={forma_pagamento} /> : null}
        </Linha>
        {recibo.numero?.startsWith(PROVISORIO) && (
          <Aviso tom="aviso" texto="Número provisório — será atualizado ao sincronizar" />
        )}
      </Cartao>
      <Cartao titulo="Template do PDF">
        <EscolhaDoModelo valor={recibo.template_pdf || 'formal'} dica="noDetalhe" aoMudar={changeTemplate} />
        <Button title="Visualizar PDF" variant="outline" icone="eye-outline" onPress={aoVerPdf} />
      </Cartao>
      <Cartao titulo="Pagamento">
        {pagamentos.length > 0 || forma_pagamento ? (
          pagamentosOuTotal(recibo, pagamentos).map((linha) => (
            <Dado
              key={linha.id}
              rotulo={juntar(
                [linha.forma_pagamento || '—', parcelasDe(linha) !== null && `${linha.num_parcelas}×`],
                ' ',
              )}
              valor={fmt.brl(linha.valor)}
            />
          ))
        ) : (
          <Texto cor="secundario">Nenhuma forma de pagamento registrada.</Texto>
        )}
      </Cartao>
      <Cartao titulo="Status do recibo">
        <GrupoDeChips>
          {SITUACOES.map(({ key, selo, cor }) => (
            <Chip
              key={key}
              label={selo}
              cor={cor}
              selected={key === recibo.status_recibo}
              onPress={() => mudarStatus(key)}
            />
          ))}
        </GrupoDeChips>
      </Cartao>
      <Cartao titulo="Dados do recibo">
        <Dado rotulo="Cliente" valor={recibo.cliente_nome} />
        <Dado rotulo="Referência" valor={recibo.referencia} />
        {dia('Data de emissão', recibo.data_emissao)}
        {dia('Data do serviço', recibo.data_servico)}
        {dia('Data de pagamento', recibo.data_pagamento)}
        <Dado rotulo="Forma principal" valor={forma_pagamento} />
      </Cartao>
      {cliente.length > 0 && (
        <Cartao titulo="Cliente">
          {cliente.map(([rotulo, valor]) => (
            <Dado key={rotulo} rotulo={rotulo} valor={valor} />
          ))}
        </Cartao>
      )}
      {textos.map(([titulo, texto]) => (
        <Cartao key={titulo} titulo={titulo}>
          <Texto selectable>{texto}</Texto>
        </Cartao>
      ))}
      {id_orcamento || id_os ? (
        <Cartao titulo="Vínculos">
          {id_orcamento ? (
            <Link texto="Ver Orçamento vinculado →" onPress={() => abrir('OrcamentoDetail', { id: id_orcamento })} />
          ) : null}
          {id_os ? <Link texto="Ver OS vinculada →" onPress={() => abrir('OSDetail', { id: id_os })} /> : null}
        </Cartao>
      ) : null}
    </Pagina>
  );
}
