import { TransportFailure } from '../server/transport';

/**
 * Saves a document that may be saved again. After a save without an answer nobody knows whether the server has it, and a
 * record that was new and is gone since would stay there: the same document once more settles that.
 */
export class LastSave<Document, Reply> {
  private unanswered?: Document;

  constructor(private readonly send: (document: Document) => Promise<Reply>) {}

  /** One that is new takes the place of the first one by itself. */
  async save(document: Document, isNew: boolean): Promise<Reply> {
    try {
      return await this.send(document);
    } catch (failure) {
      if (failure instanceof TransportFailure && !isNew) this.unanswered = document;
      throw failure;
    }
  }

  /** The document that got no answer, if the server has it by now, and what it says to it. */
  async settle(): Promise<{ document: Document; reply: Reply } | undefined> {
    const document = this.unanswered;
    if (document === undefined) return undefined;
    try {
      const reply = await this.send(document);
      this.unanswered = undefined;
      return { document, reply };
    } catch (failure) {
      if (failure instanceof TransportFailure) throw failure;
      // Refused: it never got there, or the next save hears why.
      this.unanswered = undefined;
      return undefined;
    }
  }
}
