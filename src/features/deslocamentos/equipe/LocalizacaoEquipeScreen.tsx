import { type ReactNode, useEffect, useRef } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { diaCivilISO } from '@/core/datas';
import { useModoOperacao } from '@/negocio/operacao/useModoOperacao';
import { Mapa } from '@/platform/mapa';
import type { ControleMapa, Linha as LinhaDoMapa, Marcador } from '@/platform/mapa.tipos';
import { useDialogo } from '@/ui/folhas/useDialogo';
import { useAbrir } from '@/ui/navegacao/abrir';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useConsulta } from '@/ui/tela/useConsulta';
import { palette, spacing, useTheme } from '@/ui/tema/tema';
import { juntar, plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Link, Toque } from '@/ui/widgets/Toque';
import { abrirOsRemota } from '../abrirOsRemota';
import { desde, osDaViagem } from '../formatos';
import { BRASIL, lerCoordenada, noMapa, PinoServico, VeiculoEscada } from '../marcadores';
import { buscarEquipe, type Membro, type Viajante } from './consultas';

const VERDE = '#16a34a';
const CORES = new Map([
  ['em_deslocamento', palette.brand],
  ['em_atendimento', VERDE],
  ['pausado', '#b45309'],
  ['disponivel', '#0891b2'],
]);
const corDoEstado = (estado: string) => CORES.get(estado) ?? '#cbd5e1';

function desenhar(ativos: readonly Viajante[], equipe: readonly Membro[], abrirOs: (id: number) => void) {
  const marcadores: Marcador[] = [];
  const linhas: LinhaDoMapa[] = [];
  for (const { id_tecnico, nome, estado, estado_txt, idade_min, lat, lng } of equipe) {
    const onde = lerCoordenada(lat, lng);
    const descricao = `${estado_txt} · atualizado há ${idade_min} min`;
    if (onde)
      marcadores.push({ id: `eq-${id_tecnico}`, ...noMapa(onde), titulo: nome, descricao, cor: corDoEstado(estado) });
  }
  for (const viagem of ativos) {
    const id = viagem.id_apontamento;
    const onde = lerCoordenada(viagem.ultima_lat, viagem.ultima_lng);
    const destino = lerCoordenada(viagem.destino_lat, viagem.destino_lng);
    if (onde)
      marcadores.push({
        id: `veiculo-${id}`,
        ...noMapa(onde),
        desenho: VeiculoEscada(),
        rumo: Number(viagem.rumo) || 0,
        titulo: viagem.tecnico_nome || 'Técnico',
        descricao: `${osDaViagem(viagem.os_numero)} · posição de ${desde(viagem.ultima_em)} atrás`,
        aoPressionarBalao: () => abrirOs(viagem.id_os),
      });
    if (destino)
      marcadores.push({
        id: `destino-${id}`,
        ...noMapa(destino),
        desenho: PinoServico(),
        titulo: 'Destino',
        descricao: viagem.cliente_nome ?? undefined,
      });
    if (onde && destino)
      linhas.push({ id: String(id), pontos: [onde, destino].map(noMapa), cor: '#94a3b8', largura: 2, tracejada: true });
  }
  return { marcadores, linhas };
}

function posicaoDe({ lat, lng, idade_min, desatualizada }: Membro) {
  if (lerCoordenada(lat, lng)) return `Atualizado há ${idade_min} min`;
  return desatualizada ? 'Localização desatualizada' : 'Localização indisponível';
}

