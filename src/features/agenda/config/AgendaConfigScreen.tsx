import { useIsFocused } from '@react-navigation/native';
import { useState } from 'react';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { comVirgula, numOuNull } from '@/core/numeros';
import { reprogramarLembretesVisitas } from '@/features/notificacoes/lembretesDeVisitas';
import { feriadosDoAno } from '@/negocio/agenda/feriados';
import { lerTecnicos } from '@/negocio/agenda/ocupacao';
import { MODOS_OPERACAO } from '@/negocio/operacao/configuracao';
import { useModoOperacao } from '@/negocio/operacao/useModoOperacao';
import { MENSAGENS } from '@/negocio/visitas/mensagens';
import { Input } from '@/ui/campos/Input';
import { Marcacao } from '@/ui/campos/Marcacao';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { Pagina } from '@/ui/tela/Pagina';
import { Rodape, Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { soDigitos } from '@/ui/textos/mascaras';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Texto } from '@/ui/widgets/Texto';
import { colunasDoMes, DIAS_CURTOS } from '../calendario';
import { depois } from '../depois';
import { lerParaEditar, salvar } from '../editarConfiguracao';
import { reprogramarLembretesDaAgenda } from '../lembretes';
import { Ajuste, Chaveta, Escolha, FormularioDaConfig, Hora, Numero, Periodo, useChave } from './Campos';
import { DiasProprios } from './DiasProprios';

const JANELAS = [
  [0, 'Exato'],
  [30, '30 min'],
  [60, '1 h'],
  [120, '2 h'],
  [180, '3 h'],
  [240, '4 h'],
] as const;
const ANTECEDENCIAS = [
  ['na_hora', 'Na hora do evento'],
  ['10min', '10 minutos antes'],
  ['15min', '15 minutos antes'],
  ['30min', '30 minutos antes'],
  ['1h', '1 hora antes'],
  ['24h', '24 horas antes'],
  ['24h_1h', '24 horas antes e 1 hora antes'],
] as const;
const VISTAS = [
  ['mes', 'Mês'],
  ['semana', 'Semana'],
  ['3dias', '3 dias'],
  ['dia', 'Dia'],
  ['despacho', 'Despacho'],
] as const;
const PRIMEIROS_DIAS = [
  [0, 'Domingo'],
  [1, 'Segunda'],
] as const;

const COMO_ESCREVER =
  'Textos que aparecem no agendamento para avisar o cliente pelo WhatsApp com um toque. Deixe em branco para usar o texto de fábrica. Use {cliente}, {tecnico}, {empresa},{dia}, {hora}, {eta} (hora de chegada) e {endereco} — eles viram os dados reais no envio.';

const ler = async (bd: Banco) => ({ ...(await lerParaEditar(bd)), tecnicos: await lerTecnicos(bd) });

/** The drawer keeps its pages: the form is there only while the screen shows, so that each opening begins anew. */
export const AgendaConfigScreen = ({ navigation }: PropsTela<'AgendaConfig'>) => (
  <Tela titulo="Configuração da agenda" subtitulo="Vale para o aplicativo e para a web" voltar>
    {useIsFocused() && <Leitura aoFechar={() => navigation.goBack()} />}
  </Tela>
);

const Leitura = ({ aoFechar }: { aoFechar: () => void }) => (
  <Carga carga={useCarga(ler)}>{(atual) => <Edicao atual={atual} aoFechar={aoFechar} />}</Carga>
);

