/** A toast. The toast bus sets the severity. */
export interface NotificationDTO {
  summary?: string;
  detail?: string;
  /** Another try, as a button. The toast then stays until it is closed. */
  retry?: () => void;
  severity?: 'success' | 'info' | 'warn' | 'error';
}