/** Where the technicians are, for those who manage them. A refresh that fails leaves what was known. */
export function LocalizacaoEquipeScreen() {
  const tema = useTheme();
  const abrir = useAbrir();
  const { height } = useWindowDimensions();
  const { temAcesso, veDeslocamentoDaEquipe } = useModuloAccess();
  const { sozinho } = useModoOperacao();
  const { dialogo, perguntar } = useDialogo();
  const consulta = useConsulta(buscarEquipe, { aCada: 30_000 });
  const { refreshControl } = useAtualizar(consulta.recarregar, { sincronizar: false });
  const abrirOs = useAcao((os: number) => abrirOsRemota(os, (id) => abrir('OSDetail', { id }), perguntar)).executar;

  const { ativos = [], equipe = [] } = consulta.dados ?? {};
  const carregando = consulta.estado === 'carregando';
  const veAgenda = !sozinho && veDeslocamentoDaEquipe && temAcesso('agenda');
  const { marcadores, linhas } = desenhar(ativos, equipe, abrirOs);

  // Only once: after that the map stays where the user has put it.
  const mapa = useRef<ControleMapa>(null);
  const enquadrado = useRef(false);
  useEffect(() => {
    if (enquadrado.current || marcadores.length === 0) return;
    const espera = setTimeout(() => {
      enquadrado.current = true;
      const pontos = marcadores.map(({ latitude, longitude }) => ({ latitude, longitude }));
      mapa.current?.enquadrar(pontos, { vertical: 70, horizontal: 60 });
    }, 400);
    return () => clearTimeout(espera);
  }, [marcadores]);

  const quantos = ativos.length
    ? plural(ativos.length, 'pessoa a caminho', 'pessoas a caminho')
    : 'Ninguém em deslocamento agora';
  return (
    <Tela titulo="Localização da equipe" subtitulo={carregando ? 'Carregando…' : quantos} voltar>
      <Mapa ref={mapa} centro={BRASIL} vao={40} marcadores={marcadores} linhas={linhas} />
      <View style={{ maxHeight: height * 0.46, backgroundColor: tema.bgCard }}>
        <ScrollView refreshControl={refreshControl} contentContainerStyle={estilos.listas}>
          <Texto tipo="rotulo" role="heading">
            Compartilhando agora
          </Texto>
          {carregando && <ActivityIndicator color={tema.brand} />}
          {!carregando && ativos.length === 0 && (
            <Texto cor="secundario">Ninguém está compartilhando localização neste momento.</Texto>
          )}
          {ativos.map(({ id_apontamento, id_os, tecnico_nome, os_numero, cliente_nome, inicio, ultima_em }) => (
            <Pessoa
              key={id_apontamento}
              cor={VERDE}
              nome={tecnico_nome || 'Técnico'}
              situacao={`${osDaViagem(os_numero)} · ${cliente_nome || 'sem cliente'}`}
              posicao={`Saiu há ${desde(inicio)} · ${ultima_em ? `posição de ${desde(ultima_em)} atrás` : 'sem posição ainda'}`}
              onPress={() => abrirOs(id_os)}
            />
          ))}
          <Texto tipo="rotulo" role="heading" style={{ marginTop: spacing.sm }}>
            Equipe
          </Texto>
          {!carregando && equipe.length === 0 && <Texto cor="secundario">Ninguém mais cadastrado.</Texto>}
          {equipe.map((membro) => (
            <Pessoa
              key={membro.id_tecnico}
              cor={corDoEstado(membro.estado)}
              nome={membro.nome}
              situacao={juntar([
                membro.estado_txt,
                membro.os_numero && osDaViagem(membro.os_numero),
                membro.cliente_nome,
              ])}
              posicao={posicaoDe(membro)}
              apagada={!lerCoordenada(membro.lat, membro.lng)}
              onPress={membro.os_id ? () => abrirOs(Number(membro.os_id)) : undefined}
            >
              {veAgenda && (
                <Link
                  texto="Ver agenda do técnico"
                  style={estilos.agenda}
                  onPress={() => abrir('Agenda', { diaRota: diaCivilISO(), tecnicoRota: membro.id_tecnico })}
                />
              )}
            </Pessoa>
          ))}
        </ScrollView>
      </View>
      {dialogo}
    </Tela>
  );
}

type PropsDaPessoa = Record<'cor' | 'nome' | 'situacao' | 'posicao', string> & {
  apagada?: boolean;
  onPress?: () => void;
  children?: ReactNode;
};

function Pessoa({ cor, nome, situacao, posicao, apagada, onPress, children }: PropsDaPessoa) {
  const linha = (
    <Linha gap="md" style={apagada && { opacity: 0.85 }}>
      <View style={[estilos.ponto, { backgroundColor: cor }]} />
      <Coluna flex gap={0}>
        <Texto tipo="destaque">{nome}</Texto>
        <Texto>{situacao}</Texto>
        <Texto tipo="legenda">{posicao}</Texto>
      </Coluna>
      {onPress && <Ico name="chevron-right" size={22} color="apagado" />}
    </Linha>
  );
  return (
    <View>
      {onPress ? <Toque onPress={onPress}>{linha}</Toque> : linha}
      {children}
    </View>
  );
}

const estilos = StyleSheet.create({
  listas: { gap: spacing.md, padding: spacing.lg, paddingBottom: 24 },
  ponto: { width: 12, height: 12, borderRadius: 6, alignSelf: 'flex-start', marginTop: 5 },
  agenda: { alignSelf: 'flex-start', marginLeft: 12 + spacing.md },
});
