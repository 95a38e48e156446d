/*
 * Checks how the player's record follows logins, fetches, pushes and a switch of the faction. The
 * fixture's listeners write each event they hear as a short line into `heard`, in order of
 * arrival. A test causes some events, then Take hands over the lines and empties the list for the
 * next step. Login data and replies have to be prepared before the call that uses them.
 */
#include "client/session/PlayerDataManager.h"

#include <gmock/gmock.h>

#include "client/progression/quests/model/QuestUtils.h"
#include "client/rules/world/ContinentData.h"
#include "client/session/PlayerTest.h"

namespace {

using testing::ElementsAre;

struct PlayerDataTest : PlayerTest {
  PlayerDataTest() {
    QuestUtils::OnQuestProgress = [this](const std::string& quest, const std::string& need, std::int32_t,
                                         std::int32_t by) {
      heard.push_back(fmt::format("{} {} {}", quest, need, by));
    };
  }
  // The hook isn't part of the fixture but captures its pointer, so it must be emptied before the
  // fixture is gone.
  ~PlayerDataTest() override { QuestUtils::OnQuestProgress = {}; }

  // Listeners are attached after the login, so `heard` doesn't contain events from the login
  // itself.
  void Begin() {
    Login();
    players = &Of<PlayerDataManager>();
    players->OnPlayerDataChanged = [this](const auto& record) {
      heard.push_back(fmt::format("changed {}", record->hcl));
    };
    players->onQuestComplete = [this](const std::string& quest) { heard.push_back("done " + quest); };
    players->onDoUnlock = [this](const std::string& unlock) { heard.push_back("unlock " + unlock); };
    players->onConsumableBuffDataUpdated = [this] { heard.push_back("buffs"); };
  }
  void Push(const char* message, const char* payload) { players->Async(message, Hux::JSON::Parse(payload)); }
  std::vector<std::string> Take() { return std::exchange(heard, {}); }

  PlayerDataManager* players = nullptr;
  std::vector<std::string> heard;
};

TEST_F(PlayerDataTest, DataComesWithTheLoginOrIsFetched) {
  Login();
  EXPECT_TRUE(Calls("/player/fetch").empty());
  EXPECT_EQ(Of<PlayerDataManager>().Data()->hcl, 3);
  // Without this section, Connect has to fetch the record.
  loginData.Remove("playerData");
  ReplyWithError("/player/fetch", "^Not now.");
  Login();
  EXPECT_EQ(Calls("/player/fetch").size(), 1u);
  EXPECT_EQ(Of<PlayerDataManager>().Data()->hcl, 3) << "a refused fetch must keep the known data";
  Reply("/player/fetch", Hux::JSON::Parse(R"({"hcl": 5})"));
  Login();
  EXPECT_EQ(Of<PlayerDataManager>().Data()->hcl, 5);
}

TEST_F(PlayerDataTest, NextPlayerDoesNotSeeTheDataOfThePreviousOne) {
  Login();
  Hub::Instance()->Logout();
  world.RunFrames(3);
  // The new id makes Connect drop the old record. The refused fetch brings no other, which leaves
  // null.
  uid = 8;
  loginData.Remove("playerData");
  loginData.Remove("res");
  ReplyWithError("/player/fetch", "^Not now.");
  Login();
  EXPECT_EQ(Of<PlayerDataManager>().Data(), nullptr);
  EXPECT_EQ(Of<Hux::Zentro::ResourcesManager>().GetAmount("hc"), 0);
}

TEST_F(PlayerDataTest, PushesUpdateTheData) {
  Begin();
  // Keeps the old record alive across the push, to show that the replacement leaves its level at
  // 3.
  const PlayerDataManager::Record before = players->Data();
  Push("updatePlayerData", R"({"hcl": 6})");
  EXPECT_THAT(Take(), ElementsAre("changed 6"));
  EXPECT_EQ(before->hcl, 3);
  Push("questUpdated", R"({"questIds": ["a", "b"], "reqNames": ["wood", "sc"]})");
  // Tests two rules at once: the changed record is announced before the progress, and a delta of
  // 2.7 counts as 2.
  Push("questUpdated", R"({"questIds": ["a"], "reqNames": ["wood"], "deltas": [2.7], "playerData": {"hcl": 7}})");
  EXPECT_THAT(Take(), ElementsAre("a wood 1", "b sc 1", "changed 7", "a wood 2"));
  Push("questCompleted", R"({"questId": "a", "playerData": {"hcl": 8}})");
  // An empty id must notify nobody. The push before it also stored level 8 without a "changed 8",
  // so one line is expected.
  Push("questCompleted", R"({"questId": ""})");
  EXPECT_THAT(Take(), ElementsAre("done a"));
  EXPECT_EQ(players->Data()->hcl, 8);
  Push("newUnlock", R"({"unlocks": ["x", "y"], "unlockId": "y"})");
  Push("updateUnits", R"({"unitData": {"axe": {"rank": 3}}})");
  Push("updateActiveConsumables", R"({"free": [{"slot": 1, "id": "potion"}]})");
  // The level comes as text and must be read as the number 12. The empty push after it must leave
  // that 12 alone.
  Push("updateHighestCommanderLevel", R"({"level": "12"})");
  Push("updateHighestCommanderLevel", "{}");
  Push("updateECD", R"({"st": {"ts": 5, "count": 2}})");
  // Of these pushes, only the unlock and the temporary items reach a listener of the fixture. The
  // others are checked through the record below.
  EXPECT_THAT(Take(), ElementsAre("unlock y", "buffs"));
  EXPECT_THAT(players->Data()->unlocks, ElementsAre("x", "y"));
  EXPECT_EQ(players->Data()->ud.At("axe").rank, 3);
  EXPECT_EQ(players->Data()->acb.free.at(0).id, "potion");
  EXPECT_EQ(players->Data()->hcl, 12);
  EXPECT_EQ(players->Data()->ecd.At("st").count, 2);
}

TEST_F(PlayerDataTest, PushBeforeTheLoginChangesNothing) {
  // This manager has never connected, so it has no record that the level could be written to.
  PlayerDataManager early;
  early.Async("updateHighestCommanderLevel", Hux::JSON::Parse(R"({"level": 2})"));
  EXPECT_EQ(early.Data(), nullptr);
}

TEST_F(PlayerDataTest, SwitchesTheFaction) {
  Begin();
  const auto change = [this] {
    players->SwitchFaction("Kovant", "NUE", "nue", [this](const std::string& error, const auto* continent) {
      heard.push_back(continent ? fmt::format("{} {} {}", continent->cid, continent->userEntities.size(),
                                              continent->activeRallies.size())
                                : error);
    });
    // The reply doesn't arrive within the call, so the world runs until the callback has added its
    // line.
    EXPECT_TRUE(Until(world, [&] { return !heard.empty(); }));
  };
  // The entities come as a string that itself contains JSON. It holds a list of one, hence the 1
  // in the expected line.
  Reply("/player/switch_faction",
        Hux::JSON::Parse(R"({"cid": "c2", "userEntities": "[{\"eid\": \"B\"}]", "activeRallies": ""})"));
  change();
  EXPECT_THAT(Take(), ElementsAre("c2 1 0"));
  ReplyWithError("/player/switch_faction", "^Later.");
  change();
  // A failure passes null for the continent, so the error is recorded. The caret of the prepared
  // reply isn't part of the text.
  EXPECT_THAT(Take(), ElementsAre("Later."));
}

}  // namespace
