#pragma once

struct ssl_st;

namespace Hux {

// Makes TLS use a socket, which the caller still owns. Unlike SSL_set_fd, avoids SIGPIPE when the peer has closed the
// connection.
void SetTlsSocket(ssl_st& tls, int socket);

}  // namespace Hux
