/*
 * Opens the commander windows against a small set of rules and reads their labels, as a player
 * would see them. The fixture gives the player one commander; the tests then push new records
 * through CommanderManager or change item counts, and expect a window that is already open to
 * follow. Windows need Settle or some frames before their parts are checked, since values appear
 * and count up over time.
 */
#include <gmock/gmock.h>

#include "client/army/commanders/CommanderInfoWindow2.h"
#include "client/army/commanders/CommanderInfoWindow3.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/core/data/JSON.h"
#include "client/fx/FloatingTextManager.h"
#include "client/region/BaseManager.h"
#include "client/rules/data/DataForTest.h"
#include "client/session/PlayerDataManager.h"
#include "client/ui/items/PlayerGoodsTest.h"

namespace {

using Hux::Util::FindComponent;
using Hux::Util::GetObjectExactMatch;

// The player has Ada, who ranks up with shards, but not Bo.
struct CommanderWindowsTest : PlayerGoodsTest {
  // The rules are a data member, so they are loaded before this body runs, although they are
  // declared further down. The records pushed here can therefore refer to them.
  CommanderWindowsTest() {
    Hux::Zentro::Hub& hub = *Hux::Zentro::Hub::Instance();
    hub.AddManager<BaseManager>()->Async("baseUpdated", Hux::JSON::Parse(R"({"baseId": "b1"})"));
    hub.AddManager<PlayerDataManager>()->Async("updatePlayerData", Hux::JSON::Parse("{}"));
    // Level 2 gives Ada a moveSpeed of 10, and she starts without any shards.
    Push(R"([{"_id": "1", "commanderId": "ada", "rank": 1, "trainingLevel": 1, "level": 2}])");
  }
  static void Push(const char* records) {
    Hux::Zentro::Hub::Find<CommanderManager>()->Async("update", Hux::JSON::Parse(records));
  }
  // A part that does not exist counts as not seen, just like a hidden one. A misspelled name would
  // therefore satisfy EXPECT_FALSE.
  static bool IsSeen(engine::SceneObject& window, const char* part) {
    const auto* object = GetObjectExactMatch(&window, part);
    return object && object->IsActiveInHierarchy();
  }

  // Each level has its own moveSpeed, so a label's number tells which level it was read from. A
  // rank record holds the cost of leaving that rank: ada2 is what Ada pays at rank 2, and she has
  // no record for rank 3. Its requiredCmdrTraining of 1 is what RankWaitsForTraining relies on.
  const DataForTest rules{{"Items.json", R"({"shrd_ada": {"id": "shrd_ada"}, "shrd_bo": {"id": "shrd_bo"}})"},
                          {"Commanders.json", R"({
        "ada": {"id": "ada", "visible": true, "classId": "Scout",
                "talents": [{"talentId": "swift", "unlockLevel": 1}]},
        "bo": {"id": "bo", "visible": true, "classId": "Scout"}})"},
                          {"CommanderClasses.json",
                           R"({"Scout": {"id": "Scout", "icon": "icn_attack_01", "displayStats": ["moveSpeed"]}})"},
                          {"CommanderLevels.json", R"({
        "s2": {"id": "s2", "level": 2, "classId": "Scout", "stats": {"moveSpeed": 10}},
        "s3": {"id": "s3", "level": 3, "classId": "Scout", "stats": {"moveSpeed": 20}},
        "s4": {"id": "s4", "level": 4, "classId": "Scout", "stats": {"moveSpeed": 30}}})"},
                          {"CommanderRanks.json", R"({
        "ada1": {"id": "ada1", "commanderId": "ada", "level": 1,
                 "costData": [{"type": "inv", "data": "shrd_ada", "quantity": 5}]},
        "ada2": {"id": "ada2", "commanderId": "ada", "level": 2,
                 "requiredCmdrTraining": 1, "costData": [{"type": "inv", "data": "shrd_ada", "quantity": 9}]},
        "bo0": {"id": "bo0", "commanderId": "bo", "costData": [{"type": "inv", "data": "shrd_bo", "quantity": 30}]}})"},
                          {"CommanderTalents.json", R"({"swift1": {"id": "swift1", "talentId": "swift", "rank": 1}})"}};
};

