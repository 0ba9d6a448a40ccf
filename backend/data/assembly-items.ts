/** How far an assembly visit is: which of its pages comes next. */
export type AssemblyStage = 'empty' | 'begun' | 'complete' | 'signed' | 'billed';
