#include "client/sdk/hub/net/TcpClientTls.h"

#include <fmt/format.h>
#include <netdb.h>
#include <netinet/tcp.h>
#include <openssl/err.h>
#include <openssl/ssl.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>

#include "client/sdk/hub/net/NetLog.h"

namespace Hux::Net {
namespace {

using namespace std::chrono_literals;

// The library's own socket, but writing to a server that has gone raises no signal.
BIO_METHOD* QuietSocket() {
  static BIO_METHOD* method = [] {
    const BIO_METHOD* socket = BIO_s_socket();
    BIO_METHOD* quiet = BIO_meth_new(BIO_TYPE_SOCKET, "quiet socket");
    BIO_meth_set_write(quiet, [](BIO* bio, const char* data, int size) {
      BIO_clear_retry_flags(bio);
      const auto count = static_cast<int>(
          send(static_cast<int>(BIO_get_fd(bio, nullptr)), data, static_cast<std::size_t>(size), MSG_NOSIGNAL));
      if (count <= 0 && BIO_sock_should_retry(count)) BIO_set_retry_write(bio);
      return count;
    });
    BIO_meth_set_read(quiet, BIO_meth_get_read(socket));
    BIO_meth_set_ctrl(quiet, BIO_meth_get_ctrl(socket));
    BIO_meth_set_create(quiet, BIO_meth_get_create(socket));
    BIO_meth_set_destroy(quiet, BIO_meth_get_destroy(socket));
    return quiet;
  }();
  return method;
}

std::string TlsFault(const ssl_st* tls) {
  if (const long verdict = SSL_get_verify_result(tls); verdict != X509_V_OK)
    return X509_verify_cert_error_string(verdict);
  char text[256];
  const unsigned long fault = ERR_get_error();
  ERR_error_string_n(fault, text, sizeof(text));
  return fault == 0 ? "the server ended the connection, or said nothing" : text;
}

}  // namespace

bool TcpClientTls::Connect(const std::string& host, int port, int timeoutMs) {
  addrinfo wish{};
  wish.ai_socktype = SOCK_STREAM;
  addrinfo* found = nullptr;
  if (const int fault = getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wish, &found)) {
    throw std::runtime_error(fmt::format("{}: {}", host, gai_strerror(fault)));
  }
  const std::unique_ptr<addrinfo, void (*)(addrinfo*)> addresses(found, freeaddrinfo);
  const auto timeout = std::chrono::milliseconds(timeoutMs);
  const addrinfo* address = found;
  while (address && !Open(*address, Clock::now() + timeout)) address = address->ai_next;
  if (!address) {
    NetLog::LogError("Failed to connect to " + host);
    _error = NetworkFailure::CannotConnectToHost;
    return false;
  }
  if (trust_ && !Handshake(host, Clock::now() + timeout)) {
    NetLog::LogError("ssl connect failed " + TlsFault(tls_.get()));
    Close();
    _error = NetworkFailure::SecureConnectionFailed;
    return false;
  }
  _lastTime = Clock::now();
  return true;
}

bool TcpClientTls::Open(const addrinfo& address, Clock::time_point deadline) {
  Close();
  socket_ = socket(address.ai_family, address.ai_socktype | SOCK_NONBLOCK | SOCK_CLOEXEC, address.ai_protocol);
  const int yes = 1;
  setsockopt(socket_, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof(yes));
  int fault = connect(socket_, address.ai_addr, address.ai_addrlen) == 0 ? 0 : errno;
  if (fault == EINPROGRESS && Await(POLLOUT, deadline)) {
    socklen_t size = sizeof(fault);
    getsockopt(socket_, SOL_SOCKET, SO_ERROR, &fault, &size);
  }
  if (fault != 0) Close();
  return fault == 0;
}

bool TcpClientTls::Handshake(const std::string& host, Clock::time_point deadline) {
  ERR_clear_error();
  tls_ = {SSL_new(trust_), SSL_free};
  BIO* bio = BIO_new(QuietSocket());
  BIO_set_fd(bio, socket_, BIO_NOCLOSE);
  SSL_set_bio(tls_.get(), bio, bio);
  SSL_set_tlsext_host_name(tls_.get(), host.c_str());
  SSL_set1_host(tls_.get(), host.c_str());
  int result = 0;
  while ((result = SSL_connect(tls_.get())) != 1) {
    const short wanted = WantedByTls(result);
    if (wanted == 0 || !Await(wanted, deadline)) return false;
  }
  return true;
}

