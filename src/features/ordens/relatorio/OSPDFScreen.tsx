import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef } from 'react';
import { getErrorMessage } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { GRANDE_DEMAIS } from '@/platform/documentoGrande';
import { compartilharPdf } from '@/ui/documentos/compartilharPdf';
import { nomeArquivoPdf } from '@/ui/documentos/nomeArquivoPdf';
import { PreviaDoDocumento } from '@/ui/documentos/PreviaDoDocumento';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { flexao, plural } from '@/ui/textos/formatos';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { ComOrdem, useOrdem } from '../useOrdem';
import { montarRelatorio, type Relatorio } from './montar';

const INSTRUCOES = [
  'Você está vendo uma prévia do documento gerado.',
  'Role para baixo para visualizar todo o conteúdo.',
  'Dê dois toques na tela para dar zoom e facilitar a leitura.',
].join('\n');

export function OSPDFScreen({ navigation, route }: PropsTela<'OSPDF'>) {
  const { id } = route.params;
  const empresa = useAppStore((estado) => estado.user?.empresa_nome) || 'Empresa';
  const prontos = useRef(new Map<string, Relatorio>()).current;
  useFocusEffect(useCallback(() => () => prontos.clear(), [prontos]));
  const carga = useOrdem(id, (bd, os) => montarRelatorio(bd, os, empresa, prontos));
  const compartilharDocumento = useAcao(
    async () => {
      if (!carga.dados) return;
      const { os, html } = carga.dados;
      await compartilharPdf(html, {
        nome: nomeArquivoPdf('OS', os.numero, os.cliente_nome),
        titulo: `OS ${os.numero ?? ''}.pdf`,
      });
    },
    {
      mensagem: (erro) =>
        getErrorMessage(erro) === GRANDE_DEMAIS ? GRANDE_DEMAIS : 'Não foi possível compartilhar o documento.',
    },
  );
  return (
    <Tela
      titulo="Documento"
      barra="#0f172a"
      acoes={<BotaoDaBarra rotulo="Cancelar" onPress={navigation.goBack} />}
      naBarra={
        <Texto tipo="legenda" cor="branco">
          {INSTRUCOES}
        </Texto>
      }
      rodape={
        carga.dados && (
          <Coluna gap={8}>
            {carga.dados.faltam > 0 && (
              <Aviso
                tom="aviso"
                titulo={`${flexao(carga.dados.faltam, 'Falta', 'Faltam')} ${plural(carga.dados.faltam, 'foto')}`}
                texto="Conecte-se à internet para o documento sair completo, ou envie assim mesmo."
              />
            )}
            <Button
              title="Compartilhar"
              icone="share-variant"
              size="lg"
              loading={compartilharDocumento.ocupada}
              onPress={compartilharDocumento.executar}
            />
          </Coluna>
        )
      }
    >
      <ComOrdem carga={carga}>{({ html }) => <PreviaDoDocumento html={html} scripts={false} />}</ComOrdem>
    </Tela>
  );
}
