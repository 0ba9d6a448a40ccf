import { AppModel } from '../../models/app';
import type { AppLinks } from './app-links';

/** Where the firm offers the application; nothing before the first login. */
export const appAddresses = (): AppLinks => ({
  AndroidLink: AppModel.featureText('AndroidLink'),
  AndroidLegacyLink: AppModel.featureText('AndroidLegacyLink'),
  IOSLink: AppModel.featureText('IOSLink'),
});
