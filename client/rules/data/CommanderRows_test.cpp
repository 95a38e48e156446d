/*
 * Checks which buffs a talent's texts leave out, how its amounts are shown from rank to rank, and
 * the start level and stat icons of commanders. The talent tests build small talents with
 * TalentWith and run against a format table of three entries. The localizer's results spell out
 * the text id and its values, so comparing strings shows which text was used with which numbers.
 */
#include "client/rules/data/CommanderRows.h"

#include <gmock/gmock.h>

#include "client/rules/data/BalanceData.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/LocalizerForTest.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/WorldRules.h"
#include "engine/core/Class.h"

using testing::ElementsAre;

namespace {

CommanderTalentConfig TalentWith(std::initializer_list<std::string_view> buffs) {
  CommanderTalentConfig talent;
  talent.talentId = InternedString("t");
  for (const std::string_view id : buffs) {
    // The size before the push gives amounts 1, 2, 3 by position, so an amount in a result tells
    // which buff it came from.
    talent.buffs.push_back({InternedString(id), static_cast<std::int32_t>(talent.buffs.size()) + 1});
  }
  return talent;
}

class CommanderTalentsTest : public testing::Test {
 protected:
  static std::shared_ptr<const BalanceData> Formats() {
    auto balance = std::make_shared<BalanceData>();
    balance->client_config = std::make_shared<ClientConfig::Info>();
    auto& formats = balance->client_config->CommanderTalentFormat;
    formats.Add("damage", "DAMAGE");
    formats.Add("troopdamage", "TROOP");  // never used, because "damage" matches first
    // Catches ids with an underscore that the fragments above did not match, here x_ss and y_cp.
    formats.Add("_", "SITE");
    return balance;
  }

  LocalizerForTest localizer;
  GameData data{std::make_shared<Rules>(), std::make_shared<WorldRules>(), Formats()};
  // Its initializer takes `data`, so it has to be declared after it.
  GameData::Use use{data};
};

}  // namespace

TEST_F(CommanderTalentsTest, LeaveOutRepeatedBuffs) {
  const struct {
    std::initializer_list<std::string_view> buffs;
    const char* told;
  } cases[] = {
      {{"a", "aRally", "b"}, R"({"val0":1,"val1":3})"},
      {{"aRally", "a"}, R"({"val0":1,"val1":2})"},
      {{"x_ss", "y_cp"}, R"({"val0":1})"},
      {{"a_rKovant", "b"}, R"({"val0":2})"},
      {{}, "{}"},
  };
  for (const auto& [buffs, told] : cases) {
    EXPECT_EQ(TalentWith(buffs).Description(), std::string("ID_CMDR_TALENT_DESC_t") + told);
  }
  // Only the second shown buff, "b", gets a header text; the first falls back to its plain id.
  localizer.keys = {"ID_CMDR_TALENT_HEADER_t_1"};
  EXPECT_THAT(TalentWith({"a", "aRally", "b"}).Headers(), ElementsAre("t_0", "ID_CMDR_TALENT_HEADER_t_1"));
}

TEST_F(CommanderTalentsTest, FormatTheirAmountsByRank) {
  CommanderTalentConfig::AmountCache cache;
  CommanderTalentConfig talent = TalentWith({"troopDamage", "troopDamageRally", "x_ss", "y_cp", "other"});
  EXPECT_THAT(talent.FormatValue(cache), ElementsAre("DAMAGE(val=1)", "SITE(val=3)", "SITE(val=4)", "unhandled=other"));
  // Reusing the cache makes this the next rank: the first amount changes, so its cell stays
  // unmarked while both sites are marked.
  talent.buffs[0].amount = 9;
  EXPECT_THAT(talent.FormatValue(cache),
              ElementsAre("DAMAGE(val=9)", "ID_CMDR_TALENT_FORMAT_SAME_AMOUNT(val=SITE(val=3))",
                          "ID_CMDR_TALENT_FORMAT_SAME_AMOUNT(val=SITE(val=4))", "unhandled=other"));
  EXPECT_THAT(TalentWith({}).FormatValue(cache), ElementsAre("ID_CMDR_TALENT_FORMAT_t"));
}

TEST(CommanderConfig, StartsAtLevelOneOrHigher) {
  CommanderConfig commander;
  // The first element sets the type for the braces after it.
  for (const auto& [given, level] : {std::pair(-3, 1), {0, 1}, {4, 4}}) {
    commander.startsAtLevel = given;
    EXPECT_EQ(commander.StartsAtLevel(), level);
  }
}

TEST(CommanderStatID, HasAnIconForEachKind) {
  // recoverySpeed checks that its own icon wins over the one for speeds; supplies reaches the
  // fallback.
  const std::pair<std::string_view, std::string_view> icons[] = {
      {"recoverySpeed", "ui_01_icn_stat_health_01"}, {"lootSteal", "ui_01_icn_stat_loot_01"},
      {"moveSpeed", "ui_01_icn_stat_time_01"},       {"woodSkill", "ui_01_icn_stat_skill_01"},
      {"troopLevel", "ui_01_icn_stat_troop_01"},     {"supplies", "ui_01_icn_stat_supplies"}};
  for (const auto& [stat, icon] : icons) EXPECT_EQ(CommanderStatID::GetSpriteName(stat), icon);
  EXPECT_EQ(CommanderStatID::GetHarvestableSpeedID("Wood"), "woodSpeed");
}
