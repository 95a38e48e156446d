/*
 * Runs InvitesManager against scripted backend replies and checks what its lists hold and which
 * events it fires. The fixture logs in with kData, so a test starts with the received invitation
 * "a", the received request "b" and the sent request "d". Tests change that state through push
 * messages or requests, then compare the ids in the lists or the events recorded in heard. Those
 * that expect a reply wait with Until before they check it.
 */
#include <gmock/gmock.h>

#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/social/InvitesManager.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The player's id is 7. Two players can accept a request for help, unless it has a limit of its own.
constexpr const char* kData = R"({"imri": 60, "invitesDB": {"alliance_join": {"inv": {"expiry": 500}, "req": {}},
                                                            "timer_help": {"req": {"max": 2, "max_accept": 2}}},
  "invites": [{"_id": "a", "c": "alliance_join", "t": "inv", "s_uid": 8, "o_id": "20000000001", "t_uids": [7]},
              {"_id": "b", "c": "timer_help", "t": "req", "s_uid": 9, "t_uids": [7, 8], "d": {"data": {"max": 1}}},
              {"_id": "c", "c": "friend_join", "t": "inv", "s_uid": 9, "t_uids": [7]}],
  "sentInvites": [{"_id": "d", "c": "timer_help", "t": "req", "s_uid": "7", "t_uids": [8, 9, 10]}]})";

struct InvitesTest : FixedRepliesTest {
  InvitesTest() {
    // Both the component and the login data must be set before Login, because the manager and its
    // first lists come from them.
    config.GameComponents = {CreateManager<InvitesManager>};
    loginData = JSON::Parse(kData);
    Login();
    invites = Hub::Find<InvitesManager>();
    // The handler keeps the pointer, not a copy of the text, so pass string literals. Entries look
    // like "added e".
    const auto record = [this](const char* what) {
      return [this, what](const InvitesManager::InvitePtr& invite) { heard.push_back(what + invite->id); };
    };
    // Attached after Login, so heard holds nothing from the login itself. Rejections are not
    // recorded.
    invites->OnInviteAdded += record("added ");
    invites->OnInviteAccepted += record("accepted ");
    invites->OnInviteRemoved += record("removed ");
    invites->OnInviteUpdated += record("updated ");
  }

  void Push(const char* message, const std::string& payload) { invites->Async(message, JSON::Parse(payload)); }
  static std::vector<std::string> Ids(const InvitesManager::Invites& list) {
    std::vector<std::string> ids;
    for (const auto& invite : list) ids.push_back(invite->id);
    return ids;
  }
  // Empties heard while returning it, so the next check sees only later events.
  std::vector<std::string> TakeHeard() { return std::exchange(heard, {}); }

  InvitesManager* invites = nullptr;
  std::vector<std::string> heard;
};

TEST_F(InvitesTest, AreSortedIntoLists) {
  EXPECT_THAT(Ids(invites->invites()), ElementsAre("a")) << "an invitation of an unknown category must be ignored";
  EXPECT_THAT(Ids(invites->requests()), ElementsAre("b"));
  // "d" arrives under sentInvites, but its type "req" puts it among the requests.
  EXPECT_THAT(Ids(invites->sentRequests()), ElementsAre("d"));
  EXPECT_EQ(invites->GetInvite("a")->GetMaxAccepts(), 1) << "everyone who was invited must be able to accept";
  // With two targets and a backend limit of 2, the result 1 can only come from the invite's own
  // data.
  EXPECT_EQ(invites->GetInvite("b")->GetMaxAccepts(), 1) << "the request's own limit must take precedence";
  // Three players were asked, so 2 must come from max_accept and not from the number of targets.
  EXPECT_EQ(invites->GetInvite("d")->GetMaxAccepts(), 2) << "a request without a limit must use the backend's";
  EXPECT_TRUE(invites->GetInvite("a")->IsToLocal());
  EXPECT_FALSE(invites->GetInvite("d")->IsToLocal());
  EXPECT_EQ(invites->GetInvite(Id(10))->id, "d");
}

