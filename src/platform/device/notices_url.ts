export const noticesUrl = "https://velmora.example/notices/app";
