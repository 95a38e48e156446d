#include "client/core/data/TlsSocket.h"

#include <openssl/ssl.h>
#include <sys/socket.h>

namespace Hux {
namespace {

int WriteWithoutSignal(BIO* bio, const char* data, int size) {
  BIO_clear_retry_flags(bio);
  const int socket = static_cast<int>(BIO_get_fd(bio, nullptr));
  const auto count = static_cast<int>(send(socket, data, static_cast<std::size_t>(size), MSG_NOSIGNAL));
  if (count <= 0 && BIO_sock_should_retry(count)) BIO_set_retry_write(bio);
  return count;
}

BIO_METHOD* CreateSocketMethod() {
  const BIO_METHOD* socket = BIO_s_socket();
  BIO_METHOD* method = BIO_meth_new(BIO_TYPE_SOCKET, "quiet socket");
  BIO_meth_set_write(method, WriteWithoutSignal);
  BIO_meth_set_read(method, BIO_meth_get_read(socket));
  BIO_meth_set_ctrl(method, BIO_meth_get_ctrl(socket));
  BIO_meth_set_create(method, BIO_meth_get_create(socket));
  BIO_meth_set_destroy(method, BIO_meth_get_destroy(socket));
  return method;
}

}  // namespace

void SetTlsSocket(ssl_st& tls, int socket) {
  static const BIO_METHOD* const method = CreateSocketMethod();
  BIO* bio = BIO_new(method);
  BIO_set_fd(bio, socket, BIO_NOCLOSE);
  SSL_set_bio(&tls, bio, bio);
}

}  // namespace Hux
