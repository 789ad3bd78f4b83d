// Which requests go to the local fleet service. `npm start` says where it listens.
const service = `127.0.0.1:${process.env.SERVICE_PORT ?? 4300}`;

export default {
  '/iam': { target: `http://${service}` },
  '/api': { target: `http://${service}` },
  '/maps': { target: `http://${service}` },
  '/control': { target: `http://${service}` },
  '/mqtt': { target: `ws://${service}`, ws: true },
};
