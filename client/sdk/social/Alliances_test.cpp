/*
 * Runs AlliancesManager against prepared replies and push messages, and checks both the resulting
 * DB and the events that listeners hear. The fixture logs in without an alliance and records
 * events as short texts in `heard`. Tests that need an alliance call Join first, which also
 * empties that record, so that what they compare afterwards stems from their own steps.
 */
#include <gmock/gmock.h>

#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/social/AlliancesManager.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The uid does not fit into 32 bits and equals kAid. One requirement is a number and one a text,
// so that both forms are read.
constexpr const char* kReeds = R"({"uid": "20000000001", "tag": "REED", "name": "Reeds", "count": 3, "pubType": "p",
  "kickedMembers": {"55": 1}, "mjr": [{"path": "gamestats.pcs", "val": 500}, {"path": "odd", "val": "2.5"}],
  "res": {"xp": {"v": 70}}})";
// Uid 7 is the local player. The ids come as a number and as text, "nobody" must be skipped, and
// Cy has a rank that kRules lacks.
constexpr const char* kMembers = R"([
  {"uid": 7, "name": "Ana", "rank": "officer", "stats": {"lvl": 5, "pcs": 3}, "login_time_last": 100},
  {"uid": "8", "name": "Bo", "rank": "leader", "stats": {"pcs": 4}},
  "nobody",
  {"uid": 9, "name": "Cy", "rank": "stranger", "stats": {"lvl": 2}}])";
// The gaps are deliberate test data: there is no minimum length for a name search, "recruit" has
// no entitlements, and "c" has no displayOrder.
constexpr const char* kRules = R"({"name_min_len": 3, "tag_min_search_len": 1, "ranks": {
    "leader": {"value": 4, "entitlements": ["ownership", "kick"]},
    "officer": {"value": 3, "max": 5, "entitlements": ["officers_chat"]}, "recruit": {"value": 1}},
  "pubTypes": {"c": {"text": "Closed", "pub": false, "allowRequests": false}, "p": {"pub": false, "displayOrder": 2},
               "o": {"text": "Open", "displayOrder": 1}}})";

struct AlliancesTest : FixedRepliesTest {
  AlliancesTest() {
    config.GameComponents = {CreateManager<AlliancesManager>};
    // The login brings the rules but no alliance, so tests start outside one while ranks can
    // already be applied.
    loginData = Json::Table({{"alliance", Json::Table({{"config", JSON::Parse(kRules)}})}});
    Login();
    alliances = AlliancesManager::Instance();
    // Writes the event and the alliance's tag, such as "left REED", or just "changed" if the
    // alliance is null.
    const auto record = [this](const char* what) {
      return [this, what](const AlliancesManager::AlliancePtr& alliance) {
        heard.push_back(std::string(what) + (alliance ? " " + alliance->tag : ""));
      };
    };
    alliances->OnLocalUserChangedAlliance += record("changed");
    alliances->OnLocalUserLeft += record("left");
    alliances->OnLocalUserKicked += record("kicked");
    alliances->OnLocalUserAllianceUpdated += record("updated");
    alliances->OnLocalUserAllianceLevelUp += record("level");
    alliances->OnLocalUserPromoted += record("promoted");
    // Writes the event and the member's name, or "somebody" if the member is null.
    const auto hearOf = [this](const char* what) {
      return [this, what](const Alliance::Member& member, const AlliancesManager::AlliancePtr&) {
        heard.push_back(std::string(what) + " " + (member ? member->name : "somebody"));
      };
    };
    alliances->OnMemberJoined += hearOf("joined");
    alliances->OnMemberKicked += hearOf("kicked");
    alliances->OnMemberPromoted += hearOf("promoted");
    alliances->OnMemberUpdated += hearOf("updated");
  }

