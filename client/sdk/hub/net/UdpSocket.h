#pragma once

#include <chrono>
#include <optional>
#include <string>

#include "engine/core/Bytes.h"

namespace Hux::Net {

struct UdpAddress {
  std::string ip;  // "127.0.0.1"
  int port = 0;
  bool operator==(const UdpAddress&) const = default;
};

// Sends and receives datagrams over IPv4, including broadcasts to the local network. Never blocks.
class UdpSocket {
 public:
  using Clock = std::chrono::system_clock;  // clock of the system's timestamps
  struct Datagram {
    engine::Bytes data;
    UdpAddress sender;
    Clock::time_point time;
  };

  explicit UdpSocket(int port);  // uses the next free port if necessary; throws std::system_error if there is none
  ~UdpSocket();
  UdpSocket(const UdpSocket&) = delete;
  UdpSocket& operator=(const UdpSocket&) = delete;

  int Port() const { return port_; }
  bool Send(engine::BytesView data, const UdpAddress& to);  // returns false if the system rejects it
  std::optional<Datagram> Receive();                        // returns the oldest unread datagram

 private:
  const int socket_;
  int port_;
};

}  // namespace Hux::Net
