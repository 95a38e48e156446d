#include "client/sdk/hub/QosProbe.h"

#include <arpa/inet.h>
#include <netdb.h>

#include <cmath>
#include <future>
#include <thread>

#include "client/core/data/Crypto.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"

namespace Hux::Zentro {
namespace {

// Returns the host's first IPv4 address, because the socket supports no others. Empty if there is none.
std::string Resolve(const std::string& host) {
  addrinfo hints{};
  hints.ai_family = AF_INET;
  hints.ai_socktype = SOCK_DGRAM;
  addrinfo* found = nullptr;
  if (getaddrinfo(host.c_str(), nullptr, &hints, &found) != 0) return {};
  char ip[INET_ADDRSTRLEN];
  inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(found->ai_addr)->sin_addr, ip, sizeof(ip));
  freeaddrinfo(found);
  return ip;
}

// Uses a detached thread, because the lookup may take long and cannot be canceled.
std::future<std::string> ResolveAsync(const std::string& host) {
  std::packaged_task<std::string()> task([host] { return Resolve(host); });
  std::future<std::string> ip = task.get_future();
  std::thread(std::move(task)).detach();
  return ip;
}

}  // namespace

QosProbe::QosProbe(int num, int timeoutMs, std::size_t size, std::string host, int port)
    : _num(num), _timeout(timeoutMs), _size(size), _host(std::move(host)), _port(port) {
  Debug::Log("QosProbe Bound to {0} for  {1}", _client.Port(), _host);
  _running = Coroutines::Run(Run());
}

// A listener may destroy the probe, so nothing may follow the call of a listener.
engine::Routine QosProbe::Run() {
  std::future<std::string> resolving = ResolveAsync(_host);
  do {
    co_await engine::NextFrame();
  } while (resolving.wait_for(std::chrono::seconds(0)) != std::future_status::ready);
  const Net::UdpAddress host{resolving.get(), _port};
  if (host.ip.empty()) co_return Fail("ID_ZENTRO_ERROR_FAILED_DNS");

  for (int probe = 0; probe < _num; ++probe) {
    const engine::Bytes bytes = Crypto::RandomBytes(_size);
    const auto sentAt = Net::UdpSocket::Clock::now();
    if (!_client.Send(bytes, host)) co_return Fail("ID_ZENTRO_ERROR_UNKNOWN");
    const float deadline = Time::realtimeSinceStartup() + static_cast<float>(_timeout) / 1000;
    while (!ReceiveReply(host, sentAt)) {
      const bool isLate = Time::realtimeSinceStartup() >= deadline;
      if (isLate) Debug::LogWarning("QosProbe timed out to {0}", _host);
      co_await engine::NextFrame();
      if (isLate) break;
    }
  }
  if (OnComplete) OnComplete();
}

// Ignores datagrams from other senders, and those that arrived before this probe was sent.
bool QosProbe::ReceiveReply(const Net::UdpAddress& host, Net::UdpSocket::Clock::time_point sentAt) {
  while (auto answer = _client.Receive()) {
    if (answer->sender != host || answer->time < sentAt) continue;
    const double ping = std::chrono::duration<double, std::milli>(answer->time - sentAt).count();
    ++_received;
    _sum += ping;
    _min = std::min(_min, ping);
    _max = std::max(_max, ping);
    _data = std::move(answer->data);
    return true;
  }
  return false;
}

void QosProbe::Fail(std::string_view textId) const {
  if (OnError) OnError(Localizer::GetString(textId));
}

int QosProbe::AvgPing() const { return _received == 0 ? 0 : static_cast<int>(std::nearbyint(_sum / _received)); }

}  // namespace Hux::Zentro
