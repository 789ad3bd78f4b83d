/** One page of a list. Reads by GET send page, page size and search text only. */
export interface PaginationRequest<P extends object = object> {
  /** Counted from 0. */
  page: number;
  pageSize: number;
  searchText: string;
  sort: object;
  searchParameter: P;
}

export interface PaginationResponse<T> {
  /** Counted from 0. */
  page: number;
  records: T[];
  /** Rows over all pages. */
  totalRecords: number;
}

/** A page of the upload histories, which name their page differently. */
export interface UploadHistoryRequest {
  /** Counted from 0. */
  pageNumber: number;
  pageSize: number;
}
