import '../styles/tokens.css';
import '../styles/base.css';
import '../styles/controls.css';
import '../styles/layout.css';
import '../styles/popups.css';
import { isApp } from '../device/platform';
import { dropStraySecondTaps } from '../lib/double-tap';
import { startInBrowser } from './browser';
import { startOnPhone } from './phone';

dropStraySecondTaps();
void (isApp() ? startOnPhone() : startInBrowser());
