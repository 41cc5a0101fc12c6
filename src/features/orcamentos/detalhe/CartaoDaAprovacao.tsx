import { StyleSheet } from 'react-native';
import { resolveServerId } from '@/core/db/fila';
import type { Orcamento } from '@/negocio/orcamentos/tipos';
import { radius } from '@/ui/tema/tema';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { ImagemAutenticada } from '@/ui/widgets/ImagemAutenticada';
import { Texto } from '@/ui/widgets/Texto';
import { imagemDaAssinatura } from '../aprovacao/registro';
import { useOrcamentoAprovacao } from '../aprovacao/useOrcamentoAprovacao';
import { Bloco } from './Bloco';
import { FUNDO_DE_IMAGEM } from './cores';

/** Who approved, when, and with which signature. */
export function CartaoDaAprovacao({ orcamento }: { orcamento: Orcamento }) {
  const { aprovacaoCliente } = useOrcamentoAprovacao(resolveServerId(orcamento));
  const { nome_completo, data, email, ip, assinatura_img } = aprovacaoCliente ?? {};
  return (
    <Cartao titulo="Aprovação registrada" cor="sucesso" direita={<Badge label="Aprovado" tom="sucesso" />}>
      <Bloco rotulo="APROVADO POR">{nome_completo}</Bloco>
      <Bloco rotulo="DATA">{data}</Bloco>
      <Bloco rotulo="E-MAIL">{email}</Bloco>
      <Bloco rotulo="IP DE ORIGEM">{ip ? <Texto tipo="legenda">{ip}</Texto> : null}</Bloco>
      {assinatura_img ? (
        <Bloco rotulo="ASSINATURA DIGITAL">
          <ImagemAutenticada
            source={{ uri: imagemDaAssinatura(assinatura_img) }}
            contentFit="contain"
            accessibilityLabel="Assinatura do cliente"
            style={estilos.assinatura}
          />
        </Bloco>
      ) : null}
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  assinatura: { width: 220, height: 100, borderRadius: radius.sm, backgroundColor: FUNDO_DE_IMAGEM },
});
