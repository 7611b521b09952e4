import { Component } from '@angular/core';
import { partReports } from '@app/domain/report/part-reports';
import { PartReportView } from './part-report';

/** What the workshop earned, by days or months. */
@Component({
  selector: 'page-report-part-trend',
  imports: [PartReportView],
  template: '<part-report [report]="report" />',
})
export class ReportPartTrendPage {
  protected readonly report = partReports.trend;
}

/** What went out of the parts store. */
@Component({
  selector: 'page-report-part-out',
  imports: [PartReportView],
  template: '<part-report [report]="report" />',
})
export class ReportPartOutPage {
  protected readonly report = partReports.out;
}

/** What came into the parts store. */
@Component({
  selector: 'page-report-part-in',
  imports: [PartReportView],
  template: '<part-report [report]="report" />',
})
export class ReportPartInPage {
  protected readonly report = partReports.in;
}

/** Who received which vehicles for the workshop. */
@Component({
  selector: 'page-report-part-fix',
  imports: [PartReportView],
  template: '<part-report [report]="report" />',
})
export class ReportPartFixPage {
  protected readonly report = partReports.fix;
}