  static Json WithMembers() {
    return Json::Table({{"alliance", JSON::Parse(kReeds)}, {"members", JSON::Parse(kMembers)}, {"amri", 60}});
  }
  // The tests look at the outcome directly afterwards, so they count on the handler having run
  // when this returns.
  void Push(const char* message, const std::string& payload) { alliances->Async(message, JSON::Parse(payload)); }
  void Join() {
    Reply("/alliances/join", WithMembers());
    // Success is the empty string, so the variable starts with another text; after an error it
    // would never become empty and the wait would fail.
    std::string answer = "none";
    alliances->JoinAlliance(kAid, [&](const std::string& error, const AlliancesDB&) { answer = error; });
    ASSERT_TRUE(Until(world, [&] { return answer.empty(); }));
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("changed REED"));
  }
  // Needs a current alliance. The names come in the alliance's own order, which the tests compare
  // too.
  std::vector<std::string> Members() const {
    std::vector<std::string> names;
    for (const auto& member : alliances->DB.currentAlliance->members()) names.push_back(member->name);
    return names;
  }

  static constexpr std::int64_t kAid = 20'000'000'001;
  AlliancesManager* alliances = nullptr;
  std::vector<std::string> heard;
};

TEST_F(AlliancesTest, KnowTheirMembersAndRanks) {
  Join();
  const Alliance& reeds = *alliances->DB.currentAlliance;
  EXPECT_THAT(Members(), ElementsAre("Ana", "Bo", "Cy"));
  EXPECT_EQ(reeds.GetLocalMember()->name, "Ana");
  EXPECT_EQ(reeds.GetOfficerRoomName(), "20000000001o");
  // This object is built from kReeds alone, so it has no members and the local player is not in
  // it.
  EXPECT_EQ(Alliance(JSON::Parse(kReeds)).GetChatRoomName(), "") << "only members must get the alliance's chat room";
  EXPECT_TRUE(reeds.GetMember(8)->IsOwner());
  EXPECT_FALSE(reeds.GetMember(9)->HasEntitlement("kick")) << "an unknown rank must have no entitlements";
  EXPECT_TRUE(reeds.HasUserBeenKicked("55"));
  // "55" was kicked; its first digit alone must not match.
  EXPECT_FALSE(reeds.HasUserBeenKicked("5"));
  EXPECT_TRUE(reeds.aveTog);
  EXPECT_EQ(reeds.resourcesStatus.GetAmount("xp"), 70);
  // Ana has 3 and Bo 4, which averages 3.5 and is expected as 3. Counting Cy, who has no such
  // value, would give 7 / 3 and thus 2.
  EXPECT_EQ(reeds.GetAverageStatInt("pcs", 1), 3);
  EXPECT_EQ(reeds.GetAverageStatInt("pcs", 6), 0);
  EXPECT_EQ(reeds.GetMemberCount(1, ""), 3);
  EXPECT_EQ(reeds.GetMemberCount(2, "pcs"), 1);
  // 499 misses the required 500 and 500 just meets it. A path without a requirement accepts any
  // value, even -5.
  for (const auto& [path, own, isEnough] : std::initializer_list<std::tuple<const char*, int, bool>>{
           {"gamestats.pcs", 499, false}, {"gamestats.pcs", 500, true}, {"odd", 2, true}, {"other", -5, true}}) {
    EXPECT_EQ(reeds.CheckMemberJoinRequirementsGTE(path, own), isEnough) << path << own;
  }
}

