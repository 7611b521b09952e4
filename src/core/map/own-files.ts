import { Injectable } from '@angular/core';

/** Reads the tables and outlines that are part of the application. Each is fetched when it is first needed. */
@Injectable({ providedIn: 'root' })
export class OwnFiles {
  private readonly contents = new Map<string, Promise<unknown>>();

  read<Content>(file: string): Promise<Content> {
    let content = this.contents.get(file);
    if (!content) {
      content = fetch(`assets/${file}`).then((response) => response.json());
      this.contents.set(file, content);
      content.catch(() => this.contents.delete(file));
    }
    return content as Promise<Content>;
  }
}
