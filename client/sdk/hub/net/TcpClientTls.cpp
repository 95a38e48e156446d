/*
 * A TCP client, with TLS if it has a context, on a socket that never blocks. Connect looks up the
 * host, tries its addresses through Open, then does the handshake. Each operation is tried first;
 * if it must wait, Await polls the socket in short steps, so that a stop request soon ends it with
 * an IOError. Reads don't wait at all but return 0 if nothing has arrived, so callers use
 * WaitForData between them.
 */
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
#include <future>
#include <thread>

#include "client/core/data/TlsSocket.h"
#include "client/sdk/hub/net/NetLog.h"

namespace Hux::Net {
namespace {

using namespace std::chrono_literals;

// Limits each wait without progress, not a whole write, which may take longer as long as parts get
// through.
constexpr auto kWriteTimeout = 10s;
constexpr auto kStopCheckInterval = 50ms;  // maximum delay until a wait notices a stop

using Addresses = std::unique_ptr<addrinfo, void (*)(addrinfo*)>;

struct LookupResult {
  Addresses addresses;
  int error;  // error code of getaddrinfo
};

// Without a network, the system's name lookup takes many seconds and cannot be canceled. So it runs on its own thread,
// and is abandoned after a stop.
Addresses FindAddresses(const std::string& host, int port, const std::stop_token& stop) {
  // Host and port are copied, because the thread may outlive this call after a stop.
  std::packaged_task<LookupResult()> task([host, port = std::to_string(port)] {
    addrinfo hints{};
    // Otherwise the list would have each address several times, once per socket type.
    hints.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    const int error = getaddrinfo(host.c_str(), port.c_str(), &hints, &found);
    return LookupResult{{found, freeaddrinfo}, error};
  });
  std::future<LookupResult> future = task.get_future();
  // The future of a packaged_task, unlike that of std::async, does not wait in its destructor. So
  // the throw below really abandons the lookup.
  std::thread(std::move(task)).detach();
  while (future.wait_for(kStopCheckInterval) != std::future_status::ready) {
    if (stop.stop_requested()) throw IOError("Stopped");
  }
  LookupResult result = future.get();
  if (result.error != 0) throw std::runtime_error(fmt::format("{}: {}", host, gai_strerror(result.error)));
  // A member of a local variable is not moved implicitly, and a unique_ptr cannot be copied.
  return std::move(result.addresses);
}

std::string TlsError(const ssl_st* tls) {
  // A rejected certificate has the most specific reason, so it goes before the general error
  // queue.
  if (const long verdict = SSL_get_verify_result(tls); verdict != X509_V_OK)
    return X509_verify_cert_error_string(verdict);
  char text[256];
  const unsigned long error = ERR_get_error();
  ERR_error_string_n(error, text, sizeof(text));
  // An empty queue gives 0, for instance after a timeout, and OpenSSL's text for that would
  // explain nothing.
  return error == 0 ? "the server closed the connection or did not answer" : text;
}

}  // namespace

bool TcpClientTls::Connect(const std::string& host, int port, int timeoutMs) {
  const auto timeout = std::chrono::milliseconds(timeoutMs);
  // Remains if the port is out of range, and then leads to CannotConnectToHost below.
  int error = EINVAL;
  if (port >= 1 && port <= 65535) {  // the system would read 65537 as 1
    const Addresses addresses = FindAddresses(host, port, _stop);
    for (const addrinfo* address = addresses.get(); address && error != 0; address = address->ai_next) {
      // Every address gets the full timeout: with 2000 ms and two silent addresses, this takes
      // about 4 seconds. The handshake then has its own.
      error = Open(*address, Clock::now() + timeout);
    }
  }
  if (error == EINPROGRESS) return false;  // no answer in time
  if (error != 0) {
    NetLog::LogError("Failed to connect to " + host);
    _error = NetworkFailure::CannotConnectToHost;
    return false;
  }
  if (_tlsContext && !Handshake(host, Clock::now() + timeout)) {
    // Must come before Close, which frees the TLS state that holds the reason.
    NetLog::LogError("ssl connect failed " + TlsError(_tls.get()));
    Close();
    _error = NetworkFailure::SecureConnectionFailed;
    return false;
  }
  _lastTime = Clock::now();
  return true;
}

int TcpClientTls::Open(const addrinfo& address, Clock::time_point deadline) {
  Close();
  _socket = socket(address.ai_family, address.ai_socktype | SOCK_NONBLOCK | SOCK_CLOEXEC, address.ai_protocol);
  const int enabled = 1, ackTimeoutMs = 30'000;
  setsockopt(_socket, IPPROTO_TCP, TCP_NODELAY, &enabled, sizeof(enabled));
  // A broken network reports nothing. The only sign is that sent data is never acknowledged.
  setsockopt(_socket, IPPROTO_TCP, TCP_USER_TIMEOUT, &ackTimeoutMs, sizeof(ackTimeoutMs));
  int error = connect(_socket, address.ai_addr, address.ai_addrlen) == 0 ? 0 : errno;
  // If the time runs out, the error stays EINPROGRESS, by which Connect recognizes a missing
  // answer.
  if (error == EINPROGRESS && Await(POLLOUT, deadline)) {
    socklen_t size = sizeof(error);
    // A writable socket only means that the attempt has ended. This replaces the error with its
    // outcome, 0 on success.
    getsockopt(_socket, SOL_SOCKET, SO_ERROR, &error, &size);
  }
  if (error != 0) Close();
  return error;
}

bool TcpClientTls::Handshake(const std::string& host, Clock::time_point deadline) {
  // SSL_get_error also looks at this thread's error queue, so entries left by earlier calls could
  // make a mere wait look like a failure. The same holds before each read and write.
  ERR_clear_error();
  _tls = {SSL_new(_tlsContext), SSL_free};
  SetTlsSocket(*_tls, _socket);
  // Tells the server which host is wanted, so that it can choose a certificate. The next call
  // makes the verification compare the certificate with that name.
  SSL_set_tlsext_host_name(_tls.get(), host.c_str());
  SSL_set1_host(_tls.get(), host.c_str());
  int result = 0;
  // SSL_connect returns whenever it needs the network and must then be repeated. The deadline is
  // for all rounds together.
  while ((result = SSL_connect(_tls.get())) != 1) {
    const short events = WantedPollEvent(result);
    if (events == 0 || !Await(events, deadline)) return false;
  }
  return true;
}

void TcpClientTls::Close() {
  _tls.reset();
  if (_socket >= 0) close(_socket);
  _socket = -1;
  // Drops buffered bytes, so that they don't show up in the next connection. With the socket at
  // -1, closing again does no harm.
  _readCount = _readOffset = 0;
}

std::size_t TcpClientTls::Read(std::span<std::uint8_t> into) {
  if (_readOffset == _readCount) {
    // Large reads skip the buffer, which saves a copy. This is possible only while the buffer is
    // empty, or bytes would come out of order.
    if (into.size() >= _buffer.size()) return Receive(into);
    _readOffset = 0;
    // Must be 0 before Receive, which may throw. With only the offset reset, the old bytes would
    // count as unread.
    _readCount = 0;
    _readCount = Receive(_buffer);
  }
  const std::size_t count = std::min(into.size(), _readCount - _readOffset);
  std::copy_n(_buffer.begin() + static_cast<std::ptrdiff_t>(_readOffset), count, into.begin());
  _readOffset += count;
  return count;
}

std::size_t TcpClientTls::Receive(std::span<std::uint8_t> into) {
  // Await checks this, too, but is not called while the server keeps sending.
  if (_stop.stop_requested()) throw IOError("Stopped");
  const std::optional<std::size_t> count = TryReceive(into, ReadMode::Consume);
  // No value means that the connection has ended or failed, whereas 0 means that nothing has
  // arrived yet.
  if (!count) throw IOError("Read Failed");
  if (*count > 0) _lastTime = Clock::now();
  return *count;
}

std::optional<std::size_t> TcpClientTls::TryReceive(std::span<std::uint8_t> into, ReadMode mode) const {
  if (_tls) {
    ERR_clear_error();
    std::size_t count = 0;
    const int result =
        (mode == ReadMode::Consume ? SSL_read_ex : SSL_peek_ex)(_tls.get(), into.data(), into.size(), &count);
    // If TLS only has to wait, the count is still 0 and is returned as such. This also covers TLS
    // messages that carry no data.
    if (result != 1 && WantedPollEvent(result) == 0) return {};
    return count;
  }
  const ssize_t count = recv(_socket, into.data(), into.size(), mode == ReadMode::Consume ? 0 : MSG_PEEK);
  if (count > 0) return static_cast<std::size_t>(count);
  // A count of 0 means that the server has closed the connection, so it gives no value, like a
  // real error.
  return count < 0 && (errno == EAGAIN || errno == EINTR) ? std::optional<std::size_t>(0) : std::nullopt;
}

void TcpClientTls::WaitForData(std::chrono::milliseconds atMost) { Await(POLLIN, Clock::now() + atMost); }

void TcpClientTls::Write(engine::BytesView bytes) {
  while (!bytes.empty()) {
    const std::size_t count = Send(bytes);
    bytes = bytes.subspan(count);
    // The event comes from Send, because TLS may have to receive something before it can go on
    // writing.
    if (count == 0 && !Await(_wantedPollEvent, Clock::now() + kWriteTimeout)) throw IOError("Write Timed out");
  }
}

std::size_t TcpClientTls::Send(engine::BytesView bytes) {
  if (_tls) {
    ERR_clear_error();
    std::size_t count = 0;
    const int result = SSL_write_ex(_tls.get(), bytes.data(), bytes.size(), &count);
    if (result == 1) return count;
    _wantedPollEvent = WantedPollEvent(result);
  } else {
    // Without this flag, writing to a closed connection would raise SIGPIPE, which ends the
    // process by default.
    const ssize_t count = send(_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    if (count > 0) return static_cast<std::size_t>(count);
    _wantedPollEvent = errno == EAGAIN || errno == EINTR ? POLLOUT : 0;
  }
  if (_wantedPollEvent == 0) throw IOError("Write Failed");
  return 0;
}

bool TcpClientTls::Await(short events, Clock::time_point deadline) const {
  while (!_stop.stop_requested()) {
    // Rounded up, so that a remaining 0.4 ms becomes a wait of 1 ms and not a busy loop of waits
    // of 0.
    const auto timeLeft = std::chrono::ceil<std::chrono::milliseconds>(deadline - Clock::now());
    pollfd wait{.fd = _socket, .events = events, .revents = 0};
    // Errors and hang-ups count as ready, too; the caller's next operation then reports them. An
    // interrupted poll returns -1 and is repeated.
    if (poll(&wait, 1, static_cast<int>(std::clamp(timeLeft, 0ms, kStopCheckInterval).count())) > 0) return true;
    // Checked after polling, so that even an expired deadline still gets one look at the socket.
    if (timeLeft <= 0ms) return false;
  }
  throw IOError("Stopped");
}

short TcpClientTls::WantedPollEvent(int result) const {
  switch (SSL_get_error(_tls.get(), result)) {
    case SSL_ERROR_WANT_READ: return POLLIN;
    case SSL_ERROR_WANT_WRITE: return POLLOUT;
    // Covers real errors as well as an orderly end of the TLS connection; callers take 0 as a
    // reason to give up.
    default: return 0;
  }
}

}  // namespace Hux::Net
