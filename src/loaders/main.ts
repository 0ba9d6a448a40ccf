import '../styles/tokens.css';
import '../styles/base.css';
import '../styles/controls.css';
import '../styles/layout.css';
import '../styles/popups.css';
import { isApp } from '../device/platform';
import { startInBrowser } from './browser';
import { startOnPhone } from './phone';

void (isApp() ? startOnPhone() : startInBrowser());
