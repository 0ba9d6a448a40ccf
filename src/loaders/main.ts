import '../styles/tokens.css';
import '../styles/shared.css';
