import { useEffect, useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import type { Banco } from '@/core/db/banco';
import { restanteEntre } from '@/core/distancias';
import { osPorIdRemoto } from '@/core/sync/nomes/localizar';
import { COM_MANOBRAS, MapaDoGuia } from '@/platform/guia/MapaDoGuia';
import type { Restante } from '@/platform/guia/tipos';
import { deixarApagar, manterLigada } from '@/platform/tela';
import { EscolhaSheet } from '@/ui/folhas/EscolhaSheet';
import { useDialogo, usePergunta } from '@/ui/folhas/useDialogo';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useBotaoVoltar } from '@/ui/tela/useBotaoVoltar';
import { useCarga } from '@/ui/tela/useCarga';
import { useEstavel } from '@/ui/tela/useEstavel';
import { useTom } from '@/ui/tema/cores';
import { palette, spacing, useTheme } from '@/ui/tema/tema';
import { APP_CONFIG } from '@/ui/textos/appConfig';
import { fmtMin } from '@/ui/textos/duracoes';
import { fmt, juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Nota } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { abrirRota } from '../abrirRota';
import { fmtDistancia } from '../formatos';
import { horaCurta } from '../paradas';
import { RotaToolbar } from '../RotaToolbar';
import { A_CAMINHO, criarPercurso, type Destino, type Viagem } from './percurso';
import { type Escolha, tituloDaParada } from './perguntas';

const ESPERA_DO_MAPA_MS = 30_000;
const TERMOS = { titulo: 'Navegação no aplicativo', empresa: APP_CONFIG.name };
const CORES = {
  dia: palette.brandDark,
  diaSecundaria: palette.neutral800,
  noite: palette.neutral800,
  noiteSecundaria: palette.neutral900,
  texto: palette.white,
};

/** Whom to ask for, and what the office noted. */
async function lerNotaDaChegada(bd: Banco, osId: number | null) {
  const os = await osPorIdRemoto(bd, osId);
  const texto = (campo: string) => String(os?.[campo] ?? '').trim();
  const nota = { contato: juntar([texto('contato_nome'), texto('contato_telefone')]), obs: texto('obs_interna') };
  return nota.contato || nota.obs ? nota : null;
}

type Props = Viagem & { onClose: () => void; onAbrirOs?: (osLocalId: number) => void };

