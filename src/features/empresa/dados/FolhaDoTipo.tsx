import { useState } from 'react';
import { lerRecusa } from '@/core/session/recusa';
import { alertar } from '@/platform/alertas';
import { Formulario } from '@/ui/campos/Formulario';
import { Input } from '@/ui/campos/Input';
import { useFormulario } from '@/ui/campos/useFormulario';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Folha } from '@/ui/folhas/Folha';
import { useAcao } from '@/ui/tela/useAcao';
import { maskCNPJ, maskCPF, soDigitos } from '@/ui/textos/mascaras';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { alterarTipo } from './empresa';
import type { AchadoDoCnpj, Edicoes, Empresa } from './registro';
import { useBuscaDigitada } from './useBuscaDigitada';

export const TIPOS = {
  pj: {
    pessoa: 'Pessoa Jurídica',
    documento: 'CNPJ',
    digitos: 14,
    mascara: maskCNPJ,
    nome: 'Razão social',
    semNome: 'Informe a razão social.',
  },
  pf: {
    pessoa: 'Pessoa Física',
    documento: 'CPF',
    digitos: 11,
    mascara: maskCPF,
    nome: 'Nome que aparece nos PDFs e orçamentos',
    semNome: 'Informe o nome completo.',
  },
};

type Props = { empresa: Empresa; aoAlterar: (campos: Edicoes) => Promise<void>; aoFechar: () => void };

/** From a person to a company, or back. */
export function FolhaDoTipo({ empresa, aoAlterar, aoFechar }: Props) {
  const [tipo] = useState<keyof typeof TIPOS>(empresa.tipo_pessoa === 'pf' ? 'pj' : 'pf');
  const novo = TIPOS[tipo];
  const { dados, campo, mudar } = useFormulario({ documento: '', nome: empresa.razao_social, fantasia: '' });
  const [erro, setErro] = useState('');
  const cnpj = useBuscaDigitada<AchadoDoCnpj>('cnpj', (achado) =>
    mudar((antes) => ({ nome: achado.razao_social || antes.nome, fantasia: achado.nome_fantasia || antes.fantasia })),
  );

  const handleAlterarTipo = useAcao(
    async () => {
      setErro('');
      const documento = soDigitos(dados.documento);
      if (documento.length !== novo.digitos) return setErro(`${novo.documento} incompleto.`);
      if (!dados.nome.trim()) return setErro(novo.semNome);
      await aoAlterar(await alterarTipo({ ...dados, tipo, documento }));
      aoFechar();
      alertar('Tipo de conta alterado!', 'Os novos dados serão usados nos próximos orçamentos.');
    },
    {
      aoFalhar: (falha) =>
        setErro(lerRecusa(falha).corpo?.message || 'Não foi possível alterar. Verifique sua conexão.'),
    },
  );

  return (
    <Folha visible onClose={aoFechar} veuFecha={false}>
      <CabecalhoDaFolha titulo="Alterar tipo de conta" aoFechar={aoFechar} />
      <Formulario>
        <Coluna gap="md">
          <Aviso
            tom="aviso"
            texto="Orçamentos já emitidos não serão alterados. Apenas orçamentos futuros usarão os novos dados."
          />
          <Linha>
            <Badge label={TIPOS[tipo === 'pf' ? 'pj' : 'pf'].pessoa} tom="neutro" />
            <Ico name="arrow-right" color="secundario" />
            <Badge label={novo.pessoa} tom="marca" />
          </Linha>
          <Input
            label={novo.documento}
            value={dados.documento}
            onChangeText={(texto) => {
              mudar({ documento: novo.mascara(texto) });
              if (tipo === 'pj') cnpj.digitou(novo.mascara(texto));
            }}
            keyboardType="numeric"
          />
          {cnpj.buscando && <Texto tipo="legenda">Buscando dados do CNPJ...</Texto>}
          <Input {...campo('nome', novo.nome)} />
          {tipo === 'pj' && <Input {...campo('fantasia', 'Nome fantasia (opcional)')} />}
          {erro ? <Aviso tom="perigo" texto={erro} /> : null}
          <Button
            title="Confirmar alteração"
            loading={handleAlterarTipo.ocupada}
            onPress={handleAlterarTipo.executar}
          />
          <Button title="Cancelar" variant="secondary" onPress={aoFechar} />
        </Coluna>
      </Formulario>
    </Folha>
  );
}
