#include "standins/backend/HttpServer.h"

#include <arpa/inet.h>
#include <fmt/format.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <optional>
#include <system_error>

#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/core/Thread.h"

namespace standins {
namespace {

constexpr std::size_t kMaxHead = 64 << 10, kMaxBody = 16 << 20;
constexpr std::size_t kMaxConnections = 900;  // of the 1024 files that a program may have open
constexpr std::size_t kMaxRejected = 50;      // additional connections, which are told that the server is full

struct HttpError {  // thrown to answer a request with an error
  int status;
  std::string_view reason = "";
};

// Reads a client's requests, one after the other.
class Reader {
 public:
  explicit Reader(Peer& peer) : peer_(peer), received_(peer.received) {}

  std::optional<HttpRequest> Next() {  // returns nothing if the client has left
    constexpr std::string_view kHeadEnd = "\r\n\r\n";
    std::size_t end = received_.find(kHeadEnd);
    while (end == std::string::npos) {
      if (received_.size() > kMaxHead) throw HttpError{431};
      if (!peer_.Receive()) return {};
      end = received_.find(kHeadEnd);
    }
    if (end > kMaxHead) throw HttpError{431};
    HttpRequest request = ReadHead(std::string_view(received_).substr(0, end));
    received_.erase(0, end + kHeadEnd.size());
    const std::size_t length = BodyLength(request);
    if (request.headers.contains("expect") && received_.size() < length) {
      peer_.Write(engine::AsBytes("HTTP/1.1 100 Continue\r\n\r\n"));
    }
    while (received_.size() < length) {
      if (!peer_.Receive()) return {};
    }
    request.body.assign(received_.begin(), received_.begin() + static_cast<std::ptrdiff_t>(length));
    received_.erase(0, length);
    return request;
  }

 private:
  static HttpRequest ReadHead(std::string_view head) {
    HttpRequest request;
    std::string_view line = engine::TakeUntil('\n', head);
    request.method = engine::TakeUntil(' ', line);
    std::string_view target = engine::TakeUntil(' ', line);
    if (!target.starts_with('/') || !line.starts_with("HTTP/1.")) throw HttpError{400};
    request.rawPath = engine::TakeUntil('?', target);
    request.path = Unescape(request.rawPath);
    request.query = target;
    for (std::string_view value : engine::Split(head, '\n')) {
      const std::string name = engine::ToLower(engine::TakeUntil(':', value));
      request.headers[name] = engine::Trim(value);
    }
    return request;
  }

  static std::string Unescape(std::string_view text) {
    std::string decoded;
    for (std::size_t at = 0; at < text.size(); ++at) {
      int character = 0;
      const char* digits = text.data() + at + 1;
      if (text[at] != '%') {
        decoded += text[at];
      } else if (at + 2 < text.size() && std::from_chars(digits, digits + 2, character, 16).ptr == digits + 2) {
        decoded += static_cast<char>(character);
        at += 2;
      } else {
        throw HttpError{400};
      }
    }
    return decoded;
  }

  static std::size_t BodyLength(const HttpRequest& request) {
    if (request.headers.contains("transfer-encoding")) throw HttpError{411};
    const std::string* length = engine::FindByKey(request.headers, "content-length");
    if (!length) return 0;
    const auto number = engine::TextToInteger<std::size_t>(*length);
    if (!number) throw HttpError{400};
    if (*number > kMaxBody) throw HttpError{413};
    return *number;
  }

