/** Puts a file at an address, and tells meanwhile which part of it has arrived, from 0 to 1. */
export const upload = (url: string, file: Blob, onProgress: (fraction: number) => void): Promise<void> =>
  new Promise((resolve, reject) => {
    // Nothing else in a browser tells how far an upload has come.
    const request = new XMLHttpRequest();
    const failed = () => reject(new Error(`Upload failed with status ${request.status}`));
    request.upload.onprogress = ({ loaded, total }) => onProgress(Math.floor((loaded / total) * 100) / 100);
    request.onload = () => (request.status === 200 ? resolve() : failed());
    request.onerror = failed;
    request.open('PUT', url);
    request.setRequestHeader('Content-Type', file.type);
    request.send(file);
  });
