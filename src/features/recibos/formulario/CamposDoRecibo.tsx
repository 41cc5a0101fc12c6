import { useState } from 'react';
import { ClientePicker } from '@/features/clientes/picker/ClientePicker';
import { textoDoPreco } from '@/negocio/orcamentos/precos';
import { Input } from '@/ui/campos/Input';
import { MiniCalendario } from '@/ui/campos/MiniCalendario';
import { CampoDeToque } from '@/ui/campos/Selecao';
import { EscolhaSheet } from '@/ui/folhas/EscolhaSheet';
import { useAbrir } from '@/ui/navegacao/abrir';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Link, Toque } from '@/ui/widgets/Toque';
import type { ItemContratado, OrcamentoEscolhido } from '../consultas';
import { SITUACOES, situacaoDe } from '../regras';
import { comCliente, type DadosDoRecibo } from './dados';
import { OrcamentoPicker } from './OrcamentoPicker';
import { Pagamentos } from './Pagamentos';

type Props = {
  dados: DadosDoRecibo;
  mudar: (mudancas: Partial<DadosDoRecibo> | ((antes: DadosDoRecibo) => Partial<DadosDoRecibo>)) => void;
  orcamento: 'obrigatório' | 'opcional';
  aoEscolherOrcamento: (orcamento: OrcamentoEscolhido | null) => void;
  itens?: readonly ItemContratado[];
};

const TEXTOS = [
  ['referencia', 'Referência'],
  ['descricao', 'Descrição dos serviços'],
  ['informacoes', 'Informações adicionais'],
  ['observacoes', 'Observações'],
] as const;

const PRIMEIRO_DIA = '2000-01-01';

/** The fields that a new receipt and an edited one share. */
export function CamposDoRecibo({ dados, mudar, orcamento: exigencia, aoEscolherOrcamento, itens = [] }: Props) {
  const abrir = useAbrir();
  const [situando, setSituando] = useState(false);
  const situacao = situacaoDe(dados.status);
  const { orcamento } = dados;
  const dia = (campo: 'emissao' | 'recebimento', label: string) => (
    <MiniCalendario
      value={dados[campo]}
      minDate={PRIMEIRO_DIA}
      onChange={(escolhido) => mudar({ [campo]: escolhido })}
      renderTrigger={(escolher) => (
        <CampoDeToque label={label} icone="calendar-outline" texto={fmt.date(dados[campo])} onPress={escolher} />
      )}
    />
  );
  return (
    <>
      <Cartao>
        <Toque rotulo={`Situação: ${situacao.label}`} onPress={() => setSituando(true)}>
          <Linha>
            <Texto cor="secundario" flex>
              Situação
            </Texto>
            <Ico name="circle" size={12} color={situacao.cor} />
            <Texto tipo="destaque" cor={situacao.cor}>
              {situacao.label}
            </Texto>
            <Ico name="chevron-right" size={22} color="secundario" />
          </Linha>
        </Toque>
        {dia('emissao', 'Data de emissão *')}
        {dia('recebimento', 'Data do recebimento')}
      </Cartao>

      <Cartao
        titulo="Orçamento / Pedido"
        icone="file-document-outline"
        direita={<Texto tipo="legenda">{exigencia}</Texto>}
      >
        <OrcamentoPicker value={orcamento} onChange={aoEscolherOrcamento} />
        {orcamento?.preco && itens.length > 0 && (
          <Coluna>
            {itens.map((item) => (
              <Linha key={item.id}>
                <Badge
                  size="sm"
                  tom={item.tipo === 'servico' ? 'marca' : 'aviso'}
                  label={item.tipo === 'servico' ? 'S' : 'P'}
                />
                <Texto flex linhas={1}>
                  {item.descricao || '—'}
                </Texto>
                <Texto peso="semibold">{fmt.brl(item.total)}</Texto>
              </Linha>
            ))}
            <Divisa />
            <Dado rotulo="Total do orçamento" valor={textoDoPreco(orcamento.preco)} />
          </Coluna>
        )}
        {orcamento?.preco && (
          <Link
            texto="Editar orçamento"
            icone="pencil-outline"
            onPress={() => abrir('OrcamentoEdit', { id: orcamento.id })}
          />
        )}
        <ClientePicker value={dados.cliente} onChange={(cliente) => mudar((antes) => comCliente(antes, cliente))} />
        {!dados.cliente && dados.nome ? <Texto tipo="legenda">Em nome de {dados.nome}</Texto> : null}
      </Cartao>

      <Pagamentos linhas={dados.linhas} aoMudar={(linhas) => mudar({ linhas })} />

      <Cartao>
        <Coluna gap={2}>
          <Texto tipo="rotulo">data do serviço / venda</Texto>
          <Texto tipo="legenda">(se diferente da emissão)</Texto>
        </Coluna>
        <MiniCalendario
          value={dados.servico}
          minDate={PRIMEIRO_DIA}
          label="Opcional — toque para selecionar"
          onChange={(servico) => mudar({ servico })}
          onClear={() => mudar({ servico: '' })}
        />
      </Cartao>

      <Cartao>
        {TEXTOS.map(([campo, label]) => (
          <Input
            key={campo}
            label={label}
            value={dados[campo]}
            onChangeText={(texto) => mudar({ [campo]: texto })}
            {...(campo !== 'referencia' && { multiline: true, numberOfLines: 2 })}
          />
        ))}
      </Cartao>

      <EscolhaSheet
        visible={situando}
        titulo="Situação do recibo"
        opcoes={SITUACOES.map((opcao) => ({ ...opcao, icone: 'circle' as const }))}
        selecionada={situacao.key}
        onClose={() => setSituando(false)}
        onSelect={(status) => {
          mudar({ status });
          setSituando(false);
        }}
      />
    </>
  );
}