void TcpClientTls::Close() {
  tls_.reset();
  if (socket_ >= 0) close(socket_);
  socket_ = -1;
  _readCount = _readOffset = 0;
}

bool TcpClientTls::Connected() const {
  if (socket_ < 0) return false;
  char next;
  const ssize_t count = recv(socket_, &next, 1, MSG_PEEK | MSG_DONTWAIT);
  return count > 0 || (count < 0 && (errno == EAGAIN || errno == EINTR));
}

std::size_t TcpClientTls::Read(std::span<std::uint8_t> into) {
  if (_readOffset == _readCount) {
    if (into.size() >= buffer_.size()) return Receive(into);
    _readOffset = 0;
    _readCount = 0;
    _readCount = Receive(buffer_);
  }
  const std::size_t count = std::min(into.size(), _readCount - _readOffset);
  std::copy_n(buffer_.begin() + static_cast<std::ptrdiff_t>(_readOffset), count, into.begin());
  _readOffset += count;
  return count;
}

std::size_t TcpClientTls::Receive(std::span<std::uint8_t> into) {
  std::size_t count = 0;
  if (tls_) {
    ERR_clear_error();
    const int result = SSL_read_ex(tls_.get(), into.data(), into.size(), &count);
    if (result != 1 && WantedByTls(result) == 0) throw IOError("Read Failed");
  } else {
    const ssize_t result = recv(socket_, into.data(), into.size(), 0);
    if (result == 0 || (result < 0 && errno != EAGAIN && errno != EINTR)) throw IOError("Read Failed");
    if (result > 0) count = static_cast<std::size_t>(result);
  }
  if (count > 0) _lastTime = Clock::now();
  return count;
}

bool TcpClientTls::DataAvailable() {
  return _readOffset < _readCount || (tls_ && SSL_pending(tls_.get()) > 0) ||
         (Await(POLLIN, Clock::time_point()) && Connected());
}

void TcpClientTls::WaitForData(std::chrono::milliseconds atMost) {
  if (!DataAvailable()) Await(POLLIN, Clock::now() + atMost);
}

void TcpClientTls::Write(engine::BytesView bytes) {
  while (!bytes.empty()) {
    const std::size_t count = Send(bytes);
    bytes = bytes.subspan(count);
    if (count == 0 && !Await(wanted_, Clock::now() + writeTimeout_)) throw IOError("Write Timed out");
  }
}

std::size_t TcpClientTls::Send(engine::BytesView bytes) {
  if (tls_) {
    ERR_clear_error();
    std::size_t count = 0;
    const int result = SSL_write_ex(tls_.get(), bytes.data(), bytes.size(), &count);
    if (result == 1) return count;
    wanted_ = WantedByTls(result);
  } else {
    const ssize_t count = send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    if (count > 0) return static_cast<std::size_t>(count);
    wanted_ = errno == EAGAIN || errno == EINTR ? POLLOUT : 0;
  }
  if (wanted_ == 0) throw IOError("Write Failed");
  return 0;
}

bool TcpClientTls::Await(short events, Clock::time_point deadline) const {
  constexpr std::chrono::milliseconds kSlice = 50ms;  // after which a stop is noticed
  while (!stop_.stop_requested()) {
    const auto left = std::chrono::ceil<std::chrono::milliseconds>(deadline - Clock::now());
    pollfd wait{.fd = socket_, .events = events, .revents = 0};
    if (poll(&wait, 1, static_cast<int>(std::clamp(left, 0ms, kSlice).count())) > 0) return true;
    if (left <= 0ms) return false;
  }
  throw IOError("Stopped");
}

short TcpClientTls::WantedByTls(int result) const {
  switch (SSL_get_error(tls_.get(), result)) {
    case SSL_ERROR_WANT_READ: return POLLIN;
    case SSL_ERROR_WANT_WRITE: return POLLOUT;
    default: return 0;
  }
}

}  // namespace Hux::Net
