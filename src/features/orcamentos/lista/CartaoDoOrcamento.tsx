import { LinearGradient } from 'expo-linear-gradient';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { textoDoPreco } from '@/negocio/orcamentos/precos';
import { nomeDaOs } from '@/registros/numeros';
import { ehAprovado } from '@/registros/status/orcamentos';
import { STATUS_OS } from '@/registros/status/ordens';
import { doStatus } from '@/registros/status/tabela';
import { comOpacidade, useTom } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { useVidro } from '@/ui/tema/vidro';
import { fmt, juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import type { LinhaDaLista } from './consulta';
import { CORES, getVencimentoLabel, isVencido, statusAccent, statusLabel, tipoInfo } from './situacao';

export const ENTRE = '  ·  ';

type Props = {
  orcamento: LinhaDaLista;
  hoje: string;
  /** Without that module the phone holds no orders, and so can't tell that one is missing. */
  veOrdens: boolean;
  aoAbrir: (orcamento: LinhaDaLista) => void;
  aoSegurar: (orcamento: LinhaDaLista) => void;
};

/** State, client and price, in one glance. */
export const CartaoDoOrcamento = memo(({ orcamento, hoje, veOrdens, aoAbrir, aoSegurar }: Props) => {
  const v = useVidro();
  const { os, categoria } = orcamento;
  const vencido = isVencido(orcamento, hoje);
  const acento = statusAccent(orcamento.status, vencido);
  const { cor } = useTom(acento);
  const aprovado = ehAprovado(orcamento.status);
  const tipo = tipoInfo(orcamento.tipo_servico);
  const prazo = getVencimentoLabel(orcamento, hoje);
  return (
    <Toque
      onPress={() => aoAbrir(orcamento)}
      onLongPress={() => aoSegurar(orcamento)}
      delayLongPress={500}
      style={[estilos.cartao, { backgroundColor: v.sf, borderColor: v.borda }]}
    >
      <LinearGradient
        colors={[comOpacidade(cor, 0.16), comOpacidade(cor, 0)]}
        start={{ x: 0, y: 0 }}
        end={{ x: 0.6, y: 0.9 }}
        style={estilos.tinta}
      />
      <Linha quebra gap={6}>
        <View style={[estilos.ponto, { backgroundColor: cor }]} />
        <Texto cor={acento} peso="extrabold">
          {statusLabel(orcamento.status, vencido)}
        </Texto>
        <Texto tipo="legenda" style={estilos.resto}>
          {fmt.date(orcamento.criado_em)}
        </Texto>
        {tipo && <Badge size="sm" label={tipo.label} tom={tipo.cor} />}
        {categoria ? <Badge size="sm" label={categoria} tom="neutro" /> : null}
      </Linha>
      <Linha quebra topo style={estilos.principal}>
        <Texto tamanho="lg" peso="bold" linhas={2} style={estilos.cliente}>
          {orcamento.cliente_nome || '— sem cliente —'}
        </Texto>
        <Coluna gap={0} style={estilos.preco}>
          <Texto tamanho="lg" peso="extrabold">
            {textoDoPreco(orcamento.preco)}
          </Texto>
          {aprovado && orcamento.pacote_aprovado_nome ? (
            <Texto tipo="legenda" cor="sucesso" peso="bold" linhas={1}>
              {orcamento.pacote_aprovado_nome}
            </Texto>
          ) : null}
        </Coluna>
      </Linha>
      <Texto tipo="legenda" linhas={2}>
        {juntar([orcamento.referencia, `nº ${orcamento.numero ?? ''}`, orcamento.usuario_criador_nome], ENTRE)}
      </Texto>
      {prazo && <Badge label={prazo} tom={vencido ? CORES.vencido : CORES.atencao} />}
      {os && (
        <Badge
          label={juntar([nomeDaOs(os.numero), doStatus(STATUS_OS, os.status)?.label.toLowerCase()], ENTRE)}
          tom={CORES.comOs}
        />
      )}
      {aprovado && veOrdens && !os && <Badge label="OS ainda não gerada" tom={CORES.atencao} />}
    </Toque>
  );
});

const estilos = StyleSheet.create({
  cartao: { gap: 6, padding: 14, borderWidth: 1, borderRadius: radius.xl, overflow: 'hidden' },
  tinta: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  ponto: { width: 9, height: 9, borderRadius: radius.full },
  resto: { flexGrow: 1 },
  principal: { rowGap: 2, columnGap: spacing.md },
  // A price that finds no room beside the name goes beneath it.
  cliente: { flexGrow: 1, flexShrink: 1, flexBasis: '48%' },
  preco: { marginLeft: 'auto', maxWidth: '100%', alignItems: 'flex-end' },
});
