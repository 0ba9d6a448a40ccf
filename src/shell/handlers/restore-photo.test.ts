import { beforeEach, expect, test, vi } from 'vitest';
import { openRecordStore } from '../../lib/record-store';
import { AppStateModel } from '../../models/appstate';
import { application } from '../../services/application';
import { validateFileType } from '../../services/photos';
import { pages } from '../../services/screen';
import { PageView } from '../../views/common/page';
import type { RouteRun } from '../route-run';
import { restorePhotoHandlers } from './restore-photo';

vi.mock('../../services/photos', () => ({ validateFileType: vi.fn() }));

class TestPage extends PageView {
  constructor(readonly isLogin = false) {
    super();
  }
  render() {}
}

const SURVEY = '#callreport/12/34/survey';
const goHome = vi.fn();

function restore() {
  const shell = {
    navigate: () => undefined,
    goHome,
    get currentPageView() {
      return pages.currentPageView;
    },
    pendingPhotoCapture: { btnid: 'photo', options: { targetType: 'PictureAnswer', path: 'QandAPhoto' } },
    pendingPluginResult: { pluginStatus: 'OK', result: 'file:///photo.jpg' },
  };
  Object.assign(application, { VUVeruda: shell });
  restorePhotoHandlers.restorephoto({ shell } as unknown as RouteRun);
}

beforeEach(() => {
  vi.clearAllMocks();
  openRecordStore({ version: 1, stores: ['AppState'], secrets: [] });
  location.hash = '#home';
});

test('a photo waits through a login for the page that had asked for it', () => {
  AppStateModel.set('CurrentView', SURVEY);
  restore();
  expect(location.hash).toBe(SURVEY);
  pages.changePage(new TestPage(true));
  expect(validateFileType).not.toHaveBeenCalled();
  pages.changePage(new TestPage());
  pages.changePage(new TestPage());
  expect(vi.mocked(validateFileType).mock.calls).toEqual([
    ['file:///photo.jpg', 'photo', expect.objectContaining({ fromRestore: true })],
  ]);
});

test('where no page was kept that could take the photo, the first page opens', () => {
  AppStateModel.unset('CurrentView');
  restore();
  expect([location.hash, goHome.mock.calls.length]).toEqual(['#home', 1]);
});
