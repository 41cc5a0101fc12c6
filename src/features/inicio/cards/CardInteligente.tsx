import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { radius, spacing, useEscuro, useTheme } from '@/ui/tema/tema';
import { Divisa, Linha, letrasGrandes } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import type { Alvo } from './extras';
import type { AcaoDoCard, CardPainel, Selo } from './montar';

type Par = readonly [texto: string, fundo: string];

const TONS: Record<Selo['tom'], { claro: Par; escuro: Par }> = {
  perigo: { claro: ['#b91c1c', '#fee2e2'], escuro: ['#fca5a5', 'rgba(239,68,68,0.18)'] },
  atencao: { claro: ['#9a3412', '#ffedd5'], escuro: ['#fdba74', 'rgba(249,115,22,0.18)'] },
  ok: { claro: ['#166534', '#dcfce7'], escuro: ['#86efac', 'rgba(34,197,94,0.18)'] },
  neutro: { claro: ['#475569', '#f1f5f9'], escuro: ['#cbd5e1', '#1e293b'] },
};

const usePar = (tom: Selo['tom']) => TONS[tom][useEscuro() ? 'escuro' : 'claro'];

export type AcoesDoPainel = { onAbrir: (destino: Alvo) => void; onAcao: (acao: AcaoDoCard) => void };

export function CardInteligente({ card, onAbrir, onAcao }: { card: CardPainel } & AcoesDoPainel) {
  const { valor, rotulo } = card;
  // On the narrowest phones or with large letters, a label shrunk to one line could not be read.
  const quebra = (useWindowDimensions().width < 360 || letrasGrandes()) && rotulo.includes(' ');
  return (
    <Cartao rente style={estiloDoCard}>
      <Toque
        rotulo={card.a11y}
        accessibilityHint="Abre o módulo"
        onPress={() => onAbrir(card.destino)}
        style={estilos.corpo}
      >
        <Linha gap="xs">
          <Ico name={card.icone} size={16} color="marca" />
          <Texto
            tipo="legenda"
            tamanho="xs"
            peso="semibold"
            linhas={quebra ? 2 : 1}
            adjustsFontSizeToFit={!quebra}
            flex
          >
            {rotulo}
          </Texto>
        </Linha>
        <Texto
          tipo="numero"
          linhas={1}
          adjustsFontSizeToFit
          style={{ fontSize: valor.length <= 8 ? 24 : valor.length <= 12 ? 20 : 17, lineHeight: 30 }}
        >
          {valor}
        </Texto>
        <Texto tipo="legenda" linhas={2}>
          {card.sub}
        </Texto>
        {card.selo && <SeloDoCard {...card.selo} />}
      </Toque>
      {card.itens.length > 0 && <Itens card={card} onAbrir={onAbrir} />}
      {card.acoes.length > 0 && (
        <Linha quebra gap={6} style={estilos.acoes}>
          {card.acoes.map((acao) => (
            <BotaoDeAcao key={acao.tipo} acao={acao} doCard={rotulo} onPress={() => onAcao(acao)} />
          ))}
        </Linha>
      )}
    </Cartao>
  );
}

function SeloDoCard({ texto, icone, tom }: Selo) {
  const [cor, backgroundColor] = usePar(tom);
  return (
    <Linha gap="xs" style={[estilos.selo, { backgroundColor }]}>
      <Ico name={icone} size={13} color={cor} />
      <Texto tamanho="xs" peso="bold" cor={cor} exata linhas={1}>
        {texto}
      </Texto>
    </Linha>
  );
}

function Itens({ card, onAbrir }: { card: CardPainel } & Pick<AcoesDoPainel, 'onAbrir'>) {
  const [abertos, setAbertos] = useState(false);
  const verbo = abertos ? 'Ocultar' : 'Ver';
  return (
    <>
      <Divisa />
      <Toque
        rotulo={`${verbo} itens: ${card.rotulo}`}
        aria-expanded={abertos}
        onPress={() => setAbertos(!abertos)}
        style={estilos.alternar}
      >
        <Texto tipo="legenda" cor="marca" peso="bold">
          {verbo} itens
        </Texto>
        <Ico name={abertos ? 'chevron-up' : 'chevron-down'} size={18} color="marca" />
      </Toque>
      {abertos &&
        card.itens.map(({ chave, titulo, sub, destino }) => {
          const textos = (
            <>
              <Texto tamanho="sm" peso="semibold" linhas={1}>
                {titulo}
              </Texto>
              <Texto tipo="legenda" tamanho="xs" linhas={1}>
                {sub}
              </Texto>
            </>
          );
          return destino ? (
            <Toque key={chave} rotulo={`${titulo}, ${sub}`} onPress={() => onAbrir(destino)} style={estilos.item}>
              {textos}
            </Toque>
          ) : (
            <View key={chave} accessible aria-label={`${titulo}, ${sub}`} style={estilos.item}>
              {textos}
            </View>
          );
        })}
    </>
  );
}

function BotaoDeAcao({ acao, doCard, onPress }: { acao: AcaoDoCard; doCard: string; onPress: () => void }) {
  const tema = useTheme();
  const verde = usePar('ok');
  const [cor, backgroundColor] = acao.tipo === 'whatsapp' ? verde : [tema.text, tema.bgMuted];
  return (
    <Toque rotulo={`${acao.rotulo}: ${doCard}`} onPress={onPress} style={[estilos.acao, { backgroundColor }]}>
      <Ico name={acao.tipo === 'whatsapp' ? 'whatsapp' : 'phone-outline'} size={15} color={cor} />
      <Texto tamanho="sm" peso="bold" cor={cor} exata linhas={1}>
        {acao.rotulo}
      </Texto>
    </Toque>
  );
}

const estilos = StyleSheet.create({
  card: { flexBasis: '40%', flexGrow: 1, minHeight: 104 },
  corpo: { flexGrow: 1, gap: 2, padding: spacing.md },
  selo: {
    alignSelf: 'flex-start',
    marginTop: spacing.xs,
    paddingHorizontal: spacing.sm,
    paddingVertical: 2,
    borderRadius: radius.full,
  },
  alternar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  item: { paddingHorizontal: spacing.md, paddingTop: 2, paddingBottom: 10 },
  acoes: { paddingHorizontal: spacing.sm, paddingBottom: spacing.sm },
  acao: {
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
    minHeight: 36,
    paddingHorizontal: 6,
    borderRadius: radius.md,
  },
});

/** Two to a row; a lone last one takes the whole row. */
export const estiloDoCard = estilos.card;
