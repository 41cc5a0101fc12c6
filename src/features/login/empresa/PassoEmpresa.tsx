import { View } from 'react-native';
import { Input } from '@/ui/campos/Input';
import { spacing } from '@/ui/tema/tema';
import { mascaraDocumento, maskCEP, type TipoPessoa } from '@/ui/textos/mascaras';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { noite } from '../moldura';
import type { useBuscaDeCep, useBuscaDeCnpj } from './consultas';
import { CartaoDeTipo, Dupla, type PropsDoPasso, TituloDoPasso } from './pecas';
import { DOCUMENTOS } from './regras';

type Props = PropsDoPasso & { cnpj: ReturnType<typeof useBuscaDeCnpj>; cep: ReturnType<typeof useBuscaDeCep> };

export function PassoEmpresa({ form, mudar, campo, goStep, irAoFim, cnpj, cep }: Props) {
  const { tipo_pessoa } = form;
  const escolher = (tipo: TipoPessoa) => () => {
    mudar({ tipo_pessoa: tipo, documento: '' });
    cnpj.limpar();
  };

  return (
    <>
      <TituloDoPasso titulo="Sobre a empresa" texto="Selecione o tipo e informe o documento para começar." />
      <View role="radiogroup" style={{ flexDirection: 'row', gap: spacing.sm }}>
        <CartaoDeTipo
          icone="domain"
          titulo="Pessoa Jurídica"
          texto="CNPJ — empresa registrada"
          escolhido={tipo_pessoa === 'pj'}
          onPress={escolher('pj')}
        />
        <CartaoDeTipo
          icone="account-outline"
          titulo="Pessoa Física"
          texto="CPF — profissional autônomo"
          escolhido={tipo_pessoa === 'pf'}
          onPress={escolher('pf')}
        />
      </View>
      <View style={{ gap: spacing.xs }}>
        <View style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.sm }}>
          <Input
            escuro
            label={DOCUMENTOS[tipo_pessoa].rotulo}
            value={form.documento}
            onChangeText={(texto) => mudar({ documento: mascaraDocumento(texto, tipo_pessoa) })}
            keyboardType="numeric"
            containerStyle={{ flex: 1 }}
          />
          {tipo_pessoa === 'pj' && (
            <Button
              title={cnpj.buscando ? '…' : 'Buscar'}
              variant="outline"
              onPress={cnpj.buscarCNPJ}
              disabled={cnpj.buscando}
              style={{ paddingHorizontal: spacing.md }}
            />
          )}
        </View>
        <Recado texto={cnpj.achado} cor={noite.bom} />
        <Recado texto={cnpj.erro} cor={noite.erro} />
      </View>
      <Dupla partes={3}>
        <Input label="Cidade" {...campo('cidade')} />
        <Input
          escuro
          label="UF"
          value={form.estado}
          onChangeText={(texto) => mudar({ estado: texto.toUpperCase().slice(0, 2) })}
          autoCapitalize="characters"
        />
      </Dupla>
      <View style={{ gap: spacing.xs }}>
        <Input
          escuro
          label="CEP"
          value={form.cep}
          onChangeText={(texto) => {
            cep.armar();
            mudar({ cep: maskCEP(texto) });
          }}
          keyboardType="numeric"
        />
        <Recado texto={cep.buscando ? 'Buscando endereço...' : ''} cor={noite.segundo} />
      </View>
      <Dupla partes={2}>
        <Input label="Rua / logradouro" {...campo('logradouro')} />
        <Input label="Número" {...campo('numero')} keyboardType="numeric" />
      </Dupla>
      <Input label="Bairro" {...campo('bairro')} onFocus={irAoFim} />
      <Button title="Continuar →" size="lg" fullWidth onPress={() => goStep(2)} />
    </>
  );
}

const Recado = ({ texto, cor }: { texto: string; cor: string }) =>
  texto ? (
    <Texto tipo="legenda" cor={cor} exata role="status" style={{ marginLeft: spacing.md }}>
      {texto}
    </Texto>
  ) : null;
