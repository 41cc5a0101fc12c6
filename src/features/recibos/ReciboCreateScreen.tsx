import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { idNoServico } from '@/core/db/ids';
import { useAppStore } from '@/core/session/estado';
import { buscarOs } from '@/features/ordens/linhas';
import { numeroOS } from '@/registros/numeros';
import { useFormulario } from '@/ui/campos/useFormulario';
import { confirmar } from '@/ui/folhas/confirmar';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useBotaoVoltar } from '@/ui/tela/useBotaoVoltar';
import { useCarga } from '@/ui/tela/useCarga';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { type ItemContratado, lerOrigem } from './consultas';
import { CamposDoRecibo } from './formulario/CamposDoRecibo';
import { reciboEmBranco } from './formulario/dados';
import { type NovoRecibo, preencherNovo } from './formulario/preenchimento';
import { useSalvar } from './formulario/useSalvar';
import { emitirRecibo } from './recibos';

/** Opened again for another quote or order, the form starts anew. */
export function ReciboCreateScreen(props: PropsTela<'ReciboCreate'>) {
  const { id_orcamento, id_os } = props.route.params ?? {};
  return <Emissao key={`${id_orcamento}:${id_os}`} {...props} />;
}

function Emissao({ navigation, route }: PropsTela<'ReciboCreate'>) {
  const { id_orcamento, orc_numero = '', id_os, cliente_nome = '' } = route.params ?? {};
  const empresa_id = useAppStore(({ user }) => user?.empresa_id) ?? 0;
  const { dados, mudar } = useFormulario<NovoRecibo>(() => ({
    ...reciboEmBranco(),
    nome: cliente_nome,
    orcamento: id_orcamento ? { id: id_orcamento, numero: orc_numero, cliente_nome } : null,
    memoria: {},
  }));
  const [itens, setItens] = useState<readonly ItemContratado[]>();
  const os = useCarga(async (bd) => (id_os ? buscarOs(bd, id_os) : null), { assunto: [id_os] }).dados;

  const escolhido = dados.orcamento?.id;
  useFocusEffect(
    useCallback(() => {
      let vale = true;
      const preencher = async (id: number) => {
        const origem = await lerOrigem(await getDb(), id);
        if (!vale || !origem) return;
        setItens(origem.itens);
        mudar((antes) => preencherNovo(antes, origem));
      };
      // Only a help: whatever it could not read can be typed.
      if (escolhido) preencher(escolhido).catch(() => undefined);
      return () => {
        vale = false;
      };
    }, [escolhido, mudar]),
  );

  const emitir = useSalvar(
    dados,
    async (bd) => navigation.replace('ReciboDetail', { id: await emitirRecibo(bd, dados, { id_os, empresa_id }) }),
    { exigeOrcamento: true },
  );
  const descartar = useAcao(async () => {
    const respostas = { sim: 'Descartar', nao: 'Continuar editando', destrutivo: true };
    if (await confirmar('Descartar recibo?', 'Os dados preenchidos serão perdidos.', respostas))
      navigation.reset({ index: 0, routes: [{ name: 'RecibosList' }] });
  });
  useBotaoVoltar(descartar.executar);

  return (
    <Tela
      titulo="Novo Recibo"
      voltar={descartar.executar}
      rodape={<Button title="Emitir Recibo" size="lg" fullWidth loading={emitir.ocupada} onPress={emitir.executar} />}
    >
      <Pagina>
        <CamposDoRecibo
          dados={dados}
          mudar={mudar}
          itens={itens}
          orcamento="obrigatório"
          aoEscolherOrcamento={(orcamento) => {
            setItens(undefined);
            mudar({ orcamento });
          }}
        />
        {os && <Aviso icone="link-variant" texto={`Vinculado a: ${numeroOS(idNoServico(os) ?? os.numero)}`} />}
      </Pagina>
    </Tela>
  );
}
