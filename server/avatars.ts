import { randomUUID } from 'node:crypto';
import type { ReceivedRequest } from './protocol';

const greatestSize = 1024 * 1024;
const tokenLife = 3600_000;

/** Stands in for the cloud storage of the users' pictures, which both companies share. */
export class AvatarStorage {
  private readonly tokens = new Map<string, number>();
  private readonly pictures = new Map<string, File>();

  /** Uploads go to `/avatar/`; pictures are read from the root. */
  static owns(path: string): boolean {
    return /^\/(avatar\/|[0-9a-f-]{36}(-avatar)?$)/.test(path);
  }

  /**
   * Whether the address of a picture belongs to this storage. The host is ignored: phones may know this service by
   * another one.
   */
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

  /**
   * Stores an uploaded picture, or returns one by its key. The suffix "-avatar" asks for a thumbnail, which is the same
   * picture here.
   */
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
    // Anything that isn't a picture is sent as plain data, so that a browser never runs it as a page.
    const type = /^image\/(png|jpeg|gif|webp)$/.test(picture.type)
      ? picture.type
      : 'application/octet-stream';
    const headers = { 'Content-Type': type, 'X-Content-Type-Options': 'nosniff' };
    return new Response(await picture.arrayBuffer(), { headers });
  }
}
