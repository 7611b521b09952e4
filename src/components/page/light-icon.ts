import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

/**
 * An icon of `ionicons/icons` in the colour and size of the text around it. For long lists, where `ion-icon` is slow.
 */
@Component({
  selector: 'light-icon',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '',
  styles: `
    :host {
      display: inline-block;
      width: 1em;
      height: 1em;
      background: currentcolor;
      vertical-align: -0.125em;
      mask: var(--picture) center / contain no-repeat;
    }
  `,
  host: { '[style.--picture]': 'picture()', 'aria-hidden': 'true' },
})
export class LightIcon {
  readonly icon = input.required<string>();
  protected readonly picture = computed(() => `url("${withLines(this.icon())}")`);
}

/** The icons contain classes that `ion-icon` styles. Here, attributes replace these styles. */
function withLines(icon: string): string {
  return icon.replace(/class='([^']*ionicon-[^']*)'/g, (_, names: string) => {
    const width = names.includes('ionicon-stroke-width') ? " stroke-width='32'" : '';
    return `stroke='black'${names.includes('ionicon-fill-none') ? " fill='none'" : ''}${width}`;
  });
}
