import { ScrollView, StyleSheet, View } from 'react-native';
import { Folha } from '@/ui/folhas/Folha';
import { palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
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
  const { estado, baixar, cancelar } = useDownload(oferta);
  const fechar = () => {
    cancelar();
    onClose();
  };
  return (
    <Folha visible onClose={fechar}>
      <Toque rotulo="Fechar" onPress={fechar} style={estilos.fechar}>
        <Ico name="close" size={22} color="secundario" />
      </Toque>
      <CelularAtualizando />
      <Texto tamanho="2xl" peso="extrabold" centro role="heading" style={estilos.titulo}>
        Nova atualização disponível
      </Texto>
      <Texto cor="secundario" centro style={estilos.versao}>
        {`Versão ${oferta.versao}${oferta.bytes > 0 ? ` · ${formatarMB(oferta.bytes)}` : ''}`}
      </Texto>
      <Novidades versoes={oferta.versoes} />
      <Andamento estado={estado} baixar={baixar} cancelar={cancelar} onClose={onClose} />
    </Folha>
  );
}

function Novidades({ versoes }: Pick<Oferta, 'versoes'>) {
  const tema = useTheme();
  return (
    <View style={[estilos.novidades, { backgroundColor: tema.bgMuted }]}>
      <Texto peso="bold">Novidades desta versão</Texto>
      <ScrollView style={estilos.lista}>
        {versoes.map(({ build, versao, itens }) => (
          <View key={build} style={estilos.versaoNova}>
            {versoes.length > 1 && <Texto peso="bold" cor="secundario">{`Versão ${versao}`}</Texto>}
            {itens.map((item) => (
              <View key={item} style={estilos.item}>
                <Texto cor="marca">•</Texto>
                <Texto flex>{item}</Texto>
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
        <Texto cor="secundario" centro style={estilos.centro}>
          O download continua no navegador. Quando terminar, abra o arquivo baixado para instalar.
        </Texto>
        <Button title="Fechar" fullWidth onPress={onClose} />
      </>
    );
  const falhou = estado.fase === 'erro';
  return (
    <>
      {falhou && (
        <Texto cor="perigo" centro role="alert" style={estilos.centro}>
          {estado.mensagem}
        </Texto>
      )}
      <Button
        title={falhou ? 'Tentar de novo' : 'Baixar atualização'}
        rotulo={falhou ? 'Tentar baixar de novo' : undefined}
        fullWidth
        onPress={baixar}
      />
      <Button title="Agora não" variant="ghost" fullWidth onPress={onClose} />
      <Texto cor="secundario" centro style={estilos.centro}>
        {(!falhou && estado.mensagem) || 'O Android vai pedir para confirmar a instalação.'}
      </Texto>
    </>
  );
}

function Progresso({ escritos, total }: { escritos: number; total: number }) {
  const tema = useTheme();
  const parte = total > 0 ? Math.min(100, Math.round((escritos / total) * 100)) : 0;
  const megabytes = Math.round(escritos / 1_048_576);
  return (
    <View accessible role="progressbar" aria-label="Baixando" aria-valuenow={parte} style={estilos.progresso}>
      <View style={estilos.linha}>
        <Texto peso="bold">Baixando</Texto>
        <Texto tipo="legenda">{total > 0 ? `${megabytes} de ${formatarMB(total)} · ${parte}%` : 'Iniciando…'}</Texto>
      </View>
      <View style={[estilos.trilho, { backgroundColor: tema.bgMuted }]}>
        <View style={[estilos.barra, { width: `${parte}%` }]} />
      </View>
    </View>
  );
}

const estilos = StyleSheet.create({
  fechar: { position: 'absolute', top: spacing.sm, right: spacing.sm, zIndex: 1, padding: 11 },
  titulo: { marginTop: spacing.md },
  versao: { marginTop: 2 },
  novidades: { marginVertical: spacing.lg, padding: spacing.md, borderRadius: radius.md, gap: spacing.xs },
  lista: { maxHeight: 118 },
  versaoNova: { marginBottom: spacing.sm, gap: 2 },
  item: { flexDirection: 'row', gap: spacing.sm },
  centro: { marginBottom: spacing.sm },
  progresso: { gap: spacing.sm, marginBottom: spacing.lg },
  linha: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'baseline' },
  trilho: { height: 8, borderRadius: 4, overflow: 'hidden' },
  barra: { height: 8, borderRadius: 4, backgroundColor: palette.brand },
});
