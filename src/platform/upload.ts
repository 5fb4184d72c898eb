/** Puts a file at an address, and tells meanwhile which part of it has arrived, from 0 to 1. */
export const upload = (address: string, file: Blob, progress: (part: number) => void): Promise<void> =>
  new Promise((done, fail) => {
    // Nothing else in a browser tells how far an upload has come.
    const request = new XMLHttpRequest();
    const failed = () => fail(new Error(`Upload failed with status ${request.status}`));
    request.upload.onprogress = ({ loaded, total }) => progress(Math.floor((loaded / total) * 100) / 100);
    request.onload = () => (request.status === 200 ? done() : failed());
    request.onerror = failed;
    request.open('PUT', address);
    request.setRequestHeader('Content-Type', file.type);
    request.send(file);
  });
