import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Input } from '@/ui/campos/Input';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Tela } from '@/ui/tela/Tela';
import type { Acao } from '@/ui/tela/useAcao';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import type { NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';

type PropsDaTela = {
  titulo: string;
  /** Beneath the title. */
  situacao?: ReactNode;
  botao?: string;
  /** Without it there is nothing to save yet, and no button. */
  acao?: Acao;
  rotuloDeCancelar?: string;
  children: ReactNode;
};

/** The frame of the network's forms: "Cancelar", the title, and the button that sends. */
export function TelaDeEdicao({ titulo, situacao, botao = 'Salvar', acao, children, ...props }: PropsDaTela) {
  const tema = useTheme();
  const navegacao = useNavegacao();
  const { top } = useSafeAreaInsets();
  return (
    <Tela>
      <Linha
        gap="xs"
        style={[estilos.barra, { paddingTop: top + 8, backgroundColor: tema.bgCard, borderColor: tema.border }]}
      >
        <BotaoDaBarra
          rotulo="Cancelar"
          aria-label={props.rotuloDeCancelar ?? 'Cancelar edição'}
          cor="secundario"
          onPress={() => navegacao.goBack()}
        />
        <Coluna flex centro gap={0}>
          <Texto role="heading" tamanho="lg" peso="bold" linhas={1}>
            {titulo}
          </Texto>
          {situacao}
        </Coluna>
        <Coluna style={estilos.lugar}>
          {acao && (
            <Button size="sm" title={botao} loading={acao.ocupada} onPress={acao.executar} style={estilos.botao} />
          )}
        </Coluna>
      </Linha>
      {children}
    </Tela>
  );
}

type PropsDaSecao = { icone: NomeIcone; titulo: string; descricao?: string; children: ReactNode };

export const Secao = ({ icone, titulo, descricao, children }: PropsDaSecao) => (
  <Cartao>
    <Linha gap="md">
      <Avatar icone={icone} size={36} quadrado />
      <Coluna flex gap={0}>
        <Texto role="heading" tipo="destaque" peso="bold">
          {titulo}
        </Texto>
        {descricao ? <Texto tipo="legenda">{descricao}</Texto> : null}
      </Coluna>
    </Linha>
    {children}
  </Cartao>
);

type PropsDoCampo = {
  label: string;
  linhas: number;
  limite: number;
  /** From so many characters on, the count warns. */
  alerta?: number;
  valor: string;
  aoMudar: (valor: string) => void;
};

/** A text of several lines with its count of characters. */
export const CampoContado = ({ label, linhas, limite, alerta = Infinity, valor, aoMudar }: PropsDoCampo) => (
  <Coluna gap="xs">
    <Input
      label={label}
      multiline
      maxLength={limite}
      value={valor}
      onChangeText={aoMudar}
      style={{ minHeight: 32 + linhas * 20 }}
    />
    <Texto tipo="legenda" cor={valor.length >= alerta ? 'aviso' : undefined} style={estilos.contagem}>
      {`${valor.length}/${limite}`}
    </Texto>
  </Coluna>
);

const estilos = StyleSheet.create({
  barra: {
    paddingLeft: 6,
    paddingRight: spacing.md,
    paddingBottom: spacing.sm,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  lugar: { minWidth: 72 },
  botao: { borderRadius: radius.full },
  contagem: { textAlign: 'right' },
});