  Peer& peer_;
  std::string& received_;
};

}  // namespace

void HttpResponse::SendHead(std::string_view status, const Headers& headers) {
  std::string head = fmt::format("HTTP/1.1 {}\r\n", status);
  for (const auto& [name, value] : headers) head += name + ": " + value + "\r\n";
  hasBegun_ = true;
  peer_.Write(engine::AsBytes(head + "\r\n"));
}

void HttpResponse::Begin(int status, std::optional<std::uint64_t> length, const Headers& headers) {
  Headers all = headers;
  if (length) {
    all.emplace_back("Content-Length", std::to_string(*length));
  } else {
    all.emplace_back("Transfer-Encoding", "chunked");
  }
  isChunked_ = !length;
  remainingBytes_ = isHead_ ? 0 : length.value_or(0);
  SendHead(fmt::format("{} {}", status, status < 400 ? "OK" : "Error"), all);
}

void HttpResponse::Write(engine::BytesView bytes) {
  if (isHead_ || bytes.empty()) return;
  if (isChunked_)
    return peer_.Write(engine::AsBytes(fmt::format("{:x}\r\n{}\r\n", bytes.size(), engine::AsText(bytes))));
  remainingBytes_ -= std::min<std::uint64_t>(bytes.size(), remainingBytes_);
  peer_.Write(bytes);
}

void HttpResponse::Send(int status, std::string_view text, const Headers& headers) {
  Begin(status, text.size(), headers);
  Write(engine::AsBytes(text));
}

Peer& HttpResponse::SwitchProtocol(const Headers& headers) {
  isOver_ = true;
  SendHead("101 Switching Protocols", headers);
  return peer_;
}

bool HttpResponse::End() {
  if (isChunked_ && !isHead_) peer_.Write(engine::AsBytes("0\r\n\r\n"));
  return remainingBytes_ == 0 && !isOver_;
}

HttpServer::HttpServer(Handler handler, int port, const Certificate* certificate)
    : handler_(std::move(handler)),
      tls_(certificate ? certificate->ServerSettings() : nullptr),
      listener_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  address.sin_port = htons(static_cast<std::uint16_t>(port));
  socklen_t size = sizeof(address);
  const int yes = 1;
  setsockopt(listener_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof(yes));
  if (bind(listener_, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(listener_, 16) != 0) {
    const int error = errno;
    close(listener_);
    throw std::system_error(error, std::generic_category(), fmt::format("port {}", port));
  }
  getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
  url_ = fmt::format("{}://127.0.0.1:{}", certificate ? "https" : "http", ntohs(address.sin_port));
  thread_ = engine::StartThread("http server", [this] { Accept(); });
}

HttpServer::~HttpServer() {
  isEnding_ = true;
  shutdown(listener_, SHUT_RDWR);
  thread_.join();
  close(listener_);
  for (const auto& connection : connections_) connection->peer.Close();
  for (const auto& connection : connections_) connection->thread.join();
}

void HttpServer::Accept() {
  while (!isEnding_) {
    const int client = accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK);
    std::erase_if(connections_, [](const auto& connection) {
      if (!connection->isOver) return false;
      connection->thread.join();
      return true;
    });
    const bool isFull = connections_.size() >= kMaxConnections;
    if (client < 0 || connections_.size() >= kMaxConnections + kMaxRejected) {
      if (client >= 0) close(client);
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
      continue;
    }
    const int yes = 1;
    setsockopt(client, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof(yes));
    Connection& connection = *connections_.emplace_back(new Connection{.peer = {client, tls_.get()}});
    connection.thread = engine::StartThread("http connection", [this, &connection, isFull] {
      Serve(connection.peer, isFull);
      connection.peer.Close();
      connection.isOver = true;
    });
  }
}

void HttpServer::Serve(Peer& peer, bool isFull) {
  Reader reader(peer);
  try {
    try {
      while (const std::optional<HttpRequest> request = reader.Next()) {
        if (isFull) throw HttpError{503, "The server has too many connections. Try again later."};
        HttpResponse response(peer, request->method == "HEAD");
        CallHandler(*request, response);
        if (!response.End()) return;
        const std::string* connection = engine::FindByKey(request->headers, "connection");
        if (connection && engine::ToLower(*connection) == "close") return;
      }
    } catch (const HttpError& error) {
      HttpResponse(peer, /*isHead=*/false).Send(error.status, error.reason, {{"Connection", "close"}});
    }
  } catch (const Peer::Gone&) {
    // Clients may leave at any time.
  }
}

void HttpServer::CallHandler(const HttpRequest& request, HttpResponse& response) {
  try {
    handler_(request, response);
  } catch (const std::exception&) {
    engine::log::CurrentException(request.path);
    if (!response.hasBegun_) response.Send(500, "");
  }
  if (!response.hasBegun_) response.Send(404, "");
}

}  // namespace standins
