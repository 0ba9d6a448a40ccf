import type { TemplateEngine } from './template-engine';

/** What lower places need of higher ones, read at call time; start-up fills it. */
export interface Application {
  TemplateEngine: typeof TemplateEngine;
}

export const application = {} as Application;
