import { callService } from './web-service';

async function ask(query: { JustificationType: string; IncludeInActiveReasons?: boolean }) {
  return ((await callService('GET', 'justificationreasons/', { query })) as { Collection: object[] }).Collection;
}

/** Why a serial number may be missing, or stand twice; for the latter also reasons that are out of use. */
export async function fetchAssemblyReasons() {
  return [
    ...(await ask({ JustificationType: 'Blank Assembly Serial Number' })),
    ...(await ask({ JustificationType: 'Duplicate Assembly Serial Number', IncludeInActiveReasons: true })),
  ];
}
