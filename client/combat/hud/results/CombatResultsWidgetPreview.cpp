// Made-up battle results, for working on the results screen.
#include <algorithm>
#include <array>

#include "client/combat/hud/results/CombatResultsWidget.h"
#include "client/fx/CurveManager.h"
#include "client/rules/Factions.h"
#include "engine/core/Random.h"

namespace {

using SimBridge::eVictoryState;

// Each tower is one bit, so an int holds any set of towers; the two side towers together are 1 | 4
// = 5.
constexpr int kTop = 1, kMiddle = 2, kBottom = 4;

// One row of the table below. It is an aggregate, so a row can leave out trailing fields and get
// their defaults, but must spell out rightTowers to reach oldStars.
struct Scenario {
  std::string_view id;
  eVictoryState outcome;
  // Sets of tower bits. In a won campaign battle rightFallen also decides the stars.
  int leftFallen, rightFallen;
  // Lists just the side towers, since the results have no flag for an absent middle one.
  int rightTowers = kTop | kBottom;
  int oldStars = -1;  // campaign stars before this battle; -1: not a campaign battle
  // Swaps the factions and commander icons of both sides, so the two always differ.
  bool isKovant = false;
};

constexpr auto kWon = SimBridge::kVS_PlayerWon, kTied = SimBridge::kVS_PlayersTied, kLost = SimBridge::kVS_None;
constexpr int kAll = kTop | kMiddle | kBottom, kSides = kTop | kBottom;

// The first row doubles as the fallback for unknown ids. Ids of rows without oldStars need at
// least 8 characters, because CreateResults cuts off that many for the label.
constexpr Scenario kScenarios[] = {
    {"initFake0to0", kTied, 0, 0},
    {"initFake0to1", kLost, kTop, 0},
    {"initFake1to0", kWon, 0, kBottom},
    {"initFake2to0", kWon, 0, kSides},
    {"initFake0to2", kLost, kSides, 0},
    {"initFake1to1", kTied, kTop, kBottom},
    {"initFake2to1", kWon, kTop, kSides, kSides, -1, true},
    {"initFake1to2", kLost, kSides, kBottom},
    {"initFake2to2", kTied, kSides, kSides},
    {"initFake2to3", kLost, kAll, kMiddle, kSides, -1, true},
    {"initFake3to2", kWon, kSides, kAll},
    {"initFake0to3", kLost, kAll, 0},
    {"initFake3to0", kWon, 0, kAll},
    {"initFake3to1", kWon, kBottom, kAll},
    {"initFake1to3", kLost, kAll, kTop},
    {"InitFakeCampaignLoseByTie", kTied, kTop, kTop, kSides, 0},
    {"InitFakeCampaignMasteredAgain", kWon, kTop, kAll, kSides, 3},
    {"InitFakeCampaignOnlyMastered", kWon, kTop, kAll, kSides, 2},
    {"InitFakeCampaignFirstAndMastered", kWon, kTop, kAll, kSides, 0},
    {"InitFakeCampaignFirstNotMastered", kWon, 0, kBottom, kSides, 0},
    {"InitFakeCampaignLoseByOne", kLost, kAll, kSides, kSides, 0},
    {"InitFakeCampaignWinAgainNotMastered", kWon, kTop, kSides, kSides, 2},
    {"InitFakeCampaignWinTwoTowers", kWon, kSides, kMiddle | kBottom, kBottom, 0},
    {"InitFakeCampaignWinSingleTower", kWon, kTop, kMiddle, 0, 0},
};

RedeemerObject RandomReward(const char* type, const char* data, int from, int below) {
  return {type, data, engine::random::Range(from, below)};
}

// Builds a new info from one scenario. Fields not set here, such as wantsAutoClose and data, keep
// the defaults of the struct.
std::shared_ptr<CombatResultsWidgetInfo> CreateResults(const Scenario& scenario) {
  constexpr const char* kTehlaniIcon = "Bundles/UITextures/Icons/Tehlani/Commanders/cmd_tl_gatherer_06_01";
  constexpr const char* kKovantIcon = "Bundles/UITextures/Icons/Kovant/Commanders/cmd_kovant_military_05_01";
  // 0 counts as campaign too: it means a node without stars so far.
  const bool isCampaign = scenario.oldStars >= 0;
  // For towers = kMiddle | kBottom = 6, asking for kTop gives 6 & 1 = 0, so false.
  const auto includes = [](int towers, int tower) { return (towers & tower) != 0; };

  auto info = std::make_shared<CombatResultsWidgetInfo>();
  info->battleKnobId = "fake";
  info->simContextType = SimBridge::SIMCTXT_Combat;
  info->combatType = isCampaign ? CombatType::Campaign : CombatType::World;
  info->victoryState = info->victoryStateOriginal = scenario.outcome;
  // "initFake" has 8 characters, so "initFake2to1" becomes "UseCase 2to1". substr would throw for
  // a shorter id.
  info->topLabel = isCampaign ? std::string(scenario.id) : "UseCase " + std::string(scenario.id.substr(8));
  // The upgrade buttons shown after a defeat open the windows for this commander.
  if (scenario.id == "InitFakeCampaignLoseByOne") info->localCommanderId = "warrior_05";

  info->leftFaction = scenario.isKovant ? Factions::Kovant : Factions::Tehlani;
  info->leftPlayerIconPath = scenario.isKovant ? kKovantIcon : kTehlaniIcon;
  info->leftPlayerCommanderRarity = ItemRarity::legendary;
  info->leftCommanderName = "Commander Wise";
  info->leftCommanderLevel = 11;
  info->leftPlayerClanBadge = 1;
  info->rightFaction = scenario.isKovant ? Factions::Tehlani : Factions::Kovant;
  info->rightPlayerIconPath = scenario.isKovant ? kTehlaniIcon : kKovantIcon;
  info->rightPlayerCommanderRarity = ItemRarity::rare;
  info->rightCommanderName = "Commander Brave";
  info->rightCommanderLevel = 5;
  info->rightPlayerClanBadge = 2;
  // The scenarios in which the opponent lacks a side tower leave all names and clan names empty,
  // which also shows the layout without them.
  if (scenario.rightTowers == kSides) {
    info->leftPlayerName = "Wren of the Long Shore";
    info->leftPlayerClanName = "Lanterns at Low Tide";
    info->rightPlayerName = "Harrow the Unhurried";
    info->rightPlayerClanName = "Rust and Thunder";
  }

  info->leftTopDead = includes(scenario.leftFallen, kTop);
  info->leftMidDead = includes(scenario.leftFallen, kMiddle);
  info->leftBotDead = includes(scenario.leftFallen, kBottom);
  info->rightTopDead = includes(scenario.rightFallen, kTop);
  info->rightMidDead = includes(scenario.rightFallen, kMiddle);
  info->rightBotDead = includes(scenario.rightFallen, kBottom);
  // With rightTowers = kBottom, as in InitFakeCampaignWinTwoTowers, the top tower is inactive and
  // the bottom one active.
  info->rightTopActive = includes(scenario.rightTowers, kTop);
  info->rightBotActive = includes(scenario.rightTowers, kBottom);
  return info;
}

// Repeats some goods on purpose of the list: InitRewards makes one card per entry and does not
// merge equal goods.
CombatResultsWidget::Rewards CreateVictoryRewards() {
  return {RandomReward("inv", "craft_food_truffle", 10, 2000),
          RandomReward("inv", "craft_food_truffle", 10, 2000),
          RandomReward("inv", "base_gourd", 10, 2000),
          RandomReward("inv", "base_gourd", 10, 2000),
          RandomReward("res", "sc", 1000, 20000),
          RandomReward("res", "xp", 1000, 20000),
          RandomReward("inv", "markWarrior", 1, 10)};
}

}  // namespace

