import { randomUUID } from 'node:crypto';
import type { ReceivedRequest } from './protocol';

const greatestSize = 1024 * 1024;
const tokenLife = 3600_000;

/** Stands in for the cloud storage of the users' pictures, which both companies share. */
export class AvatarStorage {
  private readonly tokens = new Map<string, number>();
  private readonly pictures = new Map<string, File>();

  /** Uploads go to a folder, pictures lie beside it. */
  static owns(path: string): boolean {
    return /^\/(avatar\/|[0-9a-f-]{36}(-avatar)?$)/.test(path);
  }

  /** Whether an address is that of a picture kept here, whatever host the phone knows this service by. */
  has(address: string): boolean {
    return !!this.get(address);
  }

  get(address: string): File | undefined {
    const [, key = ''] = /^https?:\/\/[^/?#]+\/([0-9a-f-]{36})(?:-avatar)?$/.exec(address) ?? [];
    return this.pictures.get(key);
  }

  newToken(userNo: string): string {
    const token = `${userNo}:${randomUUID()}`;
    this.tokens.set(token, Date.now() + tokenLife);
    return token;
  }

  /** Takes an upload, or gives a picture by its key, with or without the style "-avatar". */
  async answer({ method, path, params, file }: ReceivedRequest): Promise<Response> {
    if (method === 'POST') {
      if ((this.tokens.get(params.get('token') ?? '') ?? 0) < Date.now())
        return Response.json({ error: 'bad token' }, { status: 401 });
      if (!file || file.size > greatestSize)
        return Response.json({ error: 'file too large' }, { status: 413 });
      const key = randomUUID();
      this.pictures.set(key, file);
      return Response.json({ key });
    }
    const picture = this.pictures.get(path.replace(/^.*\//, '').replace(/-avatar$/, ''));
    if (!picture) return new Response(null, { status: 404 });
    // Whatever was uploaded, it is never shown as a page.
    const type = /^image\/(png|jpeg|gif|webp)$/.test(picture.type)
      ? picture.type
      : 'application/octet-stream';
    const headers = { 'Content-Type': type, 'X-Content-Type-Options': 'nosniff' };
    return new Response(await picture.arrayBuffer(), { headers });
  }
}
