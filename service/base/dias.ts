const DIA_MS = 86_400_000;
const EM_SAO_PAULO = new Intl.DateTimeFormat('en-CA', { timeZone: 'America/Sao_Paulo' });

/** A civil day, so many days from today in São Paulo. */
export const dia = (deslocamento: number) => EM_SAO_PAULO.format(Date.now() + deslocamento * DIA_MS);

/** A moment of that day. */
export const momento = (deslocamento: number, hora: string) => `${dia(deslocamento)}T${hora}:00.000Z`;
