const SEM_TIPO = 'Equipamento';
const TIPOS = new Map([
  ['camera', 'Câmera'],
  ['nvr', 'NVR/DVR'],
  ['nobreak', 'Nobreak'],
  ['sensor', 'Sensor'],
  ['central_alarme', 'Central de alarme'],
  ['outro', 'Outro'],
]);

export function rotuloTipoEquipamento(tipo: string | null | undefined): string {
  const texto = tipo?.trim() ?? '';
  return TIPOS.get(texto) ?? (texto || SEM_TIPO);
}

/** The first labels of these rows, each once whatever its case. */
export function sugestoesDeTipo(linhas: readonly { tipo: string | null }[], limite = 8): string[] {
  const rotulos = linhas.map(({ tipo }) => rotuloTipoEquipamento(tipo));
  const minusculos = rotulos.map((rotulo) => rotulo.toLowerCase());
  return rotulos
    .filter((rotulo, i) => minusculos.indexOf(rotulo.toLowerCase()) === i && minusculos[i] !== SEM_TIPO.toLowerCase())
    .slice(0, limite);
}
