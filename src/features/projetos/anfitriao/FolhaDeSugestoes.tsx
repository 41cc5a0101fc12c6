import { useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions } from 'react-native';
import type { SugestaoIA } from '@/engenharia/protocolo';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Folha } from '@/ui/folhas/Folha';
import { spacing } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Nota } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import type { Sugestoes } from './ivrena';

const SINAIS = new Map([
  ['girar', '🔄'],
  ['mover', '➡\ufe0f'],
]);

const tituloDa = ({ acao, camera }: SugestaoIA) =>
  acao === 'adicionar' ? 'Adicionar câmera' : juntar([acao, camera], ' ');

type Props = { sugestoes: Sugestoes; aoAplicar: (sugestao: SugestaoIA) => void; aoFechar: () => void };

export function FolhaDeSugestoes({ sugestoes: { lista, resumo }, aoAplicar, aoFechar }: Props) {
  const [aplicadas, setAplicadas] = useState<SugestaoIA[]>([]);
  const { height } = useWindowDimensions();

  const aplicarSugestao = (sugestao: SugestaoIA) => {
    aoAplicar(sugestao);
    setAplicadas([...aplicadas, sugestao]);
  };

  return (
    <Folha visible onClose={aoFechar}>
      <Coluna style={{ maxHeight: height * 0.75 - spacing['5xl'] }}>
        <CabecalhoDaFolha titulo="Sugestões da IVRENA" aoFechar={aoFechar} />
        {resumo ? (
          <Nota faixa="marca">
            <Texto>{resumo}</Texto>
          </Nota>
        ) : null}
        <ScrollView style={estilos.lista} contentContainerStyle={estilos.linhas}>
          {lista.length === 0 && (
            <Texto cor="secundario" centro>
              Nenhuma melhoria necessária — cobertura já está boa!
            </Texto>
          )}
          {[...lista.entries()].map(([posicao, sugestao]) => {
            const aplicada = aplicadas.includes(sugestao);
            return (
              <Linha key={posicao} gap="md">
                <Texto tamanho="lg">{SINAIS.get(sugestao.acao) ?? '➕'}</Texto>
                <Coluna flex gap={2}>
                  <Texto tipo="destaque">{tituloDa(sugestao)}</Texto>
                  {sugestao.motivo ? <Texto tipo="legenda">{sugestao.motivo}</Texto> : null}
                </Coluna>
                <Button
                  title={aplicada ? 'Aplicado' : 'Aplicar'}
                  size="sm"
                  variant={aplicada ? 'secondary' : 'primary'}
                  disabled={aplicada}
                  onPress={() => aplicarSugestao(sugestao)}
                />
              </Linha>
            );
          })}
        </ScrollView>
      </Coluna>
    </Folha>
  );
}

const estilos = StyleSheet.create({
  lista: { maxHeight: 380 },
  linhas: { gap: spacing.lg, paddingVertical: spacing.md },
});
