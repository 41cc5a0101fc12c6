/*
 * Shows the company-wide operation settings in three tabs, or a notice when the user may not
 * change them. The mode and the right to change it come from useModoOperacao, and the current tab
 * is plain local state. The form for the way of working stays mounted and is merely hidden,
 * whereas the other two tabs are mounted when they are chosen. The agenda tab is a summary that
 * reads the working hours itself and sends the user to another screen to change them.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { CombustivelForm } from '@/features/deslocamentos/config/CombustivelForm';
import { lerExpediente } from '@/negocio/operacao/configuracao';
import { useModoOperacao } from '@/negocio/operacao/useModoOperacao';
import { type PropsTela, useNavegacao } from '@/ui/navegacao/rotas';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useCarga } from '@/ui/tela/useCarga';
import { Abas } from '@/ui/widgets/Abas';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { FormaDeTrabalho } from './FormaDeTrabalho';

/**
 * The label doubles as the key, so the texts compared with aba in the screen must change together
 * with these.
 */
const ABAS = ['Operação', 'Deslocamento', 'Agenda'].map((label) => ({ key: label, label }));

export function ConfigOperacaoScreen({ navigation }: PropsTela<'ConfigOperacao'>) {
  const operacao = useModoOperacao();
  const [aba, setAba] = useState('Operação');
  // Shown only while podeAlterar is false. During loading that answer may not be final, so the
  // spinner stands in for the notice until loading ends.
  const restrito = operacao.loading ? (
    <Loading />
  ) : (
    <EmptyState
      iconName="lock-outline"
      title="Configurações da empresa"
      description="Estas configurações valem para a empresa toda e só o proprietário ou a gerência pode mudar."
    />
  );
  return (
    <Tela titulo="Configurações" voltar>
      {operacao.podeAlterar ? (
        <>
          <Abas opcoes={ABAS} valor={aba} aoMudar={setAba} />
          <Pagina>
            <Cartao>
              {/* A choice that is not saved yet outlasts a look at the other tabs. */}
              <View style={aba !== 'Operação' && { display: 'none' }}>
                <FormaDeTrabalho modo={operacao.modo} executor={operacao.executor} />
              </View>
              {aba === 'Deslocamento' && <CombustivelForm />}
              {aba === 'Agenda' && <ResumoDaAgenda />}
            </Cartao>
            <Link icone="sync" texto="Revisar alterações pendentes" onPress={() => navigation.navigate('Sync')} />
          </Pagina>
        </>
      ) : (
        restrito
      )}
    </Tela>
  );
}

/**
 * Keeps the first five characters of each hour, so '08:00:00' and '18:00:00' become '08:00 às
 * 18:00'. A null hour leaves its side of the ' às ' blank.
 */
const periodo = (...horas: (string | null)[]) => horas.map((hora) => hora?.slice(0, 5) ?? '').join(' às ');

function ResumoDaAgenda() {
  const { navigate } = useNavegacao();
  const { temAcesso } = useModuloAccess();
  // There is no data before the first read has finished, and until then both rows of hours are
  // left out while the button already stands.
  const horas = useCarga(lerExpediente).dados;
  return (
    <Coluna gap="md">
      <Texto role="heading" tipo="titulo">
        Configuração da Agenda
      </Texto>
      <Texto cor="secundario">
        Jornada, almoço, dias de trabalho, lembretes e mensagens. O almoço daqui é o padrão da Rota do dia.
      </Texto>
      {horas && (
        <>
          <Dado rotulo="Jornada" valor={periodo(horas.jornada_inicio, horas.jornada_fim)} />
          <Dado rotulo="Almoço" valor={periodo(horas.almoco_inicio, horas.almoco_fim)} />
        </>
      )}
      <Button title="Configurar agenda" disabled={!temAcesso('agenda')} onPress={() => navigate('AgendaConfig')} />
    </Coluna>
  );
}
