/*
 * Runs a probe against a UDP socket in the same process that plays the host, one world frame at a
 * time. The fixture turns the probe's two callbacks into a counter and a list of errors, and waits
 * until one of them changes.
 */
#include "client/sdk/hub/QosProbe.h"

#include <gmock/gmock.h>

#include <thread>

#include "engine/core/Await.h"
#include "engine/scene/World.h"

namespace Hux::Zentro {
namespace {

using namespace std::chrono_literals;

struct QosProbeTest : testing::Test {
  engine::World world;
  Net::UdpSocket host{30000};
  int completed = 0;
  std::vector<std::string> errors;

  // Runs frames until the probe ends. `serve` acts as the host in each frame.
  void Await(QosProbe& probe, const std::function<void()>& serve) {
    probe.OnComplete = [this] { ++completed; };
    probe.OnError = [this](const std::string& text) { errors.push_back(text); };
    const auto hasEnded = [&] { return completed > 0 || !errors.empty(); };
    EXPECT_TRUE(engine::Await(hasEnded, [&] {
      world.RunFrame();
      serve();
    }));
    world.RunFrames(3);  // the probe must not continue
  }
};

TEST_F(QosProbeTest, MeasuresEachResponse) {
  // Asks for port 10000 like the probe's own socket, so the probe must end up on a higher port.
  const Net::UdpSocket taken(10000);
  Net::UdpSocket stranger(31000);
  QosProbe probe(3, 5000, 32, "localhost", host.Port());
  int served = 0;
  Await(probe, [&] {
    const auto datagram = host.Receive();
    if (!datagram) return;
    EXPECT_EQ(datagram->data.size(), 32);
    EXPECT_GT(datagram->sender.port, taken.Port());
    // Arrives about 20 ms before the real answer, so MinPing would fall below 20 if the probe
    // accepted it.
    stranger.Send(engine::AsBytes("no answer"), datagram->sender);
    std::this_thread::sleep_for(20ms);
    host.Send(engine::AsBytes(std::to_string(++served)), datagram->sender);
    std::this_thread::sleep_for(100ms);  // a long frame must not affect the ping
  });
  EXPECT_EQ(completed, 1);
  EXPECT_EQ(served, 3);
  EXPECT_EQ(engine::AsText(probe.Data()), "3");
  EXPECT_GE(probe.MinPing(), 20);
  EXPECT_LE(probe.MinPing(), probe.MaxPing());
  EXPECT_GE(probe.AvgPing(), 20);
  EXPECT_LT(probe.MinPing(), 100);
}

TEST_F(QosProbeTest, EndsWithoutResponseOrHost) {
  QosProbe silent(2, 30, 8, "127.0.0.1", host.Port());
  Await(silent, [] {});
  // A timeout is no error: the probe still completes, just without a ping.
  EXPECT_EQ(completed, 1);
  EXPECT_EQ(silent.AvgPing(), 0);
  EXPECT_TRUE(host.Receive() && host.Receive() && !host.Receive());

  // Otherwise the next Await would end at once on the old count.
  completed = 0;
  QosProbe lost(2, 30, 8, "no such host", host.Port());
  Await(lost, [] {});
  EXPECT_EQ(completed, 0);
  EXPECT_EQ(errors.size(), 1);
}

}  // namespace
}  // namespace Hux::Zentro
