import { Pipe, type PipeTransform } from '@angular/core';
import { formatDate } from '@app/domain/time/days';
import { unifyLineBreaks } from '@app/domain/text/line-breaks';
import { formatDecimal, formatMoney, readAmount } from '@app/domain/number/amounts';

/** `{{ row.create_time | dateFormat: 'YYYY-MM-DD' }}` */
@Pipe({ name: 'dateFormat' })
export class DateFormatPipe implements PipeTransform {
  readonly transform = formatDate;
}

/** `{{ row.left_real | amount }}`: 1,225,471.8 */
@Pipe({ name: 'amount' })
export class AmountPipe implements PipeTransform {
  readonly transform = readAmount;
}

/** `{{ contract.total | moneyUnit }}`: 12.35万 */
@Pipe({ name: 'moneyUnit' })
export class MoneyUnitPipe implements PipeTransform {
  readonly transform = formatMoney;
}

/** `<p class="lines">{{ remark | newlineToBr }}</p>`: the class makes the line breaks visible. No HTML is created. */
@Pipe({ name: 'newlineToBr' })
export class NewlineToBrPipe implements PipeTransform {
  readonly transform = unifyLineBreaks;
}

/** `{{ rate | fixedDecimal: 1 }}`: an empty text for 0. */
@Pipe({ name: 'fixedDecimal' })
export class FixedDecimalPipe implements PipeTransform {
  readonly transform = formatDecimal;
}
