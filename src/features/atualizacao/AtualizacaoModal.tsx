import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { Folha } from '@/ui/folhas/Folha';
import { fontSize, fontWeight, palette, radius, spacing, useTheme, useVermelho } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { CelularAtualizando } from './CelularAtualizando';
import { formatarMB } from './instalar';
import type { Oferta } from './oferta';
import { type Download, useDownload } from './useDownload';

type Props = { visible: boolean; info: Oferta | null; onClose: () => void };

/** Offers the newer app, and installs it. */
export function AtualizacaoModal({ visible, info, onClose }: Props) {
  return visible && info ? <FolhaDaOferta oferta={info} onClose={onClose} /> : null;
}

function FolhaDaOferta({ oferta, onClose }: { oferta: Oferta; onClose: () => void }) {
  const tema = useTheme();
  const { estado, baixar, cancelar } = useDownload(oferta);
  const fechar = () => {
    cancelar();
    onClose();
  };
  return (
    <Folha visible onClose={fechar}>
      <Pressable role="button" aria-label="Fechar" onPress={fechar} style={estilos.fechar}>
        <Ico name="close" size={22} color={tema.textSecond} />
      </Pressable>
      <CelularAtualizando />
      <Text role="heading" style={[estilos.titulo, { color: tema.text }]}>
        Nova atualização disponível
      </Text>
      <Text style={[estilos.versao, { color: tema.textSecond }]}>
        {`Versão ${oferta.versao}${oferta.bytes > 0 ? ` · ${formatarMB(oferta.bytes)}` : ''}`}
      </Text>
      <Novidades versoes={oferta.versoes} />
      <Andamento estado={estado} baixar={baixar} cancelar={cancelar} onClose={onClose} />
    </Folha>
  );
}

function Novidades({ versoes }: Pick<Oferta, 'versoes'>) {
  const tema = useTheme();
  return (
    <View style={[estilos.novidades, { backgroundColor: tema.bgMuted }]}>
      <Text style={[estilos.subtitulo, { color: tema.text }]}>Novidades desta versão</Text>
      <ScrollView style={estilos.lista}>
        {versoes.map(({ build, versao, itens }) => (
          <View key={build} style={estilos.versaoNova}>
            {versoes.length > 1 && (
              <Text style={[estilos.subtitulo, { color: tema.textSecond }]}>{`Versão ${versao}`}</Text>
            )}
            {itens.map((item) => (
              <View key={item} style={estilos.item}>
                <Text style={[estilos.texto, { color: palette.brand }]}>•</Text>
                <Text style={[estilos.texto, estilos.textoDoItem, { color: tema.text }]}>{item}</Text>
              </View>
            ))}
          </View>
        ))}
      </ScrollView>
    </View>
  );
}

type PropsDoAndamento = { estado: Download; baixar: () => void; cancelar: () => void; onClose: () => void };

function Andamento({ estado, baixar, cancelar, onClose }: PropsDoAndamento) {
  const tema = useTheme();
  const vermelho = useVermelho();
  const texto = [estilos.texto, estilos.centro, { color: tema.textSecond }];
  if (estado.fase === 'baixando')
    return (
      <>
        <Progresso {...estado} />
        <Button title="Cancelar download" variant="secondary" fullWidth onPress={cancelar} />
      </>
    );
  if (estado.fase === 'navegador')
    return (
      <>
        <Text style={texto}>
          O download continua no navegador. Quando terminar, abra o arquivo baixado para instalar.
        </Text>
        <Button title="Fechar" fullWidth onPress={onClose} />
      </>
    );
  const falhou = estado.fase === 'erro';
  return (
    <>
      {falhou && (
        <Text
          role="alert"
          accessibilityLiveRegion="polite"
          style={[estilos.texto, estilos.centro, { color: vermelho }]}
        >
          {estado.mensagem}
        </Text>
      )}
      <Button
        title={falhou ? 'Tentar de novo' : 'Baixar atualização'}
        rotulo={falhou ? 'Tentar baixar de novo' : undefined}
        fullWidth
        onPress={baixar}
      />
      <Button title="Agora não" variant="ghost" fullWidth onPress={onClose} />
      <Text style={texto}>{(!falhou && estado.mensagem) || 'O Android vai pedir para confirmar a instalação.'}</Text>
    </>
  );
}

function Progresso({ escritos, total }: { escritos: number; total: number }) {
  const tema = useTheme();
  const parte = total > 0 ? Math.min(100, Math.round((escritos / total) * 100)) : 0;
  const megabytes = Math.round(escritos / 1_048_576);
  return (
    <View role="progressbar" aria-label="Baixando" aria-valuenow={parte} style={estilos.progresso}>
      <View style={estilos.linha}>
        <Text style={[estilos.subtitulo, { color: tema.text }]}>Baixando</Text>
        <Text style={{ color: tema.textSecond, fontSize: fontSize.sm }}>
          {total > 0 ? `${megabytes} de ${formatarMB(total)} · ${parte}%` : 'Iniciando…'}
        </Text>
      </View>
      <View style={[estilos.trilho, { backgroundColor: tema.bgMuted }]}>
        <View style={[estilos.barra, { width: `${parte}%` }]} />
      </View>
    </View>
  );
}

const estilos = StyleSheet.create({
  fechar: { position: 'absolute', top: spacing.sm, right: spacing.sm, zIndex: 1, padding: 11 },
  titulo: { fontSize: fontSize['2xl'], fontWeight: fontWeight.extrabold, textAlign: 'center', marginTop: spacing.md },
  versao: { fontSize: fontSize.base, textAlign: 'center', marginTop: 2 },
  novidades: { marginVertical: spacing.lg, padding: spacing.md, borderRadius: radius.md, gap: spacing.xs },
  lista: { maxHeight: 118 },
  versaoNova: { marginBottom: spacing.sm, gap: 2 },
  item: { flexDirection: 'row', gap: spacing.sm },
  textoDoItem: { flex: 1 },
  subtitulo: { fontSize: fontSize.base, fontWeight: fontWeight.bold },
  texto: { fontSize: fontSize.base, lineHeight: 20 },
  centro: { textAlign: 'center', marginBottom: spacing.sm },
  progresso: { gap: spacing.sm, marginBottom: spacing.lg },
  linha: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'baseline' },
  trilho: { height: 8, borderRadius: 4, overflow: 'hidden' },
  barra: { height: 8, borderRadius: 4, backgroundColor: palette.brand },
});
