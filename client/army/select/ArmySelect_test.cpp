/*
 * Tests the ranking of commanders and the multiplier from buffs against a small set of rules. The
 * fixture supplies those rules and the login data first, then logs in and loads three commanders
 * who differ only in level and health. Rank sends them through SortAndRecommendCommanders and
 * keeps just the ids and recommendations, so a test can compare order and marks in one step.
 */
#include <gmock/gmock.h>

#include "client/army/select/ArmySelectUtils.h"
#include "client/rules/world/EntityData.h"
#include "client/rules/world/ObjectData.h"
#include "client/session/PlayerTest.h"

namespace {

using ArmySelect::RecommendationType;
using testing::ElementsAre;
using testing::Pair;

// A player with three commanders of one class. Higher levels are better.
struct ArmySelectTest : PlayerTest {
  // Has to happen in the constructor, because SetUp logs in with this data. The player knows two
  // kinds of buff but owns none at first. "carts" has no tags and applies to any haul, while
  // "sleds" needs the tag "wood".
  ArmySelectTest() {
    loginData.Set("buffs_set", Hux::JSON::Parse(R"({"userBuffs": {
        "carts": {"valueType": "pct", "value": 25, "buffType": "world", "p": {"type": "haul"}},
        "sleds": {"valueType": "abs", "value": 35, "buffType": "world", "p": {"type": "haul", "tags": "wood"}}}})"));
    loginData.Set("buffs", Hux::JSON::Parse("{}"));
  }
  void SetUp() override {
    Login();
    Hub::Instance()->UserManager->GetUser(Hux::JSON::Parse(R"({"uid": 7, "faction": "Tehlani"})"));
    // The empty decks give every commander a power of 0. "cy" has the highest level but no health,
    // which tests whether availability goes before level.
    Hub::Find<CommanderManager>()->Async("Update", Hux::JSON::Parse(R"([
        {"_id": "1", "commanderId": "bo", "level": 1, "health": 1, "decks": [[]]},
        {"_id": "2", "commanderId": "ada", "level": 2, "health": 1, "decks": [[]]},
        {"_id": "3", "commanderId": "cy", "level": 3, "health": 0, "decks": [[]]}])"));
  }
  static std::vector<std::pair<std::string, RecommendationType>> Rank(const ArmySelect::TargetInfo& target) {
    ArmySelectUtils::Commanders commanders;
    for (const char* id : {"bo", "ada", "cy"}) {
      commanders.push_back(Hub::Find<CommanderManager>()->GetFirstCommanderWithCommanderId(id));
    }
    std::vector<std::pair<std::string, RecommendationType>> ranked;
    // The null context means that nobody counts as busy, so only health can make a commander
    // unavailable.
    for (const auto& info : ArmySelectUtils::SortAndRecommendCommanders(nullptr, commanders, target)) {
      ranked.emplace_back(info.commanderId, info.recommendationType);
    }
    return ranked;
  }

  // As a member with an initializer, it is in place before the constructor body and SetUp run.
  // Both wood stats grow by 10 per level, so the same commander is best at skill and at speed.
  const DataForTest rules{
      {"Commanders.json", R"({"ada": {"id": "ada", "faction": "Tehlani", "classId": "Scout"},
                              "bo": {"id": "bo", "faction": "Tehlani", "classId": "Scout"},
                              "cy": {"id": "cy", "faction": "Tehlani", "classId": "Scout"}})"},
      {"CommanderLevels.json", R"({
          "1": {"classId": "Scout", "level": 1, "stats": {"woodSkill": 10, "woodSpeed": 10}},
          "2": {"classId": "Scout", "level": 2, "stats": {"woodSkill": 20, "woodSpeed": 20}},
          "3": {"classId": "Scout", "level": 3, "stats": {"woodSkill": 30, "woodSpeed": 30}}})"},
      {"WorldHarvestables.json", R"({"timber": {"id": "timber", "secondsPerLoot": 5, "quantityPerTier": [60],
          "factionData": {"Tehlani": {"type": "Wood", "reward": {"type": "inv", "data": "wood", "quantity": 1}},
                          "Kovant": {"type": "Wood", "reward": {"type": "inv", "data": "wood", "quantity": 1}}}}})"},
      {"army.json", "{}"},
      {"global_values.json", "{}"}};
};

TEST_F(ArmySelectTest, RecommendsBestAvailableCommanderForOneReason) {
  using enum RecommendationType;
  ArmySelect::TargetInfo target;
  target.type = ArmySelect::TargetType::Harvest;
  target.obj = std::make_shared<WorldShared::ObjectData>();
  target.obj->configId = "timber";
  target.obj->quantity = 60;
  // "cy" is out with a health of 0, so "ada" wins both Skill and Speed. She is marked only for
  // Speed, and "bo" does not inherit Skill. "bo" still comes before "cy", because availability is
  // compared before level.
  EXPECT_THAT(Rank(target), ElementsAre(Pair("ada", Speed), Pair("bo", None), Pair("cy", None)));
  // In campaigns, wounded commanders can fight, too. Nobody is recommended, because all decks are empty.
  target.type = ArmySelect::TargetType::Campaign;
  // Now all three are available and unmarked, since a power of 0 does not count as a score. Level
  // alone decides: 3, 2, 1.
  EXPECT_THAT(Rank(target), ElementsAre(Pair("cy", None), Pair("ada", None), Pair("bo", None)));
}

TEST_F(ArmySelectTest, BuffsMultiplyGainsOfTheirAttribute) {
  const auto addBuffs = [](const char* buffs) {
    Hub::Instance()->BuffsManager->Async("add-buffs", Hux::JSON::Parse(buffs));
  };
  // Knowing a buff is not enough: as long as the player owns none, the multiplier stays neutral.
  EXPECT_EQ(ArmySelectUtils::GetBonusMultiplierFromBuffs("haul", {}), 1);
  addBuffs(R"([{"id": "carts"}, {"id": "sleds"}])");
  // Only "carts" matches: 1 + 25 / 100 = 1.25.
  EXPECT_EQ(ArmySelectUtils::GetBonusMultiplierFromBuffs("haul", {"stone"}), 1.25f);
  // Both match, and their values are added before multiplying: 1 + (25 + 35) / 100 = 1.6.
  // Multiplying them one after the other would give 1.6875. The "abs" value counts in hundredths,
  // just like the "pct" one.
  EXPECT_EQ(ArmySelectUtils::GetBonusMultiplierFromBuffs("haul", {"wood"}), 1.6f);
  // The tag matches but the type does not, so neither buff applies.
  EXPECT_EQ(ArmySelectUtils::GetBonusMultiplierFromBuffs("speed", {"wood"}), 1);
}

}  // namespace
