export interface StoredCredentials {
  username: string;
  password: string;
}
