/*
 * Checks the commander rules and the manager without any window: stats, talents, payments,
 * recovery and the order in which commanders are offered. The fixture fills the login data first,
 * and SetUp then logs in with it, so each test starts from the same two owned commanders. Tests
 * change the live records directly or push new ones, and prepared server replies stand for success
 * or refusal. Since replies arrive later, such tests wait for a callback or a state before their
 * last checks.
 */
#include <gmock/gmock.h>

#include "client/army/CommanderManager.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/core/runtime/Time.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/LocalizerForTest.h"
#include "client/rules/world/ContinentForTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerTest.h"
#include "client/world/data/ClientContinentForTest.h"

namespace {

using testing::ElementsAre;

// Ada and Cy are scouts, Bo is a hauler. The player has Ada and Bo, and can unlock Cy.
struct CommandersTest : PlayerTest {
  // Has to fill the login data before SetUp calls Login, which reads it.
  CommandersTest() {
    // The amounts sit on the edges of the costs below: 50 sc pay for the talent but not for a rank
    // that costs 60, while 7 and 5 shards are exactly enough for Ada's rank and for Cy.
    loginData.Set("inventory", Hux::JSON::Parse(R"({"sc": 50, "shrd_ada": 7, "shrd_cy": 5})"));
    loginData.Set("commanders", Hux::JSON::Parse(R"([
        {"_id": "1", "commanderId": "ada", "level": 3, "rank": 2, "trainingLevel": 1, "talentRanks": {"swift": 1}},
        {"_id": "2", "commanderId": "bo", "level": 5, "rank": 1, "trainingLevel": 4, "health": 0.5}])"));
    loginData.Set("buffs_set", Hux::JSON::Parse(R"({"userBuffs": {
        "haste": {"valueType": "pct", "value": 10, "buffType": "world", "p": {"type": "stat.moveSpeed"}},
        "wings": {"valueType": "abs", "value": 6, "buffType": "world", "p": {"type": "stat.moveSpeed", "tags": "ada"}},
        "max_marches": {"valueType": "abs", "value": 1}, "max_marches_C1": {"valueType": "abs", "value": 1},
        "bld_recovery_unlock": {"valueType": "abs", "value": 1}}})"));
    // Haste is listed twice on purpose, to give 20% in all. StatsIncludeTalentsAndBuffs depends on
    // both entries.
    loginData.Set("buffs", Hux::JSON::Parse(R"({"activeBuffs": [
        {"id": "haste"}, {"id": "haste"}, {"id": "max_marches", "c": 2}, {"id": "max_marches_C1"},
        {"id": "bld_recovery_unlock", "c": 2}]})"));
  }
  void SetUp() override {
    Login();
    Hub::Instance()->UserManager->GetUser(Hux::JSON::Parse(R"({"uid": 7, "faction": "Tehlani"})"));
  }
  CommanderManager& Manager() { return Of<CommanderManager>(); }
  // Returns the manager's own record, so a test can change it in place. The id must belong to an
  // owned commander, because the result is dereferenced. Look the record up again after a push or
  // a fetch, which may have replaced it.
  CommanderData& OwnedCommander(const char* id) { return *Manager().GetFirstCommanderWithCommanderId(id); }

  const LocalizerForTest localizer;
  // The talent swift1 grants wings twice, and "born" has neither a cost nor an entry in Ada's
  // talentRanks. The 101 recovery seconds are chosen so that the healing curve gives a fraction of
  // a second, which makes the rounding visible.
  const DataForTest commanderRules{
      {"Items.json", R"({"sc": {"id": "sc"}, "shrd_ada": {"id": "shrd_ada"}, "shrd_cy": {"id": "shrd_cy"}})"},
      {"Commanders.json", R"({
        "ada": {"id": "ada", "faction": "Tehlani", "visible": true, "classId": "Scout",
                "talents": [{"talentId": "swift", "unlockLevel": 1}, {"talentId": "born", "unlockLevel": 3}]},
        "bo": {"id": "bo", "faction": "Tehlani", "visible": true, "classId": "Hauler"},
        "cy": {"id": "cy", "faction": "Tehlani", "visible": true, "classId": "Scout"}})"},
      {"CommanderClasses.json", R"({
        "Scout": {"id": "Scout", "faction": "Tehlani", "validActions": ["Attack"]},
        "Hauler": {"id": "Hauler", "faction": "Tehlani", "validActions": ["Attack", "Wood"]}})"},
      {"CommanderLevels.json", R"({
        "s3": {"id": "s3", "level": 3, "classId": "Scout", "stats": {"moveSpeed": 105}},
        "s4": {"id": "s4", "level": 4, "classId": "Scout", "stats": {"moveSpeed": 110}}})"},
      {"CommanderRanks.json", R"({
        "cy0": {"id": "cy0", "commanderId": "cy", "level": 0, "costData": [{"type": "inv", "data": "shrd_cy", "quantity": 5}]},
        "ada2": {"id": "ada2", "commanderId": "ada", "level": 2,
                 "costData": [{"type": "inv", "data": "sc", "quantity": 60}, {"type": "inv", "data": "shrd_ada", "quantity": 7}]}})"},
      {"CommanderTalents.json", R"({
        "swift1": {"id": "swift1", "talentId": "swift", "rank": 1, "reqCmdrLvl": 3, "buffs": [{"buffId": "wings", "amount": 2}],
                   "costs": [{"type": "inv", "data": "sc", "quantity": 50}]},
        "born1": {"id": "born1", "talentId": "born", "rank": 1}})"},
      {"escalating_costs.json", "{}"},
      {"commanderHealing.json", R"({"DurationCurve": [{"x": 0, "y": 1}, {"x": 0.5, "y": 0.4}, {"x": 1, "y": 0}]})"},
      {"CommanderHealing.json", R"({"all": {"id": "all", "minLevel": 0, "maxLevel": 9, "recoverySeconds": 101}})"}};
};

