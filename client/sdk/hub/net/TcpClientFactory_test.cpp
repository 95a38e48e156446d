/*
 * Connects real clients to a server on this machine, with certificates made for each test. Pin
 * writes them as text assets and loads the folder, so the tests cover the whole way from file to
 * handshake. The store of trusted certificates is shared by the whole process and nothing here
 * removes any, so a certificate that must be refused has to be one that no test has pinned.
 */
#include "client/sdk/hub/net/TcpClientFactory.h"

#include <gmock/gmock.h>

#include "client/sdk/hub/net/PeerForTest.h"
#include "client/sdk/hub/net/TcpReader.h"
#include "engine/assets/ContentTest.h"

namespace Hux::Net {
namespace {

using namespace std::chrono_literals;
using testing::HasSubstr;

struct TcpClientTest : engine::ContentTest {
  // Adds the certificates to the trusted ones.
  void Pin(const std::vector<standins::Certificate>& certificates) {
    for (std::size_t i = 0; i < certificates.size(); ++i) {
      Write(fmt::format("text/Certs/{}.txt", i), certificates[i].certificate);
    }
    TcpClientFactory::LoadCertStore("Certs");
  }
  // Connects to the peer. `host` can be another name of this machine.
  static std::unique_ptr<ITcpClient> Connect(const PeerForTest& peer, const std::string& host = "127.0.0.1") {
    auto client = TcpClientFactory::Create(/*secure=*/true);
    client->Connect(host, peer.port, 2000);
    return client;
  }
};

TEST_F(TcpClientTest, TrustsOnlyChainsThatReachAPinnedCertificate) {
  using standins::Certificate;
  const std::string here = "IP:127.0.0.1,DNS:localhost";
  const Certificate pinned = Certificate::Make();
  // The last argument makes a certificate that has already expired.
  const Certificate pinnedButOld = Certificate::Make(here, nullptr, -1);
  const Certificate authority = Certificate::Make("DNS:authority");
  // This one is not pinned, so the client can only get it from the server, during the handshake,
  // and must then follow it up to the pinned authority.
  const Certificate below = Certificate::Make("DNS:below", &authority);
  const Certificate stranger = Certificate::Make("DNS:stranger");
  Pin({pinned, pinnedButOld, authority});
  // An empty error marks a case that must connect. The last two cases show that neither a pinned
  // authority nor pinning the certificate itself makes up for an expired date.
  const struct {
    std::string what;
    Certificate certificate;
    std::string expectedError;
  } cases[] = {
      {"pinned", pinned, ""},
      {"signed by a pinned authority", Certificate::Make(here, &authority), ""},
      {"signed by an intermediate authority", Certificate::Make(here, &below), ""},
      {"self-signed", Certificate::Make(), "self-signed certificate"},
      {"signed by a stranger", Certificate::Make(here, &stranger), "unable to get local issuer certificate"},
      {"of another address", Certificate::Make("IP:127.0.0.2,DNS:localhost", &authority), "IP address mismatch"},
      {"too old", Certificate::Make(here, &authority, -1), "certificate has expired"},
      {"pinned, but too old", pinnedButOld, "certificate has expired"},
  };
  const auto echo = [](PeerForTest::Connection client) { client.Send(client.Read(4)); };
  for (const auto& [what, certificate, expectedError] : cases) {
    // Each case needs its own server, because the certificate is fixed when the server starts.
    PeerForTest peer(echo, &certificate);
    const auto client = Connect(peer);
    EXPECT_EQ(client->Error(), expectedError.empty() ? NetworkFailure::None : NetworkFailure::SecureConnectionFailed)
        << what;
    // Every text contains the empty string, so for cases that must connect, only the check of
    // Error above counts.
    EXPECT_THAT(log.TakeText(),
                HasSubstr(expectedError.empty() ? "" : "[Hux.Net]|E| ssl connect failed " + expectedError))
        << what;
    // The refused cases end here. The others must also carry data in both directions.
    if (!client->Connected()) continue;
    std::string answer(4, ' ');
    client->Write(engine::AsBytes("word"));
    TcpReader(*client, 2s).ReadExactly({reinterpret_cast<std::uint8_t*>(answer.data()), answer.size()});
    EXPECT_EQ(answer, "word");
  }
  PeerForTest peer(echo, &pinned);
  EXPECT_EQ(Connect(peer, "localhost")->Error(), NetworkFailure::None);
  EXPECT_EQ(Connect(peer, "127.1")->Error(), NetworkFailure::SecureConnectionFailed);  // certificate is for other names
}

TEST_F(TcpClientTest, SkipsInvalidCertificates) {
  const auto certificate = standins::Certificate::Make();
  // The first text already fails as Base64, the second only as a certificate, so both ways to fail
  // are logged. The valid one comes last, to show that loading goes on after them.
  Pin({{"no certificate!", ""}, {"bm9uZQ==", ""}, certificate});
  EXPECT_THAT(log.TakeText(), testing::ContainsRegex("Failed to load certificate!(.|\n)*Failed to load certificate!"));
  PeerForTest peer([](PeerForTest::Connection client) { client.Read(1); }, &certificate);
  EXPECT_EQ(Connect(peer)->Error(), NetworkFailure::None);
}

TEST_F(TcpClientTest, RefusesPortsThatDoNotExist) {
  PeerForTest peer([](PeerForTest::Connection client) { client.WaitForEnd(); });
  const auto client = TcpClientFactory::Create(/*secure=*/false);
  // Cut to 16 bits, this number would be the server's real port: 40000 + 65536 = 105536 would
  // become 40000. Since a server listens there, only a check of the range can make this fail.
  EXPECT_FALSE(client->Connect("127.0.0.1", peer.port + 65536, 2000)) << "the port must not wrap around";
  EXPECT_EQ(client->Error(), NetworkFailure::CannotConnectToHost);
}

TEST_F(TcpClientTest, NoticesLostConnectionAtOnce) {
  const auto certificate = standins::Certificate::Make();
  Pin({certificate});
  // The server closes the connection once it has read one byte, so the client's write below
  // decides when that happens.
  PeerForTest peer([](PeerForTest::Connection client) { client.Read(1); }, &certificate);
  const auto client = Connect(peer);
  // Gives messages that follow the handshake, such as session tickets, time to arrive.
  client->WaitForData(20ms);
  EXPECT_FALSE(client->DataAvailable());  // TLS messages after the handshake do not count as data
  EXPECT_TRUE(client->Connected());
  client->Write(engine::AsBytes("x"));
  const auto begin = ITcpClient::Clock::now();
  std::uint8_t byte;
  // The reader would wait for up to 60 seconds. Ending within 30 shows that the closed connection
  // was noticed, not that time ran out.
  EXPECT_THROW(TcpReader(*client, 60s).Read({&byte, 1}), IOError);
  EXPECT_LT(ITcpClient::Clock::now() - begin, 30s);
  EXPECT_FALSE(client->Connected());
}

TEST_F(TcpClientTest, StopEndsEveryWait) {
  // TCP connects, but the handshake gets no answer, so the client is still waiting when the stop
  // comes.
  PeerForTest peer([](PeerForTest::Connection client) { client.WaitForEnd(); });  // never starts TLS
  std::stop_source stop;
  const auto client = TcpClientFactory::Create(/*secure=*/true, stop.get_token());
  std::thread stopping([&] {
    std::this_thread::sleep_for(20ms);
    stop.request_stop();
  });
  const auto begin = ITcpClient::Clock::now();
  // The limit of 60 seconds is far above the 30 allowed below, so only the stop can end this in
  // time.
  EXPECT_THROW(client->Connect("127.0.0.1", peer.port, 60'000), IOError);
  EXPECT_LT(ITcpClient::Clock::now() - begin, 30s);
  // Reached even if a check above fails, since EXPECT does not leave the test. A thread that is
  // still joinable when destroyed would end the program.
  stopping.join();
}

}  // namespace
}  // namespace Hux::Net
