/** A toast. The toast bus sets the severity. */
export interface NotificationDTO {
  summary?: string;
  detail?: string;
  severity?: 'success' | 'info' | 'warn' | 'error';
}