TEST_F(CommandersTest, StatsIncludeTalentsAndBuffs) {
  // The speeds come back as a sixtieth of the numbers in the rules, so the checks multiply by 60.
  const auto speed = ClientCommanderUtils::GetBuffedCommanderMoveSpeed(OwnedCommander("ada"));
  EXPECT_FLOAT_EQ(speed.UnBuffedValue * 60, 105);
  // 20% of 105 is 21, which makes 126, and two wings of 6 make 138. If each haste were rounded
  // down by itself, 10.5 would become 10 twice and the result would be 137.
  EXPECT_FLOAT_EQ(speed.BuffedValue * 60, 138) << "expected 105 plus 20%, rounded down once, plus two bonuses of 6";
}

TEST_F(CommandersTest, TalentUpgradesFailForTheRightReason) {
  // Ada's record lists a rank for "swift" alone; "born" unlocks at level 3, which is her level.
  EXPECT_EQ(ClientCommanderUtils::GetTalentRank(OwnedCommander("ada"), "born"), 1)
      << "the talent must come with ada's level";
  EXPECT_EQ(CommanderUtils::CanUpgradeTalent("ada", 0), UpgradeTalentResult::Success);
  // The third argument replaces the talent's current rank. The rules have a swift record for rank
  // 1 but none for rank 2, so there is nothing to upgrade to.
  EXPECT_EQ(CommanderUtils::CanUpgradeTalent("ada", 0, 2), UpgradeTalentResult::Fail_MaxedOut);
  // Ada has two talents, so index 2 is just past the end.
  EXPECT_EQ(CommanderUtils::CanUpgradeTalent("ada", 2), UpgradeTalentResult::Fail_NoTalent);
  EXPECT_EQ(CommanderUtils::CanUpgradeTalent("cy", 0), UpgradeTalentResult::Fail_CommanderLocked);
  // One below the level 3 that swift1 requires, while the payment would still succeed.
  OwnedCommander("ada").level = 2;
  EXPECT_EQ(CommanderUtils::CanUpgradeTalent("ada", 0), UpgradeTalentResult::Fail_LevelLocked);
  EXPECT_THROW(ClientCommanderUtils::GetTalentUnlockLevel("bo", "swift"), std::invalid_argument);
}

