import { useState } from 'react';
import { ClientePicker } from '@/features/clientes/picker/ClientePicker';
import type { ClienteEscolhido } from '@/features/clientes/picker/escolhido';
import { Galeria } from '@/ui/galeria/Galeria';

function EscolhaDeCliente() {
  const [cliente, setCliente] = useState<ClienteEscolhido | null>(null);
  return <ClientePicker value={cliente} onChange={setCliente} />;
}

/** The gallery with the fields that features lend to each other. */
export const GaleriaDoApp = () => <Galeria outras={{ 'Escolha de cliente': EscolhaDeCliente }} />;
