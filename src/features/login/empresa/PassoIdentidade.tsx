import { Input } from '@/ui/campos/Input';
import { Texto } from '@/ui/widgets/Texto';
import { noite } from '../moldura';
import { Dupla, type PropsDoPasso, Seguir, TituloDoPasso } from './pecas';

export function PassoIdentidade({ form, mudar, campo, goStep }: PropsDoPasso) {
  const pj = form.tipo_pessoa === 'pj';
  return (
    <>
      {pj ? (
        <>
          <TituloDoPasso titulo="Identidade da empresa" texto="Nome legal e responsável pela conta." />
          <Input
            label="Razão social"
            helper="Nome jurídico registrado na Receita Federal."
            {...campo('razao_social')}
            autoCapitalize="words"
          />
          <Input
            label="Nome fantasia (opcional)"
            helper="Como você aparece para os clientes."
            {...campo('nome_fantasia')}
            autoCapitalize="words"
          />
          <Texto tipo="rotulo" tamanho="sm" cor={noite.segundo} exata>
            ADMINISTRADOR DA CONTA
          </Texto>
          <Input label="Nome completo" {...campo('admin_nome')} autoCapitalize="words" autoComplete="name" />
        </>
      ) : (
        <>
          <TituloDoPasso titulo="Seus dados" texto="Como você aparece para seus clientes." />
          <Input
            escuro
            label="Nome completo"
            helper="Será usado no seu perfil e nos orçamentos."
            value={form.razao_social}
            onChangeText={(nome) => mudar({ razao_social: nome, admin_nome: nome })}
            autoCapitalize="words"
            autoComplete="name"
          />
        </>
      )}
      <Dupla minimo={162}>
        <Input label="Telefone (opcional)" {...campo('admin_telefone')} keyboardType="phone-pad" autoComplete="tel" />
        <Input label={pj ? 'Cargo (opcional)' : 'Profissão (opcional)'} {...campo('admin_cargo')} />
      </Dupla>
      <Seguir voltar={() => goStep(1)} seguir={() => goStep(3)} />
    </>
  );
}