TEST_F(AlliancesTest, HaveRulesFromTheBackend) {
  const AlliancesDB& db = alliances->DB;
  EXPECT_EQ(db.config->name_min_search_len, 3) << "the minimum length for a search must default to that of names";
  EXPECT_EQ(db.config->tag_min_search_len, 1);
  EXPECT_EQ(db.config->membership_max, 1);
  std::vector<std::string> types;
  for (const AlliancePubType& type : db.config->GetPubTypes()) types.push_back(type.id);
  // Sorted by displayOrder: "o" has 1, "p" has 2, and "c", which has none, comes last.
  EXPECT_THAT(types, ElementsAre("o", "p", "c"));
  // The values go from 1 to 3, so the next rank is the next existing one and not value + 1.
  EXPECT_EQ(db.GetNextRank(*db.GetRank("recruit"))->name, "officer");
  EXPECT_EQ(db.GetPreviousRank(*db.GetRank("recruit")), nullptr);
  const Alliance closed(JSON::Parse(R"({"pubType": "c"})"));
  EXPECT_FALSE(closed.IsPublic() || closed.AllowsRequests());

  // The second document replaces texts of the first, "Leader" by "Head", but must not add a public
  // type that the first one lacks.
  const AlliancesConfig priced(
      JSON::Parse(R"({"ranks": {"leader": {"loc": "Leader"}}})"),
      JSON::Parse(R"({"ranks": {"leader": {"loc": "Head"}, "odd": {}}, "pubTypes": {"odd": {"loc": "Odd"}},
                      "createCost": {"item": "x", "redeemers": [{"t": "res", "d": "hc", "q": 5}, 3]}})"));
  EXPECT_EQ(priced.ranks.at(0).localizedName, "Head");
  EXPECT_EQ(priced.createCostItem, "");
  EXPECT_THAT(priced.pubTypes, IsEmpty());
}

TEST_F(AlliancesTest, IgnoreASecondJoinRequest) {
  // Holding the replies keeps the first request pending while the second is made.
  HoldReplies("/alliances/join");
  int answers = 0;
  const AlliancesManager::Callback count = [&](const std::string&, const AlliancesDB&) { ++answers; };
  ReplyWithError("/alliances/join", "full");
  alliances->JoinAlliance(kAid, count);
  alliances->SwitchAlliance(kAid, count);
  // The callback has run once, for SwitchAlliance; the answer to JoinAlliance is still held back.
  EXPECT_EQ(answers, 1) << "only the second request must be answered immediately";
  HoldReplies("");
  ASSERT_TRUE(Until(world, [&] { return answers > 1; }));
  EXPECT_EQ(Calls("/alliances/join").size(), 1u);
  EXPECT_THAT(heard, IsEmpty());
  // Joining must work again after the refusal, which shows that the pending state was reset.
  Join();
}

TEST_F(AlliancesTest, StayUnchangedIfTheBackendRefuses) {
  Join();
  // Both refused requests refresh the alliance before they report their error, so this reply is
  // needed as well.
  Reply("/alliances/refresh", WithMembers());
  ReplyWithError("/alliances/kick", "no_right");
  ReplyWithError("/alliances/leave", "in_rally");
  std::vector<std::string> errors;
  alliances->KickMember(8, [&](const std::string& error, const std::string& text, const AlliancesDB&) {
    errors.push_back(error + text);
  });
  alliances->LeaveAlliance([&](const std::string& error, const AlliancesDB&) { errors.push_back(error); });
  ASSERT_TRUE(Until(world, [&] { return errors.size() == 2; }));
  EXPECT_THAT(errors, ElementsAre("no_right", "in_rally"));
  EXPECT_EQ(Calls("/alliances/refresh").size(), 2u) << "each refusal must refresh the alliance";
  EXPECT_THAT(Members(), ElementsAre("Ana", "Bo", "Cy"));
  // The refreshed alliance has the same id, so no change of alliance may be reported.
  EXPECT_THAT(heard, IsEmpty());
}

TEST_F(AlliancesTest, ReportLeavingOnce) {
  Join();
  bool isOver = false;
  alliances->LeaveAlliance([&](const std::string&, const AlliancesDB&) { isOver = true; });
  ASSERT_TRUE(Until(world, [&] { return isOver; }));
  // The response has already cleared the alliance, so this message finds none and must not cause a
  // second "left REED".
  Push("leave", R"({"aid": 20000000001, "member": {"uid": 7}})");
  EXPECT_THAT(heard, ElementsAre("left REED"));
  EXPECT_FALSE(alliances->DB.IsInAlliance());
}

