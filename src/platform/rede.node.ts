export const semRede = async () => false;
export const semInternet = async () => false;
