#include "standins/backend/Peer.h"

#include <openssl/err.h>
#include <openssl/ssl.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>

#include "client/core/data/TlsSocket.h"

namespace standins {
namespace {

constexpr int kIdleTimeoutMS = 60'000;  // clients reuse idle connections for up to 55 seconds

}  // namespace

Peer::Peer(int socket, SSL_CTX* tls) : socket_(socket), tls_(nullptr, SSL_free) {
  if (!tls) return;
  tls_.reset(SSL_new(tls));
  Hux::SetTlsSocket(*tls_, socket_);
  SSL_set_mode(tls_.get(), SSL_MODE_ENABLE_PARTIAL_WRITE | SSL_MODE_ACCEPT_MOVING_WRITE_BUFFER);
  SSL_set_accept_state(tls_.get());
}

Peer::~Peer() { close(socket_); }

// Repeats `plain` or `overTls` until it transfers bytes, and returns how many; 0: the connection ended, or idled too
// long.
std::size_t Peer::Transfer(short event, auto plain, auto overTls) {
  while (true) {
    short neededEvent = 0;
    {
      const std::lock_guard lock(mutex_);
      if (tls_) {
        ERR_clear_error();
        std::size_t count = 0;
        const int result = overTls(count);
        if (result == 1) return count;
        const int error = SSL_get_error(tls_.get(), result);
        neededEvent = error == SSL_ERROR_WANT_READ ? POLLIN : error == SSL_ERROR_WANT_WRITE ? POLLOUT : 0;
      } else {
        const ssize_t count = plain();
        if (count > 0) return static_cast<std::size_t>(count);
        if (count < 0 && (errno == EAGAIN || errno == EINTR)) neededEvent = event;
      }
    }
    pollfd wait{.fd = socket_, .events = neededEvent, .revents = 0};
    if (neededEvent == 0 || poll(&wait, 1, kIdleTimeoutMS) <= 0) return 0;
  }
}

bool Peer::Receive() {
  char part[16384];
  const std::size_t count = Transfer(
      POLLIN, [&] { return recv(socket_, part, sizeof(part), MSG_DONTWAIT); },
      [&](std::size_t& read) { return SSL_read_ex(tls_.get(), part, sizeof(part), &read); });
  received.append(part, count);
  return count > 0;
}

void Peer::Write(engine::BytesView bytes) {
  while (!bytes.empty()) {
    const std::size_t count = Transfer(
        POLLOUT, [&] { return send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL | MSG_DONTWAIT); },
        [&](std::size_t& written) { return SSL_write_ex(tls_.get(), bytes.data(), bytes.size(), &written); });
    if (count == 0) throw Gone();
    bytes = bytes.subspan(count);
  }
}

bool Peer::WaitForEnd(int milliseconds) const {
  pollfd wait{.fd = socket_, .events = POLLRDHUP, .revents = 0};
  return poll(&wait, 1, milliseconds) != 0;
}

void Peer::Close() { shutdown(socket_, SHUT_RDWR); }

}  // namespace standins