TEST_F(InvitesTest, AreRemovedOnceEnoughPlayersHaveAnswered) {
  // Player 8's answer reaches the limit of 1, so the received request has no room left and goes.
  Push("ACCEPT", R"({"_id": "b", "c": "timer_help", "t": "req", "s_uid": 9, "t_uids": [7], "a": [8],
                     "d": {"data": {"max": 1}}})");
  EXPECT_THAT(TakeHeard(), ElementsAre("accepted b", "removed b"));
  Push("accept", R"({"_id": "d", "c": "timer_help", "t": "req", "s_uid": 7, "t_uids": [10], "a": [8, 9]})");
  EXPECT_THAT(TakeHeard(), ElementsAre("accepted d")) << "the player's own request must stay once it is fulfilled";
  EXPECT_TRUE(invites->GetInvite("d")->IsFulfilled());
  // No list holds "gone", so an event for it would show up in the next TakeHeard.
  Push("accept", R"({"_id": "gone", "c": "timer_help", "t": "req"})");
  // Losing target 10 only updates "d", whereas losing the player, whose id comes as text here,
  // removes "a".
  Push("remove-target", R"({"_id": "d", "target": 10})");
  Push("remove-target", R"({"_id": "a", "target": "7"})");
  EXPECT_THAT(TakeHeard(), ElementsAre("updated d", "removed a"));
  EXPECT_THAT(invites->invites(), IsEmpty());
  // Drops earlier log entries, so that the error check below covers the removal alone.
  log.Take();
  Push("remove", R"({"_id": "d"})");
  EXPECT_THAT(TakeHeard(), ElementsAre("removed d"));
  EXPECT_THAT(log.Take(engine::log::Level::Error), IsEmpty()) << "an id must be enough to remove an invite";
}

TEST_F(InvitesTest, AreRemovedOnlyIfTheBackendTakesTheAnswer) {
  ReplyWithError("/invites/accept", "full");
  // The refresh after the failed answer fails too, yet the callback must still receive "full"
  // rather than "busy".
  ReplyWithError("/invites/refresh", "busy");
  // Starts as "none" because an empty string means success.
  std::string answer = "none";
  invites->Accept("a", [&](const std::string& error, const std::string&, const Json&) { answer = error; });
  ASSERT_TRUE(Until(world, [&] { return answer != "none"; }));
  EXPECT_EQ(answer, "full");
  EXPECT_EQ(Calls("/invites/refresh").size(), 1u);
  EXPECT_THAT(Ids(invites->invites()), ElementsAre("a"));

  // Only ids marked true may go: "a" is removed and "b" stays. The unknown id must not stop the
  // answer for "a".
  Reply("/invites/accept", JSON::Parse(R"({"remove": {"a": true, "b": false}})"));
  invites->AcceptList({"a", "unknown"},
                      [&](const std::string& error, const std::string&, const Json&) { answer = error; });
  ASSERT_TRUE(Until(world, [&] { return answer.empty(); }));
  EXPECT_THAT(invites->invites(), IsEmpty());
  EXPECT_THAT(Ids(invites->requests()), ElementsAre("b"));
}

TEST_F(InvitesTest, AreRefreshedWhenTheAppReturns) {
  std::vector<std::string> shownIds;
  // Reads the list inside the event, which proves that it was already replaced when the event
  // fired. The reply has no invitesDB, so "g" is kept only if the categories from the login still
  // apply.
  invites->OnInvitesRefreshed += [&](const InvitesManager& now) { shownIds = Ids(now.requests()); };
  Reply("/invites/refresh", JSON::Parse(R"({"invites": [{"_id": "g", "c": "timer_help", "t": "req", "s_uid": 9}]})"));
  invites->OnEnteredForeground();
  ASSERT_TRUE(Until(world, [&] { return !shownIds.empty(); }));
  EXPECT_THAT(shownIds, ElementsAre("g"));
}

TEST_F(InvitesTest, ArePrunedBelowTheLimit) {
  for (const char* id : {"e", "f"}) {
    Push("req", std::string(R"({"c": "timer_help", "t": "req", "s_uid": 9, "_id": ")") + id + "\"}");
  }
  // The received requests are now b, e and f. With a max of 2, only the latest 2 - 1 = 1 stays,
  // which is "f". The sent list is counted separately, so its single entry survives.
  invites->PruneInvites("req", "timer_help");
  EXPECT_THAT(Ids(invites->requests()), ElementsAre("f"));
  EXPECT_THAT(Ids(invites->sentRequests()), ElementsAre("d"));
}

}  // namespace
}  // namespace Hux::Zentro