TEST_F(CommanderWindowsTest, NextLevelStatsShowAgainAfterLevelUp) {
  const auto info = CommanderInfoWindow2::Open("ada");
  Settle();
  // The row is looked up once and used across the level-up, so the window has to update it in
  // place.
  engine::SceneObject& row = *GetObjectExactMatch(&info->window->Owner(), "CommanderInfoRow1");
  EXPECT_EQ(TextOf(row, "Label1"), "10");
  EXPECT_FALSE(IsSeen(row, "Label2")) << "the next level's value must stay hidden while shards are missing";

  Push(R"([{"_id": "1", "commanderId": "ada", "rank": 2, "trainingLevel": 1, "level": 3}])");
  game.RunFrames(300);  // the value counts up, and pops
  EXPECT_EQ(TextOf(row, "Label1"), "20");
  EXPECT_EQ(TextOf(info->window->Owner(), "LevelNumLabel"), "3");
  // Exactly the 9 shards that ada2 asks for at rank 2, so the next level becomes affordable and
  // its value, 30 for level 4, appears.
  SetItemCount("shrd_ada", 9);
  game.RunFrames(30);
  ASSERT_TRUE(IsSeen(row, "Label2"));
  const auto* next = FindComponent<toolkit::Label>(&row, "Label2");
  EXPECT_EQ(next->Text(), "30");
  // Full opacity shows that the label is completely visible again after the animation of the
  // level-up.
  EXPECT_EQ(next->Alpha(), 1);
  EXPECT_NE(next->GetColor(), engine::Color(1)) << "the next level's value must keep the color of its template";
  EXPECT_TRUE(StopsAllocating());
}

TEST_F(CommanderWindowsTest, RankWaitsForTraining) {
  FloatingTextManager::Initialize();
  // The refusal is read from the floating text, so its manager must exist before the button is
  // clicked.
  ASSERT_TRUE(Until([] { return FloatingTextManager::Instance(); }));
  // With 9 shards the cost of ada2 is covered, which leaves the training, 0 instead of 1, as the
  // one thing missing.
  Push(R"([{"_id": "1", "commanderId": "ada", "rank": 2, "trainingLevel": 0, "level": 2}])");
  SetItemCount("shrd_ada", 9);
  const auto info = CommanderInfoWindow2::Open("ada");
  Settle();
  engine::SceneObject& window = info->window->Owner();
  EXPECT_FALSE(IsSeen(*GetObjectExactMatch(&window, "CommanderInfoRow1"), "Label2"))
      << "the next level's value must stay hidden while training is missing";
  FindComponent<CTAButton>(&window, "CTAButtonContainer2")->TriggerOnClick();
  EXPECT_EQ(CommanderUtils::GetCommanderData("ada")->rank, 2);
  EXPECT_EQ(FindComponent<toolkit::Label>(FloatingTextManager::Instance()->GetContainer())->Text(),
            "Raise the training to 1 first.");

  // The rules have neither a rank record for Ada at rank 3 nor a level above 4, so there is
  // nothing left to raise.
  Push(R"([{"_id": "1", "commanderId": "ada", "rank": 3, "trainingLevel": 1, "level": 4}])");
  EXPECT_EQ(TextOf(window, "LevelUpLabel"), "Highest level");
}

TEST_F(CommanderWindowsTest, OpenWindowSwitchesToRequestedCommander) {
  const auto levels = CommanderInfoWindow2::Open("ada");
  Settle();
  // Opening the window again must return the same handle and change its commander, not stack a
  // second window.
  EXPECT_EQ(CommanderInfoWindow2::Open("bo"), levels);
  EXPECT_EQ(TextOf(levels->window->Owner(), "LevelUpLabel"), "Unlock");
  // Bo gets a record of his own and Ada keeps hers, as the check for her level 2 below shows.
  Push(R"([{"_id": "2", "commanderId": "bo", "trainingLevel": 1, "level": 1}])");
  EXPECT_EQ(TextOf(levels->window->Owner(), "LevelNumLabel"), "1") << "the open window must follow the unlock";

  CommanderInfoWindow3::CommanderIds = {"bo", "ada"};
  const auto details = CommanderInfoWindow3::Open("ada");
  Settle();
  EXPECT_EQ(TextOf(details->window->Owner(), "CommanderLevelLabel"), "2");
  EXPECT_TRUE(IsSeen(details->window->Owner(), "TalentName"));
  // Changes the order while the window is open. Bo now comes right after Ada, so one tap on the
  // right arrow has to lead to him.
  CommanderInfoWindow3::CommanderIds = {"ada", "bo"};  // the list has been sorted again
  TapOn(*GetObjectExactMatch(&details->window->Owner(), "NavRight"));
  EXPECT_EQ(details->initData->data.GetIf<CommanderInfoWindow3::InitInfo>()->commanderId, "bo");
  EXPECT_EQ(TextOf(details->window->Owner(), "CommanderLevelLabel"), "1");
  // The list is static and outlives the test, so it is emptied for the tests that follow.
  CommanderInfoWindow3::CommanderIds.clear();
}

}  // namespace