/** Guides the technician to each stop, in place of the screen that started it. */
export function NavegacaoRotaView({ onClose, onAbrirOs, ...viagem }: Props) {
  const tema = useTheme();
  const { dialogo, perguntar: avisar } = useDialogo();
  const { pergunta, perguntar: escolher, encerrar, fechar } = usePergunta<Escolha>();
  const [percurso] = useState(() => criarPercurso(viagem, { escolher, avisar }));
  const estado = useStore(percurso.estado);
  const { posicao, status, falhou, chegou, registrada, guiando, mapaPronto, atraso, restante } = estado;
  const parada = viagem.paradas[posicao] as Destino;
  const vinculo = estado.vinculos[posicao];
  const ultima = posicao === viagem.paradas.length - 1;

  useEffect(() => {
    manterLigada().catch(() => undefined); // the phone's own setting holds then
    return () => {
      percurso.fechar();
      deixarApagar().catch(() => undefined);
    };
  }, [percurso]);
  useEffect(() => {
    const espera = mapaPronto ? undefined : setTimeout(percurso.mapaNaoRespondeu, ESPERA_DO_MAPA_MS);
    return () => clearTimeout(espera);
  }, [mapaPronto, percurso]);
  useBotaoVoltar(useEstavel(onClose));

  const nota = useCarga((bd) => lerNotaDaChegada(bd, parada.os_id), { assunto: [parada.os_id] }).dados;
  const aviso = useAcao(percurso.avisarCliente);
  const corDoAtraso = useTom('aviso');
  const paraOutroMapa = () => {
    onClose();
    abrirRota(parada.lat, parada.lng, parada.endereco, true);
  };

  const barra = (
    <RotaToolbar
      acoes={[
        { titulo: guiando && !chegou ? 'Pausar rota' : 'Voltar', onPress: onClose },
        !chegou && { titulo: 'Visão geral', onPress: percurso.visaoGeral, disabled: !mapaPronto },
        !chegou &&
          Boolean(parada.os_id) && {
            titulo: 'Avisar cliente',
            onPress: () => aviso.executar('a_caminho'),
            disabled: !mapaPronto || aviso.ocupada,
          },
        !chegou && !ultima && { titulo: 'Pular parada', onPress: percurso.pular },
        chegou &&
          !!vinculo &&
          !registrada && { titulo: 'Confirmar chegada', principal: true, onPress: percurso.confirmarChegada },
        registrada &&
          !!vinculo &&
          !!onAbrirOs && { titulo: 'Abrir OS', principal: ultima, onPress: () => onAbrirOs(vinculo.osLocalId) },
        chegou && !ultima && { titulo: 'Próxima parada', principal: !registrada, onPress: percurso.proxima },
      ]}
    />
  );

  return (
    <Tela
      titulo={`${posicao + 1}/${viagem.paradas.length} · ${tituloDaParada(parada)}`}
      naBarra={
        <>
          {falhou && vinculo && (
            <Texto cor="sucesso" peso="semibold">
              {A_CAMINHO}
            </Texto>
          )}
          <Texto role="status" cor={falhou ? 'perigo' : 'secundario'} peso="semibold">
            {status}
          </Texto>
        </>
      }
      rodape={barra}
    >
      {atraso > 0 && !chegou && (
        <Linha style={[estilos.faixa, { backgroundColor: corDoAtraso.fundo }]}>
          <Texto cor="aviso" peso="bold" flex>
            {`Previsão de atraso: ${atraso} min (${parada.promessa?.fim ?? horaCurta(parada.hora)})`}
          </Texto>
          {parada.os_id && !estado.avisados.includes(posicao) ? (
            <Button
              title="Avisar atraso"
              rotulo="Avisar o cliente sobre o atraso"
              size="sm"
              disabled={aviso.ocupada}
              onPress={() => aviso.executar('atraso')}
            />
          ) : null}
        </Linha>
      )}
      {!COM_MANOBRAS && restante && !chegou && <Previsao restante={restante} endereco={parada.endereco} />}
      <View style={{ flex: 1 }}>
        <MapaDoGuia
          termos={TERMOS}
          cores={CORES}
          minhaPosicao={!(guiando && estado.veiculoDesenhado)}
          centro={parada}
          estimar={restanteEntre}
          aoCriar={percurso.aoCriar}
          aoCriarMapa={percurso.aoCriarMapa}
          aoFicarPronto={percurso.aoFicarPronto}
        />
        {!mapaPronto && !falhou && (
          <ActivityIndicator size="large" color={tema.brand} style={StyleSheet.absoluteFill} />
        )}
      </View>
      {chegou && nota && (
        <Nota faixa="marca" style={estilos.nota}>
          <Texto tipo="rotulo">AO CHEGAR</Texto>
          {nota.contato ? <Texto tipo="destaque">{`Falar com: ${nota.contato}`}</Texto> : null}
          {nota.obs ? (
            <ScrollView style={estilos.obs}>
              <Texto>{nota.obs}</Texto>
            </ScrollView>
          ) : null}
        </Nota>
      )}
      {falhou && (
        <Coluna style={[estilos.faixa, { backgroundColor: tema.bgCard }]}>
          <Link texto="Tentar novamente" icone="refresh" onPress={percurso.tentarDeNovo} />
          <Link texto="Abrir esta parada no Google Maps" icone="open-in-new" onPress={paraOutroMapa} />
        </Coluna>
      )}
      {dialogo}
      {pergunta && <EscolhaSheet visible {...pergunta} onSelect={encerrar} onClose={fechar} />}
    </Tela>
  );
}

/** What a driver reads at a glance, where the kit does not show it. */
function Previsao({ restante: { segundos, metros }, endereco }: { restante: Restante; endereco: string }) {
  return (
    <Linha gap="md" style={estilos.previsao}>
      <Ico name="navigation-variant" size={32} color="branco" />
      <Coluna flex gap={0}>
        <Texto tipo="titulo" tamanho="2xl" cor="branco" exata>
          {`Chegada ~${fmt.hora(Date.now() + segundos * 1000)}`}
        </Texto>
        <Texto cor="branco" exata peso="semibold" linhas={1}>
          {juntar([fmtMin(segundos / 60), fmtDistancia(metros), endereco])}
        </Texto>
      </Coluna>
    </Linha>
  );
}

const estilos = StyleSheet.create({
  faixa: { paddingHorizontal: spacing.lg, paddingVertical: spacing.sm },
  nota: { margin: spacing.md, gap: 2, maxHeight: '50%' },
  obs: { flexGrow: 0, flexShrink: 1 },
  previsao: { paddingHorizontal: spacing.lg, paddingVertical: spacing.md, backgroundColor: palette.neutral800 },
});
