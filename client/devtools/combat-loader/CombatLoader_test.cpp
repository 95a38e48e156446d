/*
 * Compares the JSON that GetBuffs returns with exact strings for different ranks and commander
 * levels. The fixture supplies four buffs through the login data and one commander with two
 * talents through replaced rule tables, then logs in. The test builds each expected array from
 * optional talent entries and a closing level entry, so order and formatting of the JSON count
 * too.
 */
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/devtools/combat-loader/CombatLoaderUtils.h"
#include "client/session/PlayerTest.h"

namespace {

using engine::Json;

struct CombatLoaderTest : PlayerTest {
  CombatLoaderTest() {
    // The login data must be complete before Login. The rule rows below are a member, so they are
    // already in place when this constructor body runs.
    loginData.Set("buffs_set", Hux::JSON::Parse(R"({"userBuffs": {
        "hard": {"valueType": "pct", "value": 10.9, "buffType": "combat", "p": {"type": "health", "objectFilter": "bows"}},
        "raid": {"valueType": "abs", "value": 1, "buffType": "world", "p": {"type": "hard", "tags": "combatBuff,more"}},
        "lost": {"valueType": "abs", "value": 1, "buffType": "world", "p": {"type": "gone", "tags": "combatBuff"}},
        "walk": {"valueType": "abs", "value": 1, "buffType": "world", "p": {"type": "stat.moveSpeed"}}}})"));
    Login();
  }
  const DataForTest rows{
      {"Commanders.json", R"({"ada": {"id": "ada", "talents": [{"talentId": "brave"}, {"talentId": "swift"}]}})"},
      {"CommanderTalents.json", R"({
        "brave1": {"id": "brave1", "talentId": "brave", "rank": 1, "reqCmdrLvl": 2, "buffs": [{"buffId": "hard", "amount": 2}]},
        "brave3": {"id": "brave3", "talentId": "brave", "rank": 3, "reqCmdrLvl": 5,
                   "buffs": [{"buffId": "raid", "amount": 3}, {"buffId": "lost", "amount": 4}]},
        "swift1": {"id": "swift1", "talentId": "swift", "rank": 1, "buffs": [{"buffId": "walk", "amount": 1}]}})"},
      {"global_values.json", R"({"CommanderLevelObjectFilter": "all"})"}};
};

TEST_F(CombatLoaderTest, TalentBuffsDependOnRankAndLevel) {
  // Closes the array that withLevel opens. The percent sign is replaced by the commander level, so
  // the talent text before it must not contain one.
  constexpr const char* kLevel =
      R"({"Type":"LevelBuff","Value":%,"ValueStr":"","ValueType":"abs","ObjectFilter":"all"}])";
  const auto withLevel = [&](const std::string& talents, const char* level) {
    std::string text = "[" + talents + kLevel;
    return text.replace(text.find('%'), 1, level);
  };
  const auto hard = [](const char* value, const char* type) {
    return fmt::format(R"({{"Type":"health","Value":{},"ValueStr":"","ValueType":"{}","ObjectFilter":"bows"}},)", value,
                       type);
  };
  // Rank limit 2 leaves only rank 1 of "brave": its amount 2 times the buff value 10.9, counted as
  // 10, gives 20. "swift" adds nothing, because its world buff lacks the tag "combatBuff".
  EXPECT_EQ(CombatLoaderUtils::GetBuffs("ada", 5, 2), withLevel(hard("20", "pct"), "5"))
      << "if a talent has no rank 2, its rank 1 must apply";
  // Rank 3 brings "raid", which points to the buff "hard": amount 3 times 10 gives 30, with the
  // value type "abs" of "raid" but the type and filter of "hard". "lost" points to a buff that
  // does not exist and still yields an entry, with nulls and value 0.
  EXPECT_EQ(
      CombatLoaderUtils::GetBuffs("ada", 5, 3),
      withLevel(hard("30", "abs") + R"({"Type":null,"Value":0,"ValueStr":"","ValueType":"abs","ObjectFilter":null},)",
                "5"));
  EXPECT_EQ(CombatLoaderUtils::GetBuffs("ada", 4, 3), withLevel("", "4"))
      << "a rank that needs a higher commander level must not be replaced by a lower rank";
  // An unknown commander gets an empty array, without even the level buff.
  EXPECT_EQ(CombatLoaderUtils::GetBuffs("nobody", 5, 3), "[]");
}

}  // namespace
