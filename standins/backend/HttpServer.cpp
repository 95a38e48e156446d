#include "standins/backend/HttpServer.h"

#include <arpa/inet.h>
#include <fmt/format.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <optional>
#include <system_error>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/core/Thread.h"

namespace standins {
namespace {

constexpr std::size_t kLongestHead = 64 << 10, kLongestBody = 16 << 20, kMostConnections = 64;
constexpr int kPatienceSeconds = 30;

struct Refused {  // what came is no request to answer
  int status;
};

// What a client sends, a request after another.
class Reader {
 public:
  explicit Reader(int socket) : socket_(socket) {}

  std::optional<HttpRequest> Next() {  // none when the client has left
    std::size_t end = 0;
    while ((end = received_.find("\r\n\r\n")) == std::string::npos) {
      if (received_.size() > kLongestHead) throw Refused{431};
      if (!Receive()) return {};
    }
    if (end > kLongestHead) throw Refused{431};
    HttpRequest request = ReadHead(std::string_view(received_).substr(0, end));
    received_.erase(0, end + 4);
    const std::size_t length = BodyLength(request);
    if (request.headers.contains("expect") && received_.size() < length) {
      constexpr std::string_view kGoOn = "HTTP/1.1 100 Continue\r\n\r\n";
      send(socket_, kGoOn.data(), kGoOn.size(), MSG_NOSIGNAL);
    }
    while (received_.size() < length) {
      if (!Receive()) return {};
    }
    request.body.assign(received_.begin(), received_.begin() + static_cast<std::ptrdiff_t>(length));
    received_.erase(0, length);
    return request;
  }

 private:
  bool Receive() {
    char part[16384];
    const ssize_t count = recv(socket_, part, sizeof(part), 0);
    if (count > 0) received_.append(part, static_cast<std::size_t>(count));
    return count > 0;
  }

  static HttpRequest ReadHead(std::string_view head) {
    HttpRequest request;
    std::string_view line = engine::TakeUntil('\n', head);
    request.method = engine::TakeUntil(' ', line);
    std::string_view target = engine::TakeUntil(' ', line);
    if (!target.starts_with('/') || !line.starts_with("HTTP/1.")) throw Refused{400};
    request.path = Unescape(engine::TakeUntil('?', target));
    request.query = target;
    while (!head.empty()) {
      std::string_view value = engine::TakeUntil('\n', head);
      const std::string name = engine::ToLower(engine::TakeUntil(':', value));
      request.headers[name] = engine::Trim(value);
    }
    return request;
  }

  static std::string Unescape(std::string_view text) {
    std::string plain;
    for (std::size_t at = 0; at < text.size(); ++at) {
      int letter = 0;
      const char* digits = text.data() + at + 1;
      if (text[at] != '%') {
        plain += text[at];
      } else if (at + 2 < text.size() && std::from_chars(digits, digits + 2, letter, 16).ptr == digits + 2) {
        plain += static_cast<char>(letter);
        at += 2;
      } else {
        throw Refused{400};
      }
    }
    return plain;
  }

  static std::size_t BodyLength(const HttpRequest& request) {
    if (request.headers.contains("transfer-encoding")) throw Refused{411};
    const auto length = request.headers.find("content-length");
    if (length == request.headers.end()) return 0;
    const auto number = engine::TextToInteger<std::size_t>(length->second);
    if (!number) throw Refused{400};
    if (*number > kLongestBody) throw Refused{413};
    return *number;
  }

