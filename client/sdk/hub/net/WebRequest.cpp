/*
 * Performs HTTP requests over connections that are pooled by server. Start first tries to send on
 * an idle connection from the caller's thread, then queues Run, which sends the request if that
 * did not happen, reads the status and headers, and lets OnComplete read the body. Failures travel
 * as exceptions up to Run, which records them and calls OnComplete through Error. Run writes the
 * results without a lock, so other threads may read them only after _isDone is set.
 */
#include "client/sdk/hub/net/WebRequest.h"

#include <fmt/format.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <netdb.h>
#include <openssl/ssl.h>

#include <algorithm>
#include <optional>
#include <stop_token>

#include "client/core/data/GzipStream.h"
#include "client/core/runtime/ThreadPool.h"
#include "client/sdk/hub/net/RequestLine.h"
#include "client/sdk/hub/net/ResponseStream.h"
#include "client/sdk/hub/net/TcpClientFactory.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

namespace Hux::Net {
namespace {

using namespace std::chrono_literals;

constexpr int NUM_THREAD = 2;
constexpr int kConnectTimeoutMs = 5000;
constexpr auto kConnectionTimeout = 55s;  // servers may close connections that are idle for longer
// Atomic, because it can be set while the threads read it. ReadResponse copies it into its reader,
// so a change affects only responses whose reading starts later.
std::atomic<int> kReadTimeout = 10;       // in seconds

// Carries the failure code to Run, which stores it beside the text.
struct Failed : std::runtime_error {
  Failed(NetworkFailure failure, const std::string& text) : std::runtime_error(text), failure(failure) {}
  NetworkFailure failure;
};
struct BadResponse : Failed {
  explicit BadResponse(const std::string& text) : Failed(NetworkFailure::BadServerResponse, text) {}
};

// Shared by all requests: idle connections, and the threads, which are stopped at the end of the program.
class Transport {
 public:
  static Transport& Instance() {
    static Transport transport;
    return transport;
  }
  Transport() { OPENSSL_init_ssl(0, nullptr); }  // initializes OpenSSL first, so that it outlives the threads
  // This runs before the members are destroyed: onExit in a running Run passes the stop on to its
  // request, so the threads need not sit out a slow server.
  ~Transport() { stop_.request_stop(); }

  void Queue(std::function<void()> task, bool isFile) { (isFile ? files_ : threads_).Queue(std::move(task)); }
  std::stop_token StopToken() const { return stop_.get_token(); }

  // Returns the server's most recently used idle connection, or null.
  std::unique_ptr<ITcpClient> TakeConnection(const std::string& server, std::stop_token stop) {
    const std::lock_guard lock(mutex_);
    std::vector<std::unique_ptr<ITcpClient>>& idle = idle_[server];
    std::erase_if(idle, [](const auto& client) {
      // Unexpected data announces the end of the connection, or would be mistaken for the next response.
      return client->DataAvailable() || !client->Connected() ||
             ITcpClient::Clock::now() - client->LastTime() >= kConnectionTimeout;
    });
    if (idle.empty()) return nullptr;
    std::unique_ptr<ITcpClient> client = std::move(idle.back());
    idle.pop_back();
    // The connection still holds the token of the request that used it before. Without the new
    // one, this request's Stop would not end its waits.
    client->SetStopToken(std::move(stop));
    return client;
  }
  void ReturnConnection(const std::string& server, std::unique_ptr<ITcpClient> client) {
    const std::lock_guard lock(mutex_);
    idle_[server].push_back(std::move(client));
  }

