import { tomDe } from '@/ui/tema/cores';
import { fmt, plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao, Nota } from '@/ui/widgets/Cartao';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { CORES } from '../regras';
import { type AReceber, cobrar } from './aReceber';

const FAIXAS = [
  { key: 'recente', label: 'Até 30 dias', cor: CORES.entrada },
  { key: 'atencao', label: '31 a 60 dias', cor: CORES.espera },
  { key: 'atrasado', label: 'Mais de 60 dias', cor: CORES.saida },
];

export const Cobranca = ({ linhas, faixas }: AReceber) => (
  <Cartao titulo="Cobrança — a receber por idade">
    {FAIXAS.map(({ key, label, cor }) => {
      const total = fmt.brl(Number(faixas?.[key]?.total ?? 0));
      const qtd = faixas?.[key]?.qtd ?? 0;
      return (
        <Nota key={key} faixa={cor}>
          <Linha entre quebra accessible aria-label={`${label}: ${total}, ${qtd} orçamentos`}>
            <Texto peso="extrabold">{total}</Texto>
            <Texto tipo="legenda">{`${label} · ${qtd} orç.`}</Texto>
          </Linha>
        </Nota>
      );
    })}
    {linhas.slice(0, 5).map((linha) => (
      <Linha key={linha.id_orcamento}>
        <Coluna flex gap={2}>
          <Texto peso="semibold" linhas={1}>
            {linha.cliente_nome || 'Cliente'}
          </Texto>
          <Texto tipo="legenda">
            {`Orçamento ${linha.numero || `#${linha.id_orcamento}`} · ${fmt.brl(Number(linha.total))} · `}
            <Trecho peso="bold" cor={FAIXAS.find(({ key }) => key === linha.faixa)?.cor ?? CORES.saida}>
              {plural(linha.dias, 'dia')}
            </Trecho>
          </Texto>
        </Coluna>
        {linha.tel ? (
          <Button
            title="Cobrar"
            size="sm"
            rotulo={`Cobrar ${linha.cliente_nome || 'cliente'} pelo WhatsApp`}
            onPress={() => cobrar(linha)}
            style={{ backgroundColor: tomDe(CORES.entrada, false).cheio }}
          />
        ) : null}
      </Linha>
    ))}
  </Cartao>
);