function Edicao({ atual, aoFechar }: { atual: Awaited<ReturnType<typeof ler>>; aoFechar: () => void }) {
  const { podeAlterar, suporte, visaoLida } = useModoOperacao();
  // The form follows each pull until something is changed in it: changes are told from what it showed then.
  const intocada = { lido: atual, form: atual.form, mensagens: atual.mensagens };
  const [edicao, setEdicao] = useState<typeof intocada>();
  const { lido, form, mensagens } = edicao ?? intocada;
  const gravar = useAcao(async () => {
    if (!(await salvar(await getDb(), { form, mensagens, lido, modelos: MENSAGENS, podeAlterar }))) return;
    aoFechar();
    await depois(() => Promise.all([reprogramarLembretesDaAgenda(), reprogramarLembretesVisitas()]));
  });
  const comJanelas = suporte?.promessa_chegada === true;
  const mudar = (mudanca: Partial<typeof form>) =>
    setEdicao((antes = intocada) => ({ ...antes, form: { ...antes.form, ...mudanca } }));
  const escrever = (texto: Partial<typeof mensagens>) =>
    setEdicao((antes = intocada) => ({ ...antes, mensagens: { ...antes.mensagens, ...texto } }));

  return (
    <FormularioDaConfig value={{ form, podeAlterar, mudar }}>
      <Pagina>
        <HorarioDeTrabalho />
        <Cartao titulo="Janela de chegada padrão" icone="timer-sand">
          <Texto tipo="legenda">
            Somente novos agendamentos recebem este padrão. O combinado nas visitas existentes será preservado.
          </Texto>
          {visaoLida && !comJanelas && (
            <Texto tipo="legenda" cor="aviso">
              A edição de janelas estará disponível após a atualização do banco no servidor.
            </Texto>
          )}
          <Escolha chave="janela_chegada_padrao_min" opcoes={JANELAS} disabled={!comJanelas} />
        </Cartao>
        <FormaDeTrabalho ativos={atual.tecnicos.length} />
        <Cartao titulo="Lembretes" icone="bell-outline">
          <Chaveta chave="lembretes_ativo" titulo="Permitir lembretes" dica="Desligando, nenhum aviso é enviado" />
          <Escolha
            chave="lembrete_padrao"
            titulo="Avisar com antecedência de"
            dica="Padrão dos compromissos novos"
            opcoes={ANTECEDENCIAS}
          />
          <Chaveta chave="lembrete_popup" titulo="Alerta na tela" />
          <Chaveta chave="lembrete_som" titulo="Som" />
          <Chaveta chave="lembrete_vibrar" titulo="Vibrar" />
          <Aviso texto="Som e vibração dependem da permissão de notificação do aparelho." />
        </Cartao>
        <Cartao titulo="Feriados" icone="calendar-star">
          <Texto tipo="legenda">Sem isto, dá para agendar num feriado sem perceber.</Texto>
          <Chaveta
            chave="feriados_nacionais"
            titulo="Mostrar feriados nacionais"
            dica="Calculados no aparelho, inclusive Carnaval e Páscoa"
          />
          <Chaveta
            chave="trabalha_feriado"
            titulo="Trabalhamos em feriado"
            dica="Ligado, o feriado continua contando como dia útil"
          />
          <Ajuste titulo="Dias próprios sem trabalho" dica="Recesso, feriado da cidade ou folga de um técnico" />
          <DiasProprios tecnicos={atual.tecnicos} />
          {form.feriados_nacionais !== 0 && <FeriadosDoAno ano={new Date().getFullYear()} />}
        </Cartao>
        <Cartao titulo="Mensagens para o cliente" icone="whatsapp">
          <Texto tipo="legenda">{COMO_ESCREVER}</Texto>
          {MENSAGENS.map(({ chave, rotulo }) => (
            <Input
              key={chave}
              multiline
              label={rotulo}
              value={mensagens[chave] ?? ''}
              onChangeText={(texto) => escrever({ [chave]: texto })}
            />
          ))}
        </Cartao>
        <Cartao titulo="Aparência da agenda" icone="palette-outline">
          <Escolha chave="vista_padrao" titulo="Vista ao abrir" opcoes={VISTAS} />
          <Periodo de="hora_min" ate="hora_max" titulo="Faixa de horas visível" dica="Corta a madrugada da grade" />
          <Escolha chave="primeiro_dia_semana" titulo="Primeiro dia da semana" opcoes={PRIMEIROS_DIAS} />
          <Chaveta chave="mostrar_numero_semana" titulo="Mostrar número da semana" />
          <Chaveta chave="mostrar_fds" titulo="Mostrar fim de semana" />
        </Cartao>
      </Pagina>
      <Rodape>
        <Linha>
          <Button title="Cancelar" variant="secondary" onPress={aoFechar} style={{ flex: 1 }} />
          <Button
            title="Salvar"
            icone="check"
            disabled={gravar.ocupada}
            onPress={gravar.executar}
            style={{ flex: 1 }}
          />
        </Linha>
      </Rodape>
    </FormularioDaConfig>
  );
}