  const int socket_;
  std::string received_;
};

void SendAll(int socket, engine::BytesView bytes) {
  while (!bytes.empty()) {
    const ssize_t count = send(socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    if (count <= 0) throw HttpAnswer::ClientGone();
    bytes = bytes.subspan(static_cast<std::size_t>(count));
  }
}

void Refuse(int socket, int status) {
  const std::string answer = fmt::format("HTTP/1.1 {} Error\r\nContent-Length: 0\r\nConnection: close\r\n\r\n", status);
  send(socket, answer.data(), answer.size(), MSG_NOSIGNAL);
}

}  // namespace

void HttpAnswer::Begin(int status, std::uint64_t length, const Headers& headers) {
  std::string head =
      fmt::format("HTTP/1.1 {} {}\r\nContent-Length: {}\r\n", status, status < 400 ? "OK" : "Error", length);
  for (const auto& [name, value] : headers) head += name + ": " + value + "\r\n";
  hasBegun_ = true;
  left_ = isHead_ ? 0 : length;
  SendAll(socket_, engine::AsBytes(head + "\r\n"));
}

void HttpAnswer::Write(engine::BytesView bytes) {
  if (isHead_) return;
  bytes = bytes.first(std::min<std::uint64_t>(bytes.size(), left_));
  left_ -= bytes.size();
  SendAll(socket_, bytes);
}

void HttpAnswer::Send(int status, std::string_view text, const Headers& headers) {
  Begin(status, text.size(), headers);
  Write(engine::AsBytes(text));
}

void HttpAnswer::WaitForEnd() {
  char ignored[1024];
  while (recv(socket_, ignored, sizeof(ignored), 0) > 0) continue;
}

HttpServer::HttpServer(Handler handler, int port)
    : handler_(std::move(handler)), listener_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  address.sin_port = htons(static_cast<std::uint16_t>(port));
  socklen_t size = sizeof(address);
  const int yes = 1;
  setsockopt(listener_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof(yes));
  if (bind(listener_, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(listener_, 16) != 0) {
    const int fault = errno;
    close(listener_);
    throw std::system_error(fault, std::generic_category(), fmt::format("port {}", port));
  }
  getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
  url_ = fmt::format("http://127.0.0.1:{}", ntohs(address.sin_port));
  thread_ = engine::StartThread("http server", [this] { Accept(); });
}

HttpServer::~HttpServer() {
  isEnding_ = true;
  shutdown(listener_, SHUT_RDWR);
  thread_.join();
  close(listener_);
  for (const auto& connection : connections_) shutdown(connection->socket, SHUT_RDWR);
  for (const auto& connection : connections_) {
    connection->thread.join();
    close(connection->socket);
  }
}

void HttpServer::Accept() {
  while (!isEnding_) {
    const int client = accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC);
    std::erase_if(connections_, [](const auto& connection) {
      if (!connection->isOver) return false;
      connection->thread.join();
      close(connection->socket);
      return true;
    });
    if (client < 0 || connections_.size() >= kMostConnections) {
      if (client >= 0) close(client);
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
      continue;
    }
    const timeval patience{.tv_sec = kPatienceSeconds, .tv_usec = 0};
    setsockopt(client, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof(patience));
    setsockopt(client, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof(patience));
    Connection& connection = *connections_.emplace_back(new Connection{.socket = client});
    connection.thread = engine::StartThread("http connection", [this, &connection] {
      Serve(connection.socket);
      shutdown(connection.socket, SHUT_RDWR);
      connection.isOver = true;
    });
  }
}

void HttpServer::Serve(int socket) {
  Reader reader(socket);
  try {
    while (const std::optional<HttpRequest> request = reader.Next()) {
      HttpAnswer answer(socket, request->method == "HEAD");
      Answer(*request, answer);
      if (answer.left_ > 0) return;
      const auto wish = request->headers.find("connection");
      if (wish != request->headers.end() && engine::ToLower(wish->second) == "close") return;
    }
  } catch (const Refused& refused) {
    Refuse(socket, refused.status);
  } catch (const HttpAnswer::ClientGone&) {
    // Which is its right.
  }
}

void HttpServer::Answer(const HttpRequest& request, HttpAnswer& answer) {
  try {
    handler_(request, answer);
  } catch (const std::exception&) {
    engine::log::CurrentException(request.path);
    if (!answer.hasBegun_) answer.Send(500, "");
  }
  if (!answer.hasBegun_) answer.Send(404, "");
}

}  // namespace standins
