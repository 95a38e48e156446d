/*
 * Checks the battle card, the defense card and its tooltip by showing their prefabs, feeding them
 * data and comparing label texts, widths and active flags. The battle card takes its data from
 * `combatInstance` while frames run, so its tests run frames after setting it; the other two are
 * refreshed by direct calls. The choice of the opponent is tested on plain data without a prefab.
 */
#include <gmock/gmock.h>

#include "client/army/units/UnitStatsViewData.h"
#include "client/combat/reports/cards/BattleNotificationDisplay.h"
#include "client/combat/reports/cards/CombatDefenseCard.h"
#include "client/combat/reports/cards/CombatDefenseCardTooltip.h"
#include "client/core/runtime/Time.h"
#include "client/rules/data/DataForTest.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/view/Dispatcher.h"

namespace {

using testing::ElementsAre;

struct CardsTest : KitTest {
  // With these durations the preview ends 5 s after the start, the two combat phases at 25 s and
  // 35 s, and the overtime at 43 s.
  const DataForTest data{
      {"CombatStateConfig.json", R"({"usual": {"id": "usual", "PreviewSeconds": 5, "Combat1Seconds": 20,
                                                     "Combat2Seconds": 10, "OvertimeSeconds": 8}})"}};
};

TEST_F(CardsTest, BattleCardCountsDownEachPhase) {
  auto& card = *Show<BattleNotificationCard>("UI/SharedComponents/BattleCard");
  // Gives the card a new battle that began `seconds` ago and returns the texts of both timers,
  // joined by a bar.
  const auto textsAfter = [&](int seconds) {
    auto battle = std::make_shared<CombatInstanceData>();
    battle->CombatStateConfigId = "usual";
    // The extra 100 ms moves the clock just past the phase limits. At 2 s, 2.9 s of the preview
    // remain, which the card is expected to show as 3s.
    battle->StartTimestamp = Hux::Time::NowMS() - seconds * 1000 - 100;
    card.combatInstance = battle;
    game.RunFrames(2);
    return card.timerLabel->Text() + "|" + card.portraitTimer->Text();
  };
  textsAfter(0);  // the first frames load pictures, which can take seconds on a busy machine
  EXPECT_EQ(textsAfter(2), "Begins in 3s|");
  EXPECT_EQ(textsAfter(5), "Ends in 30s|30s");
  // Preview and combat have used up 5 + 20 + 10 = 35 s, so practically the whole overtime of 8 s
  // is left.
  EXPECT_EQ(textsAfter(35), "Overtime: 8s|+8s");
  EXPECT_TRUE(card.joinButton->IsActive());
  // The portrait timer is expected to still read +8s once the battle is over.
  EXPECT_EQ(textsAfter(43), "Over|+8s");
  EXPECT_FALSE(card.joinButton->IsActive());
}

TEST_F(CardsTest, ATapShortensACardAndAHoldShowsTheUnits) {
  auto& card = *Show<BattleNotificationCard>("UI/SharedComponents/BattleCard");
  card.combatInstance = std::make_shared<CombatInstanceData>();
  game.RunFrames(2);
  // Press and release with no frame in between make a tap; the click follows the release, as it
  // does again after the hold below.
  card.HandlePress(true);
  card.HandlePress(false);
  card.OnClick();
  EXPECT_EQ(card.frame->Width(), 200);
  EXPECT_FALSE(card.textContainer->IsActive());
  card.HandlePress(true);
  game.RunFrames(30);
  EXPECT_TRUE(card.unitsPanel->IsActive());
  card.HandlePress(false);
  card.OnClick();
  EXPECT_FALSE(card.unitsPanel->IsActive());
  EXPECT_EQ(card.frame->Width(), 200) << "letting go after a hold must not count as a tap";
}

TEST_F(CardsTest, OpponentIsNeitherLocalNorNeutral) {
  CombatInstanceData battle;
  battle.Players.resize(2);
  battle.Players[0].Type = static_cast<int>(CombatPlayerType::PLAYER_TYPE_NEUTRAL);
  battle.Players[0].Uid = 5;
  EXPECT_EQ(BattleNotificationUtils::GetOpponentPlayerData(battle), nullptr);
  // The first player is neutral and the second keeps its default values, and neither counts as an
  // opponent. Only this third one does.
  battle.Players.emplace_back().Uid = 8;
  EXPECT_EQ(BattleNotificationUtils::GetOpponentPlayerData(battle), &battle.Players[2]);
}

TEST_F(CardsTest, BuildingCardShowsNextLevelOnlyWhereItIsBetter) {
  auto& card = *Show<CombatDefenseCard>("UI/SharedComponents/Combat/DefenseCard");
  CommanderDefenseViewData now, next;
  // Equal health must not show an arrow, and the fraction checks that the label is cut to 100 and
  // not rounded to 101.
  now.health = next.health = 100.7f;
  now.damage = 10;
  next.damage = 12;
  card.Refresh(now, &next);
  EXPECT_EQ(card.HealthLabel->Text(), "100");
  EXPECT_FALSE(card.HealthArrow->IsActive());
  EXPECT_TRUE(card.DamageArrow->IsActive());
  EXPECT_EQ(card.DamageLabelNext->Text(), CombatViewUtils::FormatDamage(12, 0));
  now.damage = 0;
  // Without a next level the arrow shown by the previous call must disappear again, and zero
  // damage hides the damage label itself.
  card.Refresh(now, nullptr);
  EXPECT_FALSE(card.DamageLabel->Owner().IsActive());
  EXPECT_FALSE(card.DamageArrow->IsActive());
}

TEST_F(CardsTest, TooltipHasARowForEachExistingStat) {
  CommanderDefenseViewData tower;
  tower.health = 1200;
  tower.stunDuration = 0.5f;
  tower.primaryDamageType = CombatViewUtils::DamageType::AoE;
  UnitStatsViewData unit;
  unit.spawnSpeed = 0.25f;
  unit.squadSize = 3;
  std::vector<std::string> rows;
  for (const auto& list :
       {CombatDefenseCardTooltip::MakeFromDefenseData(tower), CombatDefenseCardTooltip::MakeFromUnitData(unit)}) {
    for (const auto& row : list) rows.push_back(row.title + " " + row.info);
  }
  // The two number formats differ: the one for the stun drops the zero before the point (.5), the
  // one for the spawn speed keeps it and rounds 0.25 to 0.3.
  EXPECT_THAT(rows,
              ElementsAre("HEALTH 1200", "DAMAGE TYPE AoE", "STUN DURATION .5", "SPAWN SPEED 0.3", "SQUAD SIZE 3"));

  auto& tooltip = *Show<CombatDefenseCardTooltip>("UI/SharedComponents/Combat/DefenseTooltip");
  tooltip.RefreshTooltip("Tower", CombatDefenseCardTooltip::MakeFromDefenseData(tower));
  // The prefab has eight row widgets but the tower yields only three rows, so index 3 is the first
  // blank one.
  ASSERT_EQ(tooltip.Rows.size(), 8u);
  EXPECT_EQ(tooltip.Rows[0]->LabelInfo->Text(), "1200");
  EXPECT_FALSE(tooltip.Rows[3]->LabelInfo->Owner().IsActive());
}

}  // namespace