function HorarioDeTrabalho() {
  const { valor, disabled, aoMudar } = useChave('dias_semana');
  const dias = valor.split(',').filter(Boolean).map(Number);
  const alternar = (dia: number) =>
    aoMudar((dias.includes(dia) ? dias.filter((outro) => outro !== dia) : [...dias, dia]).sort().join());
  return (
    <Cartao titulo="Horário de trabalho" icone="clock-outline">
      <Texto tipo="legenda">É daqui que sai a conta de quanto ainda cabe no dia.</Texto>
      <Periodo de="jornada_inicio" ate="jornada_fim" titulo="Expediente" dica="Início e fim do dia" />
      <Periodo de="almoco_inicio" ate="almoco_fim" titulo="Almoço" dica="Não conta como hora disponível" />
      <Ajuste titulo="Dias de trabalho" dica="Os outros aparecem como folga" />
      <GrupoDeChips>
        {colunasDoMes(1, true).map((dia) => (
          <Chip
            key={dia}
            role="checkbox"
            label={DIAS_CURTOS[dia] ?? ''}
            selected={dias.includes(dia)}
            disabled={disabled}
            onPress={() => alternar(dia)}
          />
        ))}
      </GrupoDeChips>
      <Numero
        chave="jornada_min"
        titulo="Máximo de horas por dia"
        dica="Teto de trabalho de cada técnico"
        unidade="h"
        escrever={(minutos) => comVirgula(Math.round((minutos || 600) / 6) / 10)}
        ler={(texto) => Math.max(0, Math.round((numOuNull(texto) ?? 0) * 60))}
      />
      <Numero
        chave="duracao_padrao_min"
        titulo="Duração padrão da visita"
        dica="Quando você não informa o tempo"
        unidade="min"
        escrever={(minutos) => String(minutos || 60)}
        ler={(texto) => Number(soDigitos(texto))}
      />
      <Ajuste titulo='Hora do evento "dia inteiro"' dica="A partir de que hora ele ocupa a agenda">
        <Hora chave="hora_dia_inteiro" nome='Hora do evento "dia inteiro"' />
      </Ajuste>
    </Cartao>
  );
}

function FormaDeTrabalho({ ativos }: { ativos: number }) {
  const { valor, disabled, aoMudar } = useChave('modo_equipe');
  return (
    <Cartao titulo="Forma de trabalho da empresa" icone="account-group-outline">
      {disabled && (
        <Texto tipo="legenda" cor="aviso">
          Somente a gestão pode alterar a forma de trabalho.
        </Texto>
      )}
      <Texto tipo="legenda">
        Isto decide quantos atendimentos cabem no mesmo horário — e quando o dia fica cheio. Os técnicos continuam sendo
        cadastrados em Equipe.
      </Texto>
      {MODOS_OPERACAO.map(({ v, t, d }) => (
        <Marcacao
          key={v}
          unica
          titulo={t}
          dica={v === 'independente' ? `${d.slice(0, -1)} (${ativos} hoje).` : d}
          valor={v === valor}
          disabled={disabled}
          aoMudar={() => aoMudar(v)}
        />
      ))}
    </Cartao>
  );
}

const FeriadosDoAno = ({ ano }: { ano: number }) => (
  <>
    <Divisa />
    <Coluna gap={2}>
      <Texto tipo="rotulo">{`Feriados de ${ano}`}</Texto>
      {Object.entries(feriadosDoAno(ano)).map(([dia, nome]) => (
        <Texto key={dia} tipo="legenda">{`${dia.slice(8)}/${dia.slice(5, 7)} — ${nome}`}</Texto>
      ))}
    </Coluna>
  </>
);
