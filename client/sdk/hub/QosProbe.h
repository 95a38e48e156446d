#pragma once

#include <cstddef>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/core/runtime/Coroutines.h"
#include "client/sdk/hub/net/UdpSocket.h"

namespace Hux::Zentro {

// Measures the latency of a host with datagrams, which it sends one after another. Starts immediately, and ends with
// OnComplete or OnError. Not used by the game. Main thread only.
class QosProbe {
 public:
  QosProbe(int num, int timeoutMs, std::size_t size, std::string host, int port);
  ~QosProbe() { Coroutines::Stop(_running); }
  QosProbe(const QosProbe&) = delete;
  QosProbe& operator=(const QosProbe&) = delete;

  Action<> OnComplete;
  Action<const std::string&> OnError;  // the error is in the player's language

  // Ping times in milliseconds, from the responses that came in time.
  int AvgPing() const;  // 0 if there were none
  double MinPing() const { return _min; }
  double MaxPing() const { return _max; }
  const engine::Bytes& Data() const { return _data; }  // contents of the last response

 private:
  engine::Routine Run();
  bool ReceiveReply(const Net::UdpAddress& host, Net::UdpSocket::Clock::time_point sentAt);
  void Fail(std::string_view textId) const;

  const int _num, _timeout;
  const std::size_t _size;
  const std::string _host;
  const int _port;
  Net::UdpSocket _client{10000};
  int _received = 0;
  double _sum = 0, _min = 2147483648, _max = 0;
  engine::Bytes _data;
  Coroutines::RoutineHandle _running;
};

}  // namespace Hux::Zentro
