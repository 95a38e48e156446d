/*
 * Checks that one player cannot flood another through the chat routes, by way of private rooms,
 * friendships or pushes. Backend state is set up directly, routes are called as different players,
 * and stored lists and pushes are then read back. The friends test is one long sequence: later
 * steps rely on the friendships and the clock that earlier steps leave.
 */
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

// Each private room also appears in the lists of its other members, so one player could flood them.
TEST_F(RoutesTest, PrivateRoomsAreLimited) {
  constexpr int kOther = 4, kAnother = 5;
  const auto talkTo = [&](int other) {
    return SendRequest("POST /chat_nox/createprivate", Json::Table({{"uids", Json::List({uid, other})}}));
  };
  // One short of the limit of 100, so one new room still opens and the next is refused.
  backend.SetState(uid, "roomsOpened", 99);
  EXPECT_TRUE(talkTo(kOther));
  EXPECT_FALSE(talkTo(kAnother));
  EXPECT_TRUE(talkTo(kOther)) << "an existing room must open even at the limit";
}

// The other player is not asked, so nobody may fill their list of friends, or their waiting pushes.
TEST_F(RoutesTest, StrangersCannotFloodAPlayer) {
  constexpr int kMaxFriends = 50;
  std::vector<std::int64_t> others;
  backend.Transact([&](Call& call) {
    for (int i = 0; i < kMaxFriends + 2; ++i) {
      others.push_back(Uid(call.players.Create(fmt::format("device {}", i), "d")));
    }
    call.players.BeginSession(call.players.Find(uid));
  });
  // Calls the handler with a chosen player as the caller, so that strangers can act too. Success
  // means that the handler set no error.
  const auto change = [&](const char* how, std::int64_t who, std::int64_t target) {
    bool hasSucceeded = false;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(who);
      call.data = Json::Table({{"target", target}});
      Routes::Find(fmt::format("POST /chat/{}Friend", how))->handler(call);
      hasSucceeded = call.error.IsNull();
    });
    return hasSucceeded;
  };
  const auto countPushes = [&] {
    std::size_t count = 0;
    backend.Transact([&](Call& call) {
      count = static_cast<std::size_t>(std::ranges::count(call.players.Pushes(uid), "add-friend",
                                                          [](const Json& push) { return push["message"].Text(); }));
    });
    return count;
  };
  // The removal makes the next invitation a new one. Of these 100 invitations, only 50 may cause a
  // push.
  for (int i = 0; i < 100; ++i) {
    change("invite", others[0], uid);
    change("remove", others[0], uid);
  }
  EXPECT_EQ(countPushes(), 50u);
  backend.AddTime(86400);
  backend.Transact([&](Call& call) { call.players.BeginSession(call.players.Find(uid)); });
  EXPECT_TRUE(change("invite", others[0], uid)) << "the limit must be for one day";
  EXPECT_TRUE(change("invite", others[0], uid)) << "adding a friend again must change nothing";
  EXPECT_EQ(countPushes(), 1u);

  // Starts at 1, as others[0] is a friend already: 1 + 49 fills the list of 50.
  for (int i = 1; i < kMaxFriends; ++i) ASSERT_TRUE(change("invite", others[i], uid));
  EXPECT_FALSE(change("invite", others[kMaxFriends], uid)) << "strangers must not replace friends";
  // The player's own invitation works even with a full list. It pushes out others[0], the earliest
  // friend, so the size stays 50.
  EXPECT_TRUE(change("invite", uid, others[kMaxFriends + 1]));
  EXPECT_EQ(backend.State(uid)["friends"].Size(), 50u);
  EXPECT_EQ(backend.State(others[0])["friends"].Size(), 0u)
      << "a friend who is removed to make room must no longer list the player";
}

}  // namespace
}  // namespace standins
