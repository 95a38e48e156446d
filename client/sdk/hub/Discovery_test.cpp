#include "client/sdk/hub/Discovery.h"

#include <gmock/gmock.h>

#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace Hux::Zentro {
namespace {

TEST(DiscoveryTest, ReportsEachServerOnce) {
  engine::World world;
  const engine::time::FixedStep step{0.02f};
  const int port = Net::UdpSocket(20000).Port();  // Discovery will use the same port
  Discovery discovery("game");
  std::vector<std::string> found;
  discovery.On<Discovery::Server>("server", [&](const Discovery::Server& server) {
    found.push_back(server.Name + " " + server.Url);
    throw std::runtime_error("a listener failed");  // must not stop the search
  });
  discovery.Start();

  Net::UdpSocket servers(30000);
  const auto answer = [&](std::string_view text) {
    ASSERT_TRUE(servers.Send(engine::AsBytes(text), {"127.0.0.1", port}));
    world.RunFrames(3);
  };
  for (const std::string_view text :
       {R"({"name":"a"})", "no JSON", "[1]", R"({"name":"a","port":1})", R"({"name":"b","port":8090,"ssl":false})"}) {
    answer(text);
  }
  EXPECT_THAT(found, testing::ElementsAre("a https://127.0.0.1:443", "b http://127.0.0.1:8090"));
  discovery.Stop();
  answer(R"({"name":"c"})");
  EXPECT_EQ(found.size(), 2);
}

}  // namespace
}  // namespace Hux::Zentro