TEST_F(AlliancesTest, FollowPushMessages) {
  Join();
  // Kept to check at the end that a promotion changes this object instead of replacing it.
  const Alliance::Member bo = alliances->DB.currentAlliance->GetMember(8);
  struct News {
    const char *message, *payload;
    std::vector<std::string> heard, members;
  };
  // The member lists expected after a row: all at the start, more once Di has joined, less once Cy
  // has been kicked. Each row builds on the state that the rows before it left, so their order
  // matters. The first message is in capitals and must be handled like "join".
  const std::vector<std::string> all{"Ana", "Bo", "Cy"}, more{"Ana", "Bo", "Cy", "Di"}, less{"Ana", "Bo", "Di"};
  const News news[] = {
      {"JOIN", R"({"member": {"uid": 10, "name": "Di"}})", {"joined Di"}, more},
      {"join", R"({"member": {"uid": 10, "name": "Di"}})", {"joined Di"}, more},  // already known from a response
      {"leave", R"({"aid": 5, "member": {"uid": 10}})", {}, more},
      {"kick", R"({"member": {"uid": 9}})", {"kicked Cy"}, less},
      {"promote", R"({"member": {"uid": 8, "name": "Bo", "rank": "officer"}})", {"promoted Bo"}, less},
      {"promote", R"({"member": {"uid": 7, "name": "Ana", "rank": "leader"}})", {"promoted REED"}, less},
      {"promote", R"({"member": {"uid": 99}})", {}, less},
      {"member-updated", R"({"member": {"uid": 99, "name": "Ed"}})", {"updated Ed"}, less},
      {"update", R"({"alliance": {"uid": 20000000001}})", {"updated REED"}, less},  // invalid, because it has no tag
      {"level-up", R"({"alliance": {"uid": 20000000001, "tag": "WEED"}})", {"updated WEED", "level WEED"}, less},
      {"update", "3", {"updated WEED"}, less},
  };
  for (const News& each : news) {
    Push(each.message, each.payload);
    // Emptying the record here keeps the events of one row out of the next.
    EXPECT_EQ(std::exchange(heard, {}), each.heard) << each.message << each.payload;
    EXPECT_EQ(Members(), each.members) << each.message << each.payload;
  }
  EXPECT_EQ(alliances->DB.currentAlliance->GetMember(8), bo) << "a promotion must update the same member object";
  // Bo was a leader, whose entitlements in kRules do not include this one, so it shows that the
  // ranks were applied again after his promotion to officer.
  EXPECT_TRUE(bo->HasEntitlement("officers_chat"));
  // Uid 7 is the local player: the first event still has the alliance, by now renamed to WEED, and
  // the second has none.
  Push("kick", R"({"member": {"uid": 7}})");
  EXPECT_THAT(heard, ElementsAre("kicked WEED", "changed"));
}

TEST_F(AlliancesTest, RecommendationsAreFetchedOnlyOnce) {
  Reply("/alliances/find-recommended",
        Json::Table({{"alliances", Json::List({JSON::Parse(kReeds)})}, {"expiry", Time::Now() + 1000}}));
  int answers = 0;
  const AlliancesManager::Callback count = [&](const std::string& error, const AlliancesDB& db) {
    EXPECT_EQ(error, "");
    // Adds the number of recommendations, which is 1 per call here; an empty result would leave
    // the count unchanged and the wait would fail.
    answers += static_cast<int>(db.recommendedResults.size());
  };
  // The first round asks the backend. The second finds the same faction and cid with an expiry
  // 1000 seconds ahead and is answered from DB.
  for (const int expected : {1, 2}) {
    alliances->FindRecommendedAlliances("Tehlani", "c1", count);
    ASSERT_TRUE(Until(world, [&] { return answers == expected; }));
  }
  EXPECT_EQ(Calls("/alliances/find-recommended").size(), 1u);
  Reply("/alliances/details", WithMembers());
  // The recommended alliance was built without members. The details bring three, and GetAlliance
  // must then return the complete one.
  alliances->GetAllianceDetails(kAid, count);
  ASSERT_TRUE(Until(world, [&] { return answers == 3; }));
  EXPECT_EQ(alliances->DB.GetAlliance(kAid)->members().size(), 3u) << "details must update the alliance found earlier";
  EXPECT_TRUE(alliances->DB.GetAlliance(kAid)->GetMember(8)->IsOwner());
}

}  // namespace
}  // namespace Hux::Zentro