TEST_F(CommandersTest, UnlocksAndUpgradesMustBePaidFor) {
  EXPECT_TRUE(Manager().HasUnlockableCommander());
  // The class is given in lower case although its id is "Scout", so the comparison must ignore
  // case.
  EXPECT_EQ(CommanderUtils::GetCommanderClosestToUnlock("scout"), "cy");
  // Ada has all 7 shards but 50 of the 60 sc. The missing 10 are accepted in the first call and
  // refused in the second.
  EXPECT_TRUE(CommanderUtils::CanRankUpCommander("ada", /*affordableWithoutHC=*/false));
  EXPECT_FALSE(CommanderUtils::CanRankUpCommander("ada", /*affordableWithoutHC=*/true))
      << "ada has the shards but not the coins to rank up";

  const CommanderRankConfig& rank = *WorldRulesFacade::Instance().GetCommanderRankConfig("ada", 2);
  // Without permission to buy the missing sc, the call throws before it changes the record.
  EXPECT_ANY_THROW(Manager().RankUpCommander("1", &rank, /*needsBuy=*/false, {}));
  EXPECT_EQ(OwnedCommander("ada").rank, 2) << "a failed payment must not raise the rank";
  // A missing rank config must also end in an exception, not in a free rank.
  EXPECT_ANY_THROW(Manager().RankUpCommander("1", nullptr, /*needsBuy=*/false, {}));

  ReplyWithError("/commanders/unlock", "nsf");
  bool isHeard = false, isUnlocked = false;
  Manager().OnCommanderUnlocked += [&](const std::string&) { isUnlocked = true; };
  Manager().UnlockCommander("cy", /*needsBuy=*/false, [&](bool) { isHeard = true; });
  // Wait for the callback, which also runs after a refusal. Checking isUnlocked earlier would pass
  // simply because no reply had arrived.
  EXPECT_TRUE(Until(world, [&] { return isHeard; }));
  EXPECT_FALSE(isUnlocked);
}

TEST_F(CommandersTest, RefusedUpgradeIsRolledBack) {
  const auto rankAndShards = [this] {
    return std::pair(OwnedCommander("ada").rank, LocalPlayerUtils::GetInventoryCount("shrd_ada"));
  };
  const auto before = rankAndShards();
  // Both fetches answer with the login data, so loading them again after the refusal restores the
  // old rank and shards.
  Reply("/commanders/fetch", loginData["commanders"]);
  Reply("/inventory", loginData["inventory"]);
  ReplyWithError("/commanders/rankUp", "^No.");
  // A copy, so that removing a cost does not change the rules. It lives until the end of the test,
  // past the reply, because the manager is given its address.
  CommanderRankConfig rank = *WorldRulesFacade::Instance().GetCommanderRankConfig("ada", 2);
  // Drops the sc entry, which Ada cannot pay, and leaves the 7 shards, which she can.
  rank.costData.erase(rank.costData.begin());
  Manager().RankUpCommander("1", &rank, /*needsBuy=*/false, {});
  Manager().RankUpCommander("1", &rank, /*needsBuy=*/false, {});
  // Checked before any waiting, so the change must be visible at once: rank 2 becomes 3, and 7
  // shards become 0. A second upgrade would have given rank 4 or failed to pay.
  EXPECT_EQ(rankAndShards(), std::pair(3, 0)) << "a double tap must raise the rank and take the shards only once";
  EXPECT_TRUE(Until(world, [&] { return rankAndShards() == before; }));
}

