/** Uploads a file and reports the progress from 0 to 1. */
export const upload = (url: string, file: Blob, onProgress: (fraction: number) => void): Promise<void> =>
  new Promise((resolve, reject) => {
    // `fetch` can't report the progress of an upload.
    const request = new XMLHttpRequest();
    const fail = () => reject(new Error(`Upload failed with status ${request.status}`));
    request.upload.onprogress = ({ loaded, total }) => onProgress(Math.floor((loaded / total) * 100) / 100);
    request.onload = () => (request.status === 200 ? resolve() : fail());
    request.onerror = fail;
    request.open('PUT', url);
    request.setRequestHeader('Content-Type', file.type);
    request.send(file);
  });
