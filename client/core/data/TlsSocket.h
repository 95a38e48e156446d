#pragma once

struct ssl_st;

namespace Hux {

// Makes TLS use a socket, which the caller still owns. Unlike the library's own function, this one avoids SIGPIPE when
// the peer has closed the connection.
void SetTlsSocket(ssl_st& tls, int socket);

}  // namespace Hux
