import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { EmptyState } from '@/ui/tela/EmptyState';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { iniciais, nomesJuntos, primeiroNome } from '@/ui/textos/nomes';
import { Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import type { Central } from './central';
import { CORES } from './fila';
import { blocosDe, HORAS_DA_REGUA, pos } from './linhaDoTempo';

const TONS = {
  cam: '#0891b2',
  loc: '#15803d',
  atr: CORES.vermelho,
  ocu: CORES.laranja,
  liv: '#475569',
  ind: 'apagado',
};

export function AbaEquipes({ central, aoAbrir }: { central: Central; aoAbrir: (tecnicoId: number) => void }) {
  const linhas = central.linhas.map((linha) => ({ ...linha, blocos: blocosDe(central, linha) }));
  if (linhas.length === 0)
    return (
      <EmptyState
        iconName="account-group-outline"
        title="Nenhum técnico ativo. Cadastre a equipe em Gestão de equipe."
      />
    );
  return (
    <>
      {linhas.some(({ blocos }) => blocos.length > 0) && (
        <Linha entre aria-hidden style={estilos.regua}>
          {HORAS_DA_REGUA.map((hora) => (
            <Texto key={hora} tipo="legenda" tamanho="xs" centro style={estilos.hora}>
              {hora}
            </Texto>
          ))}
        </Linha>
      )}
      {linhas.map(({ chave, nome, cor, membros, respId, estado, divergentes, blocos }) => (
        <Cartao
          key={chave}
          style={estilos.linha}
          rotulo={`${nome}: ${estado.rotulo}. ${estado.texto}. Ver o dia na Rota do dia`}
          onPress={() => aoAbrir(respId)}
        >
          <Linha>
            <Texto tipo="destaque" linhas={1} flex>
              {nome}
            </Texto>
            <Texto tipo="legenda" peso="bold" cor={TONS[estado.tom]}>
              {estado.rotulo}
            </Texto>
          </Linha>
          {blocos.length > 0 && <Trilha blocos={blocos} cor={cor} agora={central.agora} />}
          {membros.length > 1 && (
            <Texto tipo="legenda">{nomesJuntos(membros.map((membro) => primeiroNome(membro.nome)))}</Texto>
          )}
          <Texto tipo="legenda" cor={estado.tom === 'atr' ? TONS.atr : 'secundario'}>
            {estado.texto}
          </Texto>
          {divergentes.length > 0 && (
            <Texto tipo="legenda" cor={CORES.laranja}>
              {divergentes.join(', ')}
            </Texto>
          )}
        </Cartao>
      ))}
      <Texto tipo="legenda">
        Toque numa equipe para ver o dia dela na Rota do dia. "Livre" só aparece com jornada conhecida e sem folga.
      </Texto>
    </>
  );
}

const LARGURA_DA_LETRA = 6;

/** The whole name, its first word or its initials: whichever there is room for. */
const oQueCabe = (nome: string, largura: number) =>
  [nome, primeiroNome(nome), iniciais(nome)].find((texto) => texto.length * LARGURA_DA_LETRA + 4 <= largura);

function Trilha({ blocos, cor, agora }: { blocos: ReturnType<typeof blocosDe>; cor: string; agora: Date }) {
  const tema = useTheme();
  const trilha = useWindowDimensions().width - 2 * (spacing.lg + spacing.md);
  const marca = pos(agora.getHours() * 60 + agora.getMinutes());
  // A block lies over those that began before it: a label has only the stretch up to the next one.
  const emOrdem = [...blocos]
    .sort((a, b) => a.esquerda - b.esquerda)
    .map((bloco, i, todos) => {
      const visivel = Math.min(bloco.largura, (todos[i + 1]?.esquerda ?? 100) - bloco.esquerda);
      return { ...bloco, espaco: (trilha * visivel) / 100 };
    });
  return (
    <View style={[estilos.trilha, { backgroundColor: tema.bgMuted }]}>
      {emOrdem.map(({ id, esquerda, largura, espaco, rotulo, feito }) => (
        <View
          key={id}
          style={[
            estilos.bloco,
            { left: `${esquerda}%`, width: `${largura}%`, opacity: feito ? 0.38 : 1 },
            { backgroundColor: cor, borderColor: tema.bgMuted },
          ]}
        >
          <Texto cor="branco" peso="semibold" linhas={1} centro style={[estilos.rotulo, { maxWidth: espaco }]}>
            {oQueCabe(rotulo, espaco)}
          </Texto>
        </View>
      ))}
      {marca > 0 && marca < 100 && <View style={[estilos.agora, { left: `${marca}%`, backgroundColor: tema.text }]} />}
    </View>
  );
}

const estilos = StyleSheet.create({
  // Each hour stands centred over its place on the tracks, which begin at the cards' padding.
  regua: { marginBottom: -spacing.sm },
  hora: { width: spacing.md * 2 },
  linha: { gap: spacing.xs, padding: spacing.md },
  trilha: { height: 28, borderRadius: radius.sm, overflow: 'hidden' },
  bloco: {
    position: 'absolute',
    top: 2,
    bottom: 2,
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: 5,
    borderWidth: 1,
  },
  rotulo: { fontSize: 10 },
  agora: { position: 'absolute', top: 0, bottom: 0, width: 2 },
});
