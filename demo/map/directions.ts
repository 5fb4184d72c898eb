/** Stands in for the outside page that shows the way between two places, whose positions end its address. */
export const directions = `<!doctype html>
<html lang="en">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width" />
    <title>Directions</title>
    <style>
      html, body { height: 100%; margin: 0; }
    </style>
  </head>
  <body>
    <script src="/map/library.js?language=en"></script>
    <script>
      const places = location.pathname.split('/').slice(-2).map(place => {
        const [lat, lng] = place.split(',').map(Number);
        return { lat, lng };
      });
      google.maps.importLibrary('maps').then(({ Map, Marker, Polygon, LatLngBounds }) => {
        const map = new Map(document.body, { center: places[0], zoom: 14 });
        const bounds = new LatLngBounds();
        for (const position of places) {
          new Marker({ map, position });
          bounds.extend(position);
        }
        new Polygon({ map, paths: places, strokeColor: '#1a73e8', strokeWeight: 5 });
        map.fitBounds(bounds);
      });
    </script>
  </body>
</html>
`;
