import { getDb } from '@/core/db/conexao';
import { useRascunho } from '@/negocio/ordens/rascunho';
import { MOTIVOS_DE_PENDENCIA, obrigatoriasAbertas } from '@/negocio/ordens/regras';
import { faltaVoltar } from '@/negocio/visitas/visita';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { Marcacao } from '@/ui/campos/Marcacao';
import { useFormulario } from '@/ui/campos/useFormulario';
import { Folha } from '@/ui/folhas/Folha';
import { useAcao } from '@/ui/tela/useAcao';
import { plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { CorpoDaFolha } from '../CorpoDaFolha';
import type { Ficha } from '../detalhe/ficha';
import type { FolhaDaOs } from '../detalhe/useExecucao';
import { soltandoRastreio } from '../rastreio';
import { falhaAoSalvar, usePapeis } from '../useOrdem';
import {
  ATE_O_RETORNO,
  abrirPagamento,
  type Fechamento,
  FORMAS_DE_PAGAMENTO,
  type NovaPendencia,
  RESULTADOS,
  registrarFechamento,
  registrarPagamento,
  registrarPendencia,
} from './fechamento';

function OQueFalta({ visitas, pendencias, fotos, tarefas, itens, equipamentos }: Ficha) {
  const abertas = tarefas.filter(({ concluido }) => !concluido).length;
  const porFazer = itens.filter(({ executado }) => !executado).length;
  const faltas = [
    faltaVoltar(visitas, pendencias) && 'O cliente espera outra visita',
    fotos.length === 0 && 'Nenhuma foto adicionada',
    abertas > 0 && `Checklist incompleto (${abertas} em aberto)`,
    porFazer > 0 && plural(porFazer, 'item não executado', 'itens não executados'),
    equipamentos.length === 0 && 'Nenhum equipamento registrado',
  ].filter((falta) => falta !== false);
  const obrigatorias = obrigatoriasAbertas(tarefas).map(({ item }) => item);
  return (
    <>
      <Coluna gap="xs">
        {faltas.length > 0 && <Texto peso="bold">Pendências deste atendimento</Texto>}
        {(faltas.length > 0 ? faltas : ['Tudo registrado neste atendimento']).map((texto) => (
          <Linha key={texto}>
            <Ico name="circle" size={10} color={faltas.length > 0 ? 'aviso' : 'sucesso'} />
            <Texto flex>{texto}</Texto>
          </Linha>
        ))}
      </Coluna>
      {obrigatorias.length > 0 && <Aviso tom="perigo" texto={`Obrigatório pendente: ${obrigatorias.join(', ')}`} />}
    </>
  );
}

function FolhaDePagamento({
  ficha: { os },
  aoFechar,
  aoSalvar,
}: {
  ficha: Ficha;
  aoFechar: () => void;
  aoSalvar: () => Promise<void>;
}) {
  const { dados, mudar, campo } = useFormulario(() => abrirPagamento(os));
  const salvar = useAcao(
    async () => {
      await registrarPagamento(await getDb(), os.id, dados);
      await aoSalvar();
    },
    { mensagem: falhaAoSalvar },
  );
  return (
    <Folha visible veuFecha={false} titulo="Registrar pagamento" onClose={aoFechar}>
      <CorpoDaFolha>
        <Input
          {...campo('valor', 'Valor recebido')}
          helper="O total desta OS, com o que já foi recebido antes."
          keyboardType="decimal-pad"
          selectTextOnFocus
        />
        <Opcoes
          rotulo="FORMA DE PAGAMENTO"
          opcoes={FORMAS_DE_PAGAMENTO}
          valor={dados.forma}
          aoMudar={(forma) => mudar({ forma })}
        />
      </CorpoDaFolha>
      <Linha>
        <Button title="Pular" variant="secondary" size="lg" onPress={aoFechar} style={{ flex: 1 }} />
        <Button title="Salvar" size="lg" loading={salvar.ocupada} onPress={salvar.executar} style={{ flex: 2 }} />
      </Linha>
    </Folha>
  );
}

const aFechar = (): Fechamento => ({ resultado: 'concluido', nota: '' });
const aPendenciar = (): NovaPendencia => ({ motivo: 'material', falta: '', retorno: true });

type Props = {
  ficha: Ficha;
  folha?: FolhaDaOs;
  mostrar: (folha?: FolhaDaOs) => void;
  recarregar: () => Promise<void>;
  aoConcluir: () => void;
  /** Opens the signature, which leads back to this sheet. */
  colherAssinatura: () => void;
};

/** How a visit ends: its result, then a pendency or the payment. What was typed and not recorded yet outlives the app. */
export function FolhasDeFechamento({ ficha, folha, mostrar, recarregar, aoConcluir, colherAssinatura }: Props) {
  const { os } = ficha;
  const { finaliza } = usePapeis();
  const fechamento = useRascunho<Fechamento>(ficha.fechamento, aFechar, ({ nota }) => nota !== '');
  const pendencia = useRascunho<NovaPendencia>(ficha.pendencia, aPendenciar, ({ falta }) => falta !== '');
  const fechar = () => mostrar(undefined);
  const fecharERecarregar = () => recarregar().then(fechar);

  const finalizar = useAcao(
    async () => {
      const bd = await getDb();
      const { resultado } = fechamento.valor;
      const faltam = await soltandoRastreio(bd, () => registrarFechamento(bd, os.id, fechamento.valor, finaliza));
      if (faltam > 0)
        return alertar('Falta item obrigatório', `Ainda há ${faltam} item(ns) obrigatório(s) no checklist.`);
      fechamento.mudar({ nota: '' });
      await fecharERecarregar();
      if (resultado === 'concluido' && finaliza && faltaVoltar(ficha.visitas, ficha.pendencias))
        return alertar('Atendimento finalizado', ATE_O_RETORNO, [{ texto: 'OK', aoPressionar: aoConcluir }]);
      if (resultado === 'concluido') return aoConcluir();
      if (resultado === 'cancelado_local') return;
      pendencia.mudar({
        retorno: resultado !== 'parcial',
        ...(resultado === 'cliente_ausente' && { motivo: 'cliente' }),
      });
      mostrar('pendencia');
    },
    { mensagem: falhaAoSalvar },
  );
  const pendenciar = useAcao(
    async () => {
      const bd = await getDb();
      await soltandoRastreio(bd, () => registrarPendencia(bd, os.id, pendencia.valor));
      await fecharERecarregar();
      pendencia.mudar({ falta: '' });
      alertar(
        'Pendência registrada',
        pendencia.valor.retorno ? 'A OS ficou pausada e marcada para retorno.' : 'A OS ficou pausada.',
      );
    },
    { mensagem: falhaAoSalvar },
  );

  if (folha === 'pagamento') return <FolhaDePagamento ficha={ficha} aoFechar={fechar} aoSalvar={fecharERecarregar} />;
  if (folha === 'pendencia')
    return (
      <Folha key={folha} visible titulo="Serviço não concluído" onClose={fechar}>
        <Texto cor="secundario">O gestor vê isto na lista e reagenda o retorno.</Texto>
        <CorpoDaFolha>
          <Opcoes
            rotulo="MOTIVO"
            opcoes={MOTIVOS_DE_PENDENCIA}
            valor={pendencia.valor.motivo}
            aoMudar={(motivo) => pendencia.mudar({ motivo })}
          />
          <Input
            label="O que falta"
            value={pendencia.valor.falta}
            onChangeText={(falta) => pendencia.mudar({ falta })}
            multiline
            numberOfLines={2}
          />
          <Marcacao
            titulo="Precisa de retorno"
            valor={pendencia.valor.retorno}
            aoMudar={(retorno) => pendencia.mudar({ retorno })}
          />
        </CorpoDaFolha>
        <Button title="REGISTRAR PENDÊNCIA" size="lg" loading={pendenciar.ocupada} onPress={pendenciar.executar} />
      </Folha>
    );
  if (folha !== 'fechamento') return null;
  return (
    <Folha key={folha} visible titulo="Finalizar atendimento" onClose={fechar}>
      <CorpoDaFolha>
        <OQueFalta {...ficha} />
        <Opcoes
          rotulo="RESULTADO"
          opcoes={RESULTADOS}
          valor={fechamento.valor.resultado}
          aoMudar={(resultado) => fechamento.mudar({ resultado })}
        />
        <Input
          label="Observação final"
          value={fechamento.valor.nota}
          onChangeText={(nota) => fechamento.mudar({ nota })}
          multiline
          numberOfLines={2}
        />
        <Link
          icone={os.assinado_em ? 'check-circle-outline' : 'draw'}
          texto={os.assinado_em ? 'Assinatura coletada' : 'Coletar assinatura do cliente'}
          onPress={colherAssinatura}
        />
      </CorpoDaFolha>
      <Button title="FINALIZAR ATENDIMENTO" size="lg" loading={finalizar.ocupada} onPress={finalizar.executar} />
    </Folha>
  );
}
