import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { LayoutAnimation, StyleSheet, View } from 'react-native';
import { conferirLink, enviarOQueFalta } from '@/features/orcamentos/envio';
import { alertar } from '@/platform/alertas';
import { compartilharTexto } from '@/platform/documentos';
import { numeroDefinitivo } from '@/registros/numeros';
import { PreviaDoDocumento } from '@/ui/documentos/PreviaDoDocumento';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Rodape } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Chip } from '@/ui/widgets/Chip';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { FolhaDeAjustes } from '../ajustes/FolhaDeAjustes';
import { FALHA_DO_PDF } from '../compartilhar';
import type { Documento } from '../documento';
import { type CargaDoDocumento, Ferramentas, TelaDoDocumento } from '../TelaDoDocumento';
import { avisoDasCondicoes } from './avisos';
import { ModelosDoLink, ModelosDoPdf } from './Modelos';
import { PreviaDoLink, useRecargaDoLink } from './PreviaDoLink';
import { useEscolhas } from './useEscolhas';
import { usePdfDoOrcamento } from './usePdfDoOrcamento';

const MODOS = [
  { key: 'pdf', label: 'PDF' },
  { key: 'link', label: 'Link' },
];

export const OrcamentoPDFScreen = ({ route }: PropsTela<'OrcamentoPDF'>) => (
  <TelaDoDocumento id={route.params.id} titulo="Documento">
    {(documento, carga) => <Mesa documento={documento} carga={carga} />}
  </TelaDoDocumento>
);

function Mesa({ documento, carga }: { documento: Documento; carga: CargaDoDocumento }) {
  const { orcamento, template, config, versoes } = documento;
  const [modo, setModo] = useState('pdf');
  const [ajustando, setAjustando] = useState(false);
  const [versao, setVersao] = useState<number>();
  useFocusEffect(useCallback(() => setVersao(undefined), []));

  const escolhas = useEscolhas(documento, carga);
  const { config: layout, saving } = escolhas.layout;
  const { impresso, link, previa, compartilharDocumento } = usePdfDoOrcamento(documento, layout, versao);
  const recarga = useRecargaDoLink(saving, JSON.stringify([layout, template, config]));

  const numero = numeroDefinitivo(orcamento.numero);
  const enviarPdf = useAcao(compartilharDocumento, FALHA_DO_PDF);
  const compartilharLink = useAcao(
    async () => {
      if (link) {
        await enviarOQueFalta();
        if (!(await conferirLink(orcamento))) return;
        return compartilharTexto(
          `Segue o orçamento${numero && ` nº ${numero}`} para você revisar e aprovar:\n\n${link}`,
        );
      }
      alertar(
        'Link indisponível',
        config.aprovacao_online
          ? 'O link deste orçamento chega com a próxima sincronização.'
          : 'A aprovação online está desligada nas configurações deste orçamento.',
      );
    },
    { titulo: 'Erro', mensagem: 'Não foi possível compartilhar o link.' },
  );

  function openSheet() {
    LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut);
    setAjustando(true);
    // Only a quote that the service knows can have a layout of its own.
    if (!escolhas.serverId) void escolhas.enviarFila();
  }

  function closeSheet() {
    LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut);
    setAjustando(false);
  }

  const emPdf = modo === 'pdf';
  const aviso = avisoDasCondicoes(impresso.condicoes);
  const comVersoes = emPdf && impresso.versao;
  const envio = emPdf ? enviarPdf : compartilharLink;
  return (
    <>
      {emPdf ? (
        <ModelosDoPdf valor={template} aoMudar={escolhas.selectTemplate} />
      ) : (
        <ModelosDoLink
          valor={layout.link_layout ?? 'cartoes'}
          aoMudar={(link_layout) => escolhas.updatePdfLayout({ link_layout })}
        />
      )}
      <Ferramentas>
        <Linha gap="xs">
          <Chip
            role="button"
            icone="tune-variant"
            label="Ajustes"
            selected={ajustando}
            onPress={ajustando ? closeSheet : openSheet}
          />
          {documento.projeto && (
            <Chip
              role="checkbox"
              label="Projeto"
              selected={Boolean(orcamento.incluir_projeto_pdf)}
              onPress={escolhas.toggleIncluirProjeto2d}
            />
          )}
        </Linha>
        <View style={estilos.modos}>
          <Segmentos opcoes={MODOS} valor={modo} aoMudar={setModo} />
        </View>
      </Ferramentas>
      <View style={estilos.previa}>
        {emPdf ? (
          <PreviaDoDocumento key={template} html={previa} />
        ) : (
          <PreviaDoLink
            key={recarga}
            link={link}
            aprovacaoOnline={Boolean(config.aprovacao_online)}
            recarga={recarga}
          />
        )}
      </View>
      {ajustando && <FolhaDeAjustes documento={documento} escolhas={escolhas} aoFechar={closeSheet} />}
      <Rodape>
        {aviso && <Aviso tom="aviso" icone="alert-outline" texto={aviso} />}
        <Linha>
          {comVersoes && (
            <View style={estilos.cresce}>
              <Segmentos
                linhas={1}
                opcoes={versoes.slice(0, 4).map(({ id, nome }) => ({ key: id, label: nome ?? '' }))}
                valor={comVersoes.id}
                aoMudar={setVersao}
              />
            </View>
          )}
          <Button
            title={comVersoes ? 'Enviar' : emPdf ? 'Compartilhar PDF' : 'Compartilhar link'}
            icone="share-variant-outline"
            style={!comVersoes && estilos.cresce}
            loading={envio.ocupada}
            onPress={envio.executar}
          />
        </Linha>
      </Rodape>
    </>
  );
}

const estilos = StyleSheet.create({
  modos: { width: 108 },
  previa: { flex: 2, overflow: 'hidden' },
  cresce: { flex: 1 },
});
