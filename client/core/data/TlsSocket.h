#pragma once

struct ssl_st;

namespace Hux {

// Has TLS speak over a socket, which stays the caller's. Unlike with the library's own call, writing to a peer that has
// gone raises no signal.
void SetTlsSocket(ssl_st& tls, int socket);

}  // namespace Hux