void CombatResultsWidget::InitializeFake(std::string_view scenarioId) {
  // Compares whole ids, including case: the campaign ids start with a capital letter, the others
  // do not.
  const auto* found = std::ranges::find(kScenarios, scenarioId, &Scenario::id);
  const Scenario& scenario = found == std::end(kScenarios) ? kScenarios[0] : *found;
  const auto& curves = CurveManager::Instance();
  const bool isWon = scenario.outcome == kWon;
  if (scenario.oldStars < 0) {
    Initialize(CreateResults(scenario), curves.CombatOutro);
    StartRoutine([this, isWon]() -> engine::Routine {
      // The rewards come a moment after Initialize, as they can when a real outcome arrives late.
      co_await engine::Seconds(engine::random::Range(0.f, 0.2f));
      // A defeat or tie passes an empty list. That still marks the rewards as ready, and
      // AnimRewardsCor then takes the exit without rewards.
      SetRewards(isWon ? CreateVictoryRewards() : Rewards());
    });
    return;
  }
  Initialize(CreateResults(scenario), curves.CombatCampaignOutro);
  const auto fallen = [&](int tower) { return (scenario.rightFallen & tower) != 0; };
  int stars = 0;
  // The middle tower gives all three stars, otherwise each side tower gives one: kBottom alone
  // makes 1, kSides 2, kAll 3. Without a victory it stays 0, whatever has fallen.
  if (isWon) stars = fallen(kMiddle) ? 3 : int(fallen(kTop)) + int(fallen(kBottom));
  Rewards firstTime, mastery;
  // Rewards for the first victory need a node without stars, so oldStars = 2 gives none.
  if (scenario.oldStars == 0 && stars > 0) {
    firstTime = {RandomReward("inv", "craft_food_truffle", 10, 2000), RandomReward("inv", "base_gourd", 10, 2000),
                 RandomReward("res", "sc", 1000, 20000)};
  }
  // Mastery is rewarded on reaching three stars for the first time. From 0 to 3 stars both lists
  // are filled and two rows appear; from 2 to 3 just this one; from 3 to 3 neither, which leads to
  // a tip.
  if (scenario.oldStars != 3 && stars == 3) {
    mastery = {RandomReward("res", "xp", 1000, 20000), RandomReward("res", "sc", 1000, 20000)};
  }
  InitCampaignRewardsView(stars, firstTime, mastery);
}
