#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

// All in a room have it in their lists, whoever has opened it.
TEST_F(RoutesTest, NobodyOpensRoomsWithoutEnd) {
  constexpr int kPerson = 4, kAnother = 5;
  const auto talkTo = [&](int person) {
    return Ask("POST /chat_nox/createprivate", Json::Table({{"uids", Json::List({uid, person})}}));
  };
  backend.SetState(uid, "roomsOpened", 99);
  EXPECT_TRUE(talkTo(kPerson));
  EXPECT_FALSE(talkTo(kAnother));
  EXPECT_TRUE(talkTo(kPerson)) << "it is there already";
}

}  // namespace
}  // namespace standins
