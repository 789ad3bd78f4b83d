import type { EpochMs, Id } from './values';

export interface BulkTemplate {
  map: { url: string };
}

export interface FileUpload {
  /** Data URL. */
  b64Data: string;
  uploadFileName: string;
}

export interface UserFileUpload extends FileUpload {
  groupId: Id;
}

/** An uploaded file of devices. */
export interface DeviceUploadRecord {
  fileName: string;
  totalCount: number;
  successCount: number;
  failCount: number;
  errorFilePath: string;
  uploadDate: EpochMs;
}

/** An uploaded file of users. */
export interface UserUploadBatch {
  bulkId: number;
  fileName: string;
  totalRecords: number;
  totalSuccess: number;
  totalFailed: number;
  uploadStatus: string;
  processStatus: string;
  uploadDate: EpochMs;
}

/** One row of an uploaded file of users. */
export interface UserUploadRecord {
  userBean: {
    mobile?: string;
    userName?: string;
    email?: string;
    applicationData?: {
      studentName?: string;
      studentClass?: string;
      addmissionNumber?: string;
      studentRollNumber?: string;
      hidCardId?: string;
      schoolCode?: string;
    };
  };
  /** Why the row was refused. */
  comment?: string;
}
