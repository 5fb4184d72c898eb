/** The version of this bundle; a phone app around it has its own. */
export { version } from '../../package.json';
