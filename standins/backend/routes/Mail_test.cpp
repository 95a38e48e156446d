#include "standins/backend/routes/Mail.h"

#include <algorithm>

#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

TEST_F(RoutesTest, MailIsNotPushedOnceTheInboxIncludesIt) {
  Connect();
  const auto countPushes = [&] {
    std::ptrdiff_t count = 0;
    backend.Transact([&](Call& call) {
      count = std::ranges::count(call.players.Pushes(uid), "new_message",
                                 [](const Json& push) { return push["message"].Text(); });
    });
    return count;
  };
  backend.Transact([&](Call& call) { SendMail(call, uid, Json::Table({{"mtype", "mass_basic"}, {"subject", "S"}})); });
  EXPECT_EQ(countPushes(), 1);
  ASSERT_TRUE(SendRequest("DATA message", {}));
  EXPECT_EQ(countPushes(), 0);
}

}  // namespace
}  // namespace standins
