/*
 * Exchanges IPv4 datagrams through one socket, which the constructor binds to the first port it
 * can get. Sending and receiving pass MSG_DONTWAIT, so a caller polls Receive until it returns
 * nothing. The constructor also asks the system for the timestamps that ArrivalTime later finds
 * beside a datagram.
 */
#include "client/sdk/hub/net/UdpSocket.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <system_error>

namespace Hux::Net {
namespace {

sockaddr_in MakeSocketAddress(in_addr ip, int port) {
  return {.sin_family = AF_INET, .sin_port = htons(static_cast<std::uint16_t>(port)), .sin_addr = ip, .sin_zero = {}};
}

// Returns the time at which the system received the datagram, because the game reads it only in the next frame.
UdpSocket::Clock::time_point ArrivalTime(msghdr& message) {
  // The first control message is taken to be the time, since SO_TIMESTAMPNS is the only option set
  // here that adds one.
  const cmsghdr* controlMessage = CMSG_FIRSTHDR(&message);
  if (!controlMessage) return UdpSocket::Clock::now();
  timespec time;
  std::memcpy(&time, CMSG_DATA(controlMessage), sizeof(time));
  return UdpSocket::Clock::time_point(std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec));
}

}  // namespace

UdpSocket::UdpSocket(int port) : socket_(socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0)), port_(port) {
  const int yes = 1;
  setsockopt(socket_, SOL_SOCKET, SO_BROADCAST, &yes, sizeof(yes));
  setsockopt(socket_, SOL_SOCKET, SO_TIMESTAMPNS, &yes, sizeof(yes));
  constexpr int kLastPort = 65535;
  // If 7000 and 7001 are taken, a request for 7000 ends with port_ at 7002.
  for (; port_ <= kLastPort; ++port_) {
    const sockaddr_in address = MakeSocketAddress({INADDR_ANY}, port_);
    if (bind(socket_, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) == 0) return;
  }
  // Saves errno before close can overwrite it. The destructor does not run after a throwing
  // constructor, so the socket must be closed here.
  const int error = errno;
  close(socket_);
  throw std::system_error(error, std::generic_category(), "No free UDP port from " + std::to_string(port) + " on");
}

UdpSocket::~UdpSocket() { close(socket_); }

bool UdpSocket::Send(engine::BytesView data, const UdpAddress& to) {
  in_addr ip;
  if (inet_pton(AF_INET, to.ip.c_str(), &ip) != 1) return false;
  const sockaddr_in address = MakeSocketAddress(ip, to.port);
  return sendto(socket_, data.data(), data.size(), MSG_DONTWAIT, reinterpret_cast<const sockaddr*>(&address),
                sizeof(address)) >= 0;
}

std::optional<UdpSocket::Datagram> UdpSocket::Receive() {
  std::uint8_t data[65536];  // no datagram is longer
  iovec buffer{data, sizeof(data)};
  sockaddr_in sender{};
  alignas(cmsghdr) char controlData[128];
  msghdr message{};
  message.msg_name = &sender;
  message.msg_namelen = sizeof(sender);
  message.msg_iov = &buffer;
  message.msg_iovlen = 1;
  message.msg_control = controlData;
  message.msg_controllen = sizeof(controlData);
  const ssize_t size = recvmsg(socket_, &message, MSG_DONTWAIT);
  // Nothing waiting and a real error look the same to the caller, whereas a size of 0 is a valid
  // datagram without data.
  if (size < 0) return {};
  char ip[INET_ADDRSTRLEN];
  inet_ntop(AF_INET, &sender.sin_addr, ip, sizeof(ip));
  return Datagram{{data, data + size}, {ip, ntohs(sender.sin_port)}, ArrivalTime(message)};
}

}  // namespace Hux::Net
