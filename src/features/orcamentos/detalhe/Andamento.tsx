import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  ehAguardando,
  ehAprovado,
  ehEncerrado,
  type FaseDoOrcamento,
  faseDoOrcamento,
  podeVirar,
} from '@/registros/status/orcamentos';
import { tomDe } from '@/ui/tema/cores';
import { palette, radius, spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { aindaNaoComecou } from '../ordens';
import { HERO } from './cores';
import { andamentoDaOs, type DetalheOrcamento, statusCfg } from './detalhe';
import type { Acoes } from './useAcoes';

const PASSOS = [
  { chave: 'rascunho', rotulo: 'Rascunho', icone: 'pencil', cor: palette.brand },
  { chave: 'enviado', rotulo: 'Enviado', icone: 'send', cor: palette.brand },
  { chave: 'aprovado', rotulo: 'Aprovado', icone: 'check', cor: HERO.ok },
] as const;

const COMPARTILHE = 'Compartilhe o link de aprovação para acelerar a resposta.';

/** The next step. */
const DICAS: Readonly<Partial<Record<FaseDoOrcamento, string>>> = {
  rascunho: 'Finalize e envie ao cliente para aprovação.',
  enviado: 'Aguardando resposta do cliente — faça um follow-up se necessário.',
  aguardando: COMPARTILHE,
  aprovado: 'A OS já foi criada — falta agendar a execução.',
};

/** The last of these steps that the quote has reached. */
const ALCANCADO: Readonly<Partial<Record<FaseDoOrcamento, number>>> = { enviado: 1, aguardando: 1, aprovado: 2 };

function dicaDe({ orcamento: { status }, os }: DetalheOrcamento) {
  if (ehAprovado(status) && !os) return 'Aprovado.';
  if (ehAprovado(status) && os && (os.data_prevista || !aindaNaoComecou(os)))
    return `OS ${andamentoDaOs(os).toLowerCase()}.`;
  const fase = faseDoOrcamento(status);
  return fase && DICAS[fase];
}

type Props = { detalhe: DetalheOrcamento; acoes: Acoes };

/** How far the quote has come, and the next step. */
export function Andamento({ detalhe, acoes }: Props) {
  const { status } = detalhe.orcamento;
  if (ehEncerrado(status)) return <Encerrado detalhe={detalhe} acoes={acoes} />;
  const fase = faseDoOrcamento(status);
  const atual = (fase && ALCANCADO[fase]) ?? 0;
  const dica = dicaDe(detalhe);
  return (
    <Coluna>
      <Linha topo gap={0}>
        {PASSOS.map(({ chave, rotulo, icone, cor }, n) => {
          const alcancado = n <= atual;
          const oferecido = n !== atual && podeVirar(status, chave);
          const Passo = oferecido ? Toque : View;
          const nome = chave === 'enviado' && ehAguardando(status) ? 'Aguardando' : rotulo;
          return (
            <Fragment key={chave}>
              {n > 0 && <View style={[estilos.trecho, { backgroundColor: alcancado ? cor : HERO.linha }]} />}
              <Passo
                accessible
                aria-label={n === atual ? `Etapa atual: ${nome}` : nome}
                style={estilos.passo}
                {...(oferecido && { onPress: () => acoes.mudarStatus(chave) })}
              >
                <View
                  style={[
                    estilos.circulo,
                    { borderColor: alcancado || oferecido ? cor : HERO.linha },
                    alcancado && { backgroundColor: cor },
                  ]}
                >
                  <Ico
                    name={n < atual ? 'check' : icone}
                    color={alcancado ? HERO.texto : oferecido ? cor : HERO.apagado}
                  />
                </View>
                <Texto
                  tamanho="sm"
                  peso={n === atual ? 'black' : 'medium'}
                  cor={n === atual || oferecido ? cor : HERO.apagado}
                  exata
                >
                  {nome}
                </Texto>
              </Passo>
            </Fragment>
          );
        })}
      </Linha>
      {dica ? (
        <Texto cor={HERO.texto} exata centro>
          {dica}
        </Texto>
      ) : null}
    </Coluna>
  );
}

function Encerrado({ detalhe: { orcamento }, acoes }: Props) {
  const { label, cor, fundo } = statusCfg(orcamento.status);
  const letra = tomDe(cor, true).texto;
  const vencido = faseDoOrcamento(orcamento.status) === 'vencido';
  return (
    <Coluna style={[estilos.encerrado, { backgroundColor: fundo }]}>
      <Linha>
        <Ico name={vencido ? 'alarm' : 'close-circle-outline'} size={22} color={letra} />
        <Texto tipo="destaque" peso="bold" cor={letra} exata>
          {label}
        </Texto>
      </Linha>
      <Texto cor={HERO.texto} exata>
        {vencido
          ? 'A validade expirou. Duplique para criar uma nova proposta.'
          : 'Considere duplicar e ajustar a proposta.'}
      </Texto>
      <Linha quebra>
        {podeVirar(orcamento.status, 'rascunho') && (
          <Button
            title="Reabrir como rascunho"
            size="sm"
            variant="secondary"
            onPress={() => acoes.mudarStatus('rascunho')}
          />
        )}
        <Button title="Duplicar" size="sm" onPress={acoes.duplicar} />
      </Linha>
    </Coluna>
  );
}

const estilos = StyleSheet.create({
  passo: { alignItems: 'center', gap: spacing.xs, minWidth: 72 },
  circulo: {
    width: 32,
    height: 32,
    borderRadius: radius.full,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  trecho: { flex: 1, height: 2, marginTop: 15, marginHorizontal: -14 },
  encerrado: { padding: spacing.md, borderRadius: radius.md },
});
