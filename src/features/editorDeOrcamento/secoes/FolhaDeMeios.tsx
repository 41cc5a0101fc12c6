import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { LinhaDeInterruptor, Marcacao } from '@/ui/campos/Marcacao';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Nota } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { useValor } from '../estado/contexto';
import { MEIOS_DE_PAGAMENTO } from '../opcoes';
import { salvarMeiosPadrao } from '../padroes';
import { cancelar, FolhaDoEditor } from '../pecas/FolhaDoEditor';
import { buildPayText, parsePaySelected } from '../textos';

export function FolhaDeMeios({ aoFechar }: { aoFechar: () => void }) {
  const [meios, mudar] = useValor('meiosPagamento');
  const [escolhidos, setEscolhidos] = useState(() => parsePaySelected(meios));
  const [comoPadrao, setComoPadrao] = useState(false);
  const texto = buildPayText(escolhidos);
  const togglePay = (key: string) =>
    setEscolhidos(escolhidos.includes(key) ? escolhidos.filter((um) => um !== key) : [...escolhidos, key]);
  const savePayModal = () => {
    mudar(texto);
    if (comoPadrao)
      getDb()
        .then((bd) => salvarMeiosPadrao(bd, texto))
        .catch(() => undefined); // this quote has its text in any case
    aoFechar();
  };
  return (
    <FolhaDoEditor
      tipo="baixa"
      titulo="Meios de pagamento"
      subtitulo="Selecione os meios aceitos e gere o texto automaticamente."
      aoFechar={aoFechar}
      botoes={[cancelar(aoFechar), { title: 'Salvar', onPress: savePayModal }]}
    >
      <Coluna gap={0}>
        <Texto tipo="rotulo">Selecione os meios aceitos</Texto>
        {MEIOS_DE_PAGAMENTO.map(({ key, icone, label }) => (
          <Linha key={key}>
            <Coluna flex>
              <Marcacao titulo={label} valor={escolhidos.includes(key)} aoMudar={() => togglePay(key)} />
            </Coluna>
            <Ico name={icone} size={20} color="secundario" />
          </Linha>
        ))}
      </Coluna>
      {texto ? (
        <Nota>
          <Texto>{texto}</Texto>
        </Nota>
      ) : null}
      <LinhaDeInterruptor
        titulo="Salvar como padrão"
        dica="Usar estes meios em novos orçamentos"
        valor={comoPadrao}
        aoMudar={setComoPadrao}
      />
    </FolhaDoEditor>
  );
}
