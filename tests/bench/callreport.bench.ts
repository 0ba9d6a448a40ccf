import { bench } from 'vitest';
import { connection } from '../../src/lib/connection';
import { CallReportModel } from '../../src/models/callreport';
import { loadLocalizedStrings } from '../../src/nls/localized-strings';
import { answer } from './large-report';

connection.isOnline = () => true;
await loadLocalizedStrings('en');
const report = new CallReportModel(JSON.parse(answer));
const survey = report.get('Survey');

bench(
  'a call report is built, copied and turned back',
  () => {
    JSON.stringify(new CallReportModel(JSON.parse(answer)).clone());
  },
  { iterations: 100, warmupIterations: 20 },
);
bench('an answer is followed by its branching', () => survey.get('QandA').refreshBranching());
bench('the survey is checked', () => {
  for (const entry of survey.get('QandA')) entry.get('Answer').beforeUpdate();
});
