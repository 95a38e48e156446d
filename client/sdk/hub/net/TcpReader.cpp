#include "client/sdk/hub/net/TcpReader.h"

#include <algorithm>

namespace Hux::Net {
namespace {

// Much more than servers send. Without these limits, a server that never stops would block the thread.
constexpr std::size_t kMaxLine = 64 << 10;
constexpr int kMaxLines = 1000;
// A server must send this much within three timeouts. Even the slowest phone receives far more.
constexpr std::size_t kMinBytes = 4 << 10;
constexpr int kTimeoutsForMinBytes = 3;

}  // namespace

std::size_t TcpReader::Read(std::span<std::uint8_t> into) {
  std::size_t count = client_.Read(into);
  if (count == 0) count = Await(into);
  received_ += count;
  return count;
}

std::size_t TcpReader::Await(std::span<std::uint8_t> into) {
  if (received_ >= kMinBytes) {
    received_ = 0;
    waited_ = {};
  }
  const auto begin = ITcpClient::Clock::now();
  const auto deadline =
      begin + std::min<ITcpClient::Clock::duration>(timeout_, kTimeoutsForMinBytes * timeout_ - waited_);
  std::size_t count = 0;
  while (count == 0) {
    const auto timeLeft = std::chrono::ceil<std::chrono::milliseconds>(deadline - ITcpClient::Clock::now());
    if (timeLeft.count() <= 0) throw IOError("Read Timed out");
    client_.WaitForData(timeLeft);
    count = client_.Read(into);
  }
  waited_ += ITcpClient::Clock::now() - begin;
  return count;
}

void TcpReader::ReadExactly(std::span<std::uint8_t> into) {
  while (!into.empty()) into = into.subspan(Read(into));
}

std::string TcpReader::ReadLine() {
  std::string line;
  for (std::uint8_t character = 0; Read({&character, 1}), character != '\n';) {
    if (character != '\r') line += static_cast<char>(character);
    if (line.size() > kMaxLine) throw IOError("The server sent a line that is too long");
  }
  return line;
}

void TcpReader::ReadLines(const std::function<void(const std::string&)>& onLine) {
  int count = 0;
  for (std::string line; !(line = ReadLine()).empty(); onLine(line)) {
    if (++count > kMaxLines) throw IOError("The server sent too many lines");
  }
}

}  // namespace Hux::Net
