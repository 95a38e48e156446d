/*
 * Checks TcpReader against a local peer that sends 40 pieces 50 ms apart. No gap comes near the
 * 500 ms timeout, so the amount of data decides whether ReadExactly finishes.
 */
#include "client/sdk/hub/net/TcpReader.h"

#include <gtest/gtest.h>

#include "client/sdk/hub/net/PeerForTest.h"
#include "client/sdk/hub/net/TcpClientFactory.h"

namespace Hux::Net {
namespace {

using namespace std::chrono_literals;

TEST(TcpReaderTest, AcceptsSlowButNotTricklingData) {
  constexpr std::size_t kPieces = 40, kSlow = 5000, kTrickle = 1;
  PeerForTest peer([](PeerForTest::Connection client) {
    const std::string piece(client.Read(1) == "s" ? kSlow : kTrickle, 'a');
    for (std::size_t i = 0; i < kPieces; ++i) {
      client.Send(piece);
      std::this_thread::sleep_for(50ms);
    }
  });
  const auto read = [&](std::string_view wish, std::size_t size) {
    const auto client = TcpClientFactory::Create(/*secure=*/false);
    client->Connect("127.0.0.1", peer.port, 2000);
    client->Write(engine::AsBytes(wish));
    engine::Bytes answer(kPieces * size);
    TcpReader(*client, 500ms).ReadExactly(answer);
  };
  EXPECT_NO_THROW(read("s", kSlow));
  // About 2 s of single bytes never reach the 4096 that reset the total wait, so the reader gives
  // up after three timeouts, about 1.5 s.
  EXPECT_THROW(read("t", kTrickle), IOError);
}

}  // namespace
}  // namespace Hux::Net