TEST_F(CommandersTest, PushesReplaceRecordsAndAFailedFetchKeepsThem) {
  int changes = 0;
  Manager().OnCommandersChange += [&](const CommanderManager::CommanderList&) { ++changes; };
  // One record replaces Ada's, one is new, and the 7 is not a record and must be skipped. Together
  // with Bo, who is not mentioned, that makes three commanders and a single change event.
  Manager().Async(
      "Update",
      Hux::JSON::Parse(R"([{"_id": "1", "commanderId": "ada", "level": 9}, {"_id": "3", "commanderId": "cy"}, 7])"));
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(Manager().Commanders().size(), 3u);
  EXPECT_EQ(Manager().Commanders()[0]->level, 9);
  ReplyWithError("/commanders/fetch", "down");
  bool isHeard = false;
  Manager().Sync([&](const auto&) { isHeard = true; });
  // The callback must come even if the fetch fails; the list is compared after it, when a failure
  // could have emptied it.
  EXPECT_TRUE(Until(world, [&] { return isHeard; }));
  EXPECT_EQ(Manager().Commanders().size(), 3u);
}

TEST_F(CommandersTest, RecoveryTakesTimeAndASlot) {
  const std::int64_t now = Hux::Time::NowMS();
  CommanderData& bo = OwnedCommander("bo");
  EXPECT_TRUE(ClientCommanderUtils::NeedsHealing(bo));
  // Bo has health 0.5, where the curve gives 0.4. That is 40.4 of 101 seconds, which becomes 41.
  EXPECT_EQ(ClientCommanderUtils::CalcCommanderRecoveryTime(bo), 41) << "0.4 of 101 seconds must be rounded up";
  bo.recoverySlot = 1;
  bo.recoverySeconds = 10;
  // 5999 ms count as 5 whole seconds out of 10. Half of the time is then over, so half of the
  // missing 0.5 is back, and the health is 0.75.
  bo.recoveryEndTS = now + 5999;
  EXPECT_TRUE(ClientCommanderUtils::IsIncapacitated(bo));
  EXPECT_EQ(ClientCommanderUtils::GetAvailableSlotNumber(), 2);
  EXPECT_FLOAT_EQ(ClientCommanderUtils::GetRecoveryPercent(bo, now), 0.75f);
  // Once the end time has passed, the slot is free again and Bo counts as fully healed, although
  // the record still stores 0.5.
  bo.recoveryEndTS = now - 1;
  EXPECT_EQ(ClientCommanderUtils::GetAvailableSlotNumber(), 1);
  EXPECT_EQ(ClientCommanderUtils::GetHealth(bo), 1);
}

TEST_F(CommandersTest, AvailableCommandersAreOfferedFirst) {
  using WorldShared::EntityType;
  const auto continent = ClientContinentForTest();
  EXPECT_EQ(ClientCommanderUtils::GetMaxMarches(), 4);
  EXPECT_EQ(ClientCommanderUtils::GetNumUnlockedMarches(), 3);
  EXPECT_EQ(ClientCommanderUtils::GetRentalConfigId(), "rental2");

  // A copy of the list, so sorting leaves the manager's order alone. The entries still point to
  // the same records, which is why the second sort sees Bo's new health.
  auto commanders = Manager().Commanders();
  ClientCommanderUtils::SortCommandersForCombat(*continent, commanders);
  EXPECT_EQ(commanders.front()->commanderId, "bo") << "the commander with the higher level must come first";
  // Bo has level 5 and Ada level 3, so health must outweigh level for her to come first.
  OwnedCommander("bo").health = 0;
  ClientCommanderUtils::SortCommandersForCombat(*continent, commanders);
  EXPECT_EQ(commanders.front()->commanderId, "ada");
  // Bo is the one commander whose class allows "Wood", and he is still listed with a health of 0.
  EXPECT_EQ(ClientCommanderUtils::GetValidCommandersForAction("Wood").size(), 1u);
  // Cy is the commander the player does not own yet, and his 5 shards cover the cost.
  EXPECT_THAT(ClientCommanderUtils::GetUnlockableCommanderForAction("Attack"), ElementsAre("cy"));
  // Both classes allow "Attack", and the scouts must be chosen; "Wood" is left to the haulers.
  EXPECT_EQ(ClientCommanderUtils::GetCommanderClassConfigForAction("Attack")->id, "Scout");
  EXPECT_EQ(ClientCommanderUtils::GetCommanderClassConfigForAction("Wood")->id, "Hauler");
}

}  // namespace