 private:
  std::stop_source stop_;
  std::mutex mutex_;
  std::map<std::string, std::vector<std::unique_ptr<ITcpClient>>> idle_;
  // Last, so that the threads end before the members that they use.
  ThreadPool threads_{NUM_THREAD}, files_{NUM_THREAD};
};

// The scheme is part of the key, so that an https request never gets a plain connection to the
// same host and port.
std::string ServerOf(const Uri& uri) { return uri.Scheme() + "://" + uri.HostAndPort(); }

// Replaces a value in place and appends only a new name, so the headers given by the caller keep
// their order.
void SetHeader(WebRequest::Headers& headers, std::string_view name, std::string value) {
  if (auto* header = engine::Find(headers, name, &std::pair<std::string, std::string>::first)) {
    header->second = std::move(value);
  } else {
    headers.emplace_back(name, std::move(value));
  }
}

}  // namespace

WebRequest::WebRequest(std::string url) : _url(std::move(url)), _uri(_url), _method("GET") {}

WebRequest::WebRequest(std::string url, engine::Bytes body, Headers headers)
    : _url(std::move(url)), _uri(_url), _method("POST"), _headers(std::move(headers)), _body(std::move(body)) {
  SetHeader(_headers, "Content-Length", std::to_string(_body.size()));
}

void WebRequest::SetReadTimeout(int seconds) {
  if (seconds != 0) kReadTimeout = seconds;
}

WebRequest::~WebRequest() = default;

void WebRequest::Start() {
  SendOnIdleConnection();
  // Queue last: from here on a pool thread may use _client. The captured pointer keeps the request
  // alive until Run ends, and SaveTo must come before Start, because _isFile picks the pool.
  Transport::Instance().Queue([self = shared_from_this()] { self->Run(); }, _isFile);
}

// Sends the request over an idle connection, if there is one: the server can start while a thread wakes up to read the
// response.
void WebRequest::SendOnIdleConnection() {
  constexpr std::size_t kMaxWithoutBlocking = 8 << 10;  // bytes
  try {
    const engine::Bytes request = RequestBytes();
    // A longer request could block the caller until the server reads it, so it is left to Run.
    // _client stays null, which is what makes Run call Send.
    if (request.size() > kMaxWithoutBlocking) return;
    _client = Transport::Instance().TakeConnection(ServerOf(_uri), _stop.get_token());
    if (_client) Write(request);
  } catch (const std::exception&) {
    _client = nullptr;  // not everything was sent: the thread tries again, and reports errors
  }
}

void WebRequest::Run() {
  // If the program is already ending, the callback runs right here, and the request is stopped
  // before it connects.
  const std::stop_callback onExit(Transport::Instance().StopToken(), [this] { Stop(); });
  bool isReusable = false;
  try {
    if (!_client) Send();
    isReusable = ReadResponse();
  } catch (const Failed& error) {
    Error(error.what(), error.failure);
  } catch (const IOError& error) {
    // The line limits in TcpReader also throw IOError and so get this code; the text tells the
    // cases apart.
    Error(error.what(), NetworkFailure::TimedOut);
  } catch (const std::exception& error) {
    Error(error.what(), NetworkFailure::Unknown);
  }
  // The stream belonged to ReadResponse's local variables, which are gone by now.
  _responseStream = nullptr;
  // Happens before the request counts as done, so that a request started after Wait can already
  // reuse the connection. One that is not reusable is destroyed by the reset below.
  if (isReusable) Transport::Instance().ReturnConnection(ServerOf(_uri), std::move(_client));
  _client.reset();
  OnComplete = nullptr;  // destroys the callback before the request counts as done
  // Without the lock, the notification could fall between a waiter's check of isDone and its
  // sleep, and be missed.
  const std::lock_guard lock(_endMutex);
  _isDone.store(true, std::memory_order_release);
  _end.notify_all();
}

bool WebRequest::Wait(std::stop_token stop) const {
  std::unique_lock lock(_endMutex);
  return _end.wait(lock, std::move(stop), [this] { return isDone(); });
}

void WebRequest::SaveTo(std::shared_ptr<engine::Stream> output) {
  _isFile = true;
  OnComplete = [output = std::move(output)](WebRequest& request) {
    // If reading fails halfway, the exception skips Close and reaches Run, whose call to Error
    // runs this again without a stream, so that only Close is left to do. The output then holds
    // the part read so far. For a status such as 404, error is not empty and nothing is written.
    if (request.responseStream() && request.error().empty()) {
      std::uint8_t block[4096];
      while (const std::size_t count = request.responseStream()->Read(block)) output->Write({block, count});
    }
    output->Close();
  };
}

void WebRequest::Send() {
  const engine::Bytes request = RequestBytes();
  // Looks again, because another request may have returned a connection since Start, and a request
  // over 8192 bytes has not looked yet.
  _client = Transport::Instance().TakeConnection(ServerOf(_uri), _stop.get_token());
  if (!_client) {
    _client = TcpClientFactory::Create(_uri.Scheme() == "https", _stop.get_token());
    if (!_client->Connect(_uri.Host(), _uri.Port(), kConnectTimeoutMs)) {
      throw Failed(_client->Error(), "Connect failed");
    }
  }
  Write(request);
}

void WebRequest::Write(engine::BytesView request) {
  _client->Write(request);
  // Taken after the write, so responseTime leaves out queueing and connecting. If Run has to send
  // again, the later time counts.
  _requestSent = Clock::now();
}

bool WebRequest::ReadResponse() {
  TcpReader reader(*_client, std::chrono::seconds(kReadTimeout));
  ReadStatus(reader.ReadLine());
  reader.ReadLines([this](const std::string& line) { ReadHeader(line); });
  _headersReceived = Clock::now();

  std::unique_ptr<BaseResponseStream> body;
  if (GetResponseHeader("transfer-encoding") == "chunked") {
    body = std::make_unique<ResponseStreamChunked>(reader);
  } else {
    const std::string length = GetResponseHeader("content-length");
    if (length.empty()) throw BadResponse("Failed to read body, content length header is missing");
    const std::optional<int> number = engine::TextToInteger(length);
    // Treats text that is no number like a negative one: "abc" and "-5" are rejected, "0" is an
    // empty body.
    if (number.value_or(-1) < 0) throw BadResponse("Failed to read body, content length header is invalid");
    body = std::make_unique<ResponseStreamFixed>(reader, *number);
  }
  std::optional<GzipStream> unpacked;
  if (GetResponseHeader("content-encoding") == "gzip") unpacked.emplace(*body);
  // Points into local variables, so OnComplete must finish reading before it returns. The unpacker
  // is declared after the body it reads from and is therefore destroyed first.
  _responseStream = unpacked ? static_cast<engine::Stream*>(&*unpacked) : body.get();
  if (OnComplete) OnComplete(*this);
  // Asks the raw body even if it was unpacked. Bytes that OnComplete left unread would be taken
  // for the start of the next response.
  return _statusCode == 200 && body->IsAtEnd() && GetResponseHeader("connection") != "close";
}

// Keep the order of the headers, and Host without a port: the check of a request's signature relies on them.
engine::Bytes WebRequest::RequestBytes() const {
  Headers headers = _headers;
  SetHeader(headers, "Host", _uri.Host());
  SetHeader(headers, "Accept-Encoding", "gzip");
  SetHeader(headers, "User-Agent", "Zentro/1.0");
  std::string head = RequestLine(_method, _uri);
  for (const auto& [name, value] : headers) head += fmt::format("{}:{}\r\n", name, value);
  head += "\r\n";
  engine::Bytes bytes(head.begin(), head.end());
  bytes.insert(bytes.end(), _body.begin(), _body.end());
  return bytes;
}

// For "HTTP/1.1 404 Not Found", the code is 404 and the text "Not Found". "HTTP/1.1 200" without a
// space after it is rejected. The space must be looked for before the code is taken out of the
// rest.
void WebRequest::ReadStatus(const std::string& line) {
  std::string_view rest = line;
  engine::TakeUntil(' ', rest);                      // skips the version
  const bool hasText = rest.find(' ') != rest.npos;  // the space is required, but the text may be empty
  const std::optional<int> code = engine::TextToInteger(engine::TakeUntil(' ', rest));
  if (!code || !hasText) throw BadResponse("Failed to parse status header: " + line);
  _statusCode = *code;
  _statusText = rest;
}

void WebRequest::ReadHeader(const std::string& line) {
  const std::size_t colon = line.find(':');
  if (colon == std::string::npos) throw BadResponse("Failed to parse header: " + line);
  const std::string_view text = line;
  // Splits at the first colon, so a value may contain others. If a name is repeated, the last
  // value wins.
  _responseHeaders[engine::ToLower(engine::Trim(text.substr(0, colon)))] = engine::Trim(text.substr(colon + 1));
}

std::string WebRequest::GetResponseHeader(std::string_view name) const {
  const std::string* header = engine::FindByKey(_responseHeaders, engine::ToLower(name));
  return header ? *header : "";
}

std::string WebRequest::error() const {
  // A recorded failure comes first, since a body can break off after status 200. Before any
  // response the status is 0, which also gives a text.
  if (!_error.empty() || _statusCode == 200) return _error;
  return fmt::format("Non-200 error ({}). URL:{}", _statusCode,
                     _uri.Scheme() + "://" + _uri.HostAndPort() + _uri.Path());
}

int WebRequest::responseTime() const {
  // The status is set before the headers are read. If they break off, _headersReceived keeps its
  // default, which lies before _requestSent, and the result is -1 despite a 200.
  if (_statusCode != 200 || _headersReceived < _requestSent) return -1;  // the headers may be incomplete
  return static_cast<int>(
      std::chrono::duration_cast<std::chrono::milliseconds>(_headersReceived - _requestSent).count());
}

std::map<std::string, std::vector<std::string>> WebRequest::GetLocalIpAddresses() {
  std::map<std::string, std::vector<std::string>> addresses;
  ifaddrs* first = nullptr;
  if (getifaddrs(&first) != 0) return addresses;
  const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> all(first, freeifaddrs);
  for (const ifaddrs* each = first; each; each = each->ifa_next) {
    // An interface may have no address at all, so the pointer is tested before its family is read.
    const int family = each->ifa_addr && !(each->ifa_flags & IFF_LOOPBACK) ? each->ifa_addr->sa_family : AF_UNSPEC;
    if (family != AF_INET && family != AF_INET6) continue;
    char text[NI_MAXHOST];
    const socklen_t size = family == AF_INET ? sizeof(sockaddr_in) : sizeof(sockaddr_in6);
    if (getnameinfo(each->ifa_addr, size, text, sizeof text, nullptr, 0, NI_NUMERICHOST) != 0) continue;
    const std::string_view address = text;
    // The entry is created only here, so an interface without a usable address does not appear in
    // the map.
    if (!address.starts_with("fe80:") && !address.starts_with("169.254.")) addresses[each->ifa_name].emplace_back(text);
  }
  return addresses;
}

void WebRequest::Error(const std::string& text, NetworkFailure code) {
  _responseStream = nullptr;
  // A failed request must not report None, even if the connection gave no reason.
  _failure = code == NetworkFailure::None ? NetworkFailure::Unknown : code;
  _error = text;
  if (!OnComplete) return;
  // An exception that escaped from here would leave Run before it sets _isDone, and Wait would go
  // on waiting.
  try {
    OnComplete(*this);
  } catch (const std::exception&) {
    // The request has already failed, and its error says why.
  }
}

}  // namespace Hux::Net
