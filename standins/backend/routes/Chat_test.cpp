#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

// Each private room also appears in the lists of the others in it, so one player could flood them.
TEST_F(RoutesTest, PrivateRoomsAreLimited) {
  constexpr int kPerson = 4, kAnother = 5;
  const auto talkTo = [&](int person) {
    return Ask("POST /chat_nox/createprivate", Json::Table({{"uids", Json::List({uid, person})}}));
  };
  backend.SetState(uid, "roomsOpened", 99);
  EXPECT_TRUE(talkTo(kPerson));
  EXPECT_FALSE(talkTo(kAnother));
  EXPECT_TRUE(talkTo(kPerson)) << "an existing room must open even at the limit";
}

}  // namespace
}  // namespace standins
