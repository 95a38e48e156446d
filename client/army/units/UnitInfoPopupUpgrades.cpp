// The two ways to upgrade a unit, ranks and training: their requirements and purchase.

#include <algorithm>

#include "client/army/units/ArmyLoadoutUI.h"
#include "client/army/units/UnitActions.h"
#include "client/army/units/UnitInfoPopup.h"
#include "client/core/runtime/SafeAction.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AudioManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/VFXUI_SparkleBlast.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnitRows.h"
#include "client/session/commands/ArmyCommands.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/NoxModal.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/NotifyAll.h"
#include "toolkit/motion/Tweens.h"

using WylGameplay::AudioManager;
using Costs = LocalUnitUtils::Costs;

// ---- Requirements

static bool HasBuilding(const auto& step) {
  // An empty buildingType means that the step asks for no building. Otherwise the player's level
  // of that type must reach buildingLevel, so a level 3 building meets a requirement of level 3 or
  // lower.
  return step.buildingType.empty() || LocalBuildingUtils::GetLevelOfType(step.buildingType) >= step.buildingLevel;
}

// Works out what the next rank costs and demands. An owned unit needs the single row of the rank
// after the shown one, a locked unit the rows of its unlock taken together. Without rows, for
// example past the last configured rank, there is no step, and the callers then hide the rank
// section or ignore the click.
std::optional<UnitInfoPopup::Step> UnitInfoPopup::NextRank() const {
  std::vector<const UnitRankConfig*> rows;
  if (IsOwned()) {
    if (const UnitRankConfig* row = LocalUnitUtils::GetUnitRankConfigForUnitId(m_unitItem, m_shown.rank + 1))
      rows = {row};
  } else if (const auto* unlockRows = LocalUnitUtils::GetUnitRankConfigsForUnlock(m_unitItem)) {
    rows = *unlockRows;
  }
  if (rows.empty()) return {};
  Step step{.costs = RedeemerObject::Flatten(LocalUnitUtils::JoinUpgradeCosts(rows))};
  for (const UnitRankConfig* row : rows) {
    step.training = std::max(step.training, row->requiredUnitTraining);
    // A Step has room for one building, so the row with the highest level wins, and on a tie the
    // earlier row stays. Rows that ask for levels 2, 5 and 3 leave level 5. Type and level are
    // replaced together, otherwise they could come from different rows.
    if (row->requiredBldgType.empty() || row->requiredBldgLevel <= step.buildingLevel) continue;
    step.buildingType = row->requiredBldgType;
    step.buildingLevel = row->requiredBldgLevel;
  }
  return step;
}

// A locked unit gets no training step: the row is looked up only for an owned one, at the level
// after the shown one.
std::optional<UnitInfoPopup::Step> UnitInfoPopup::NextTraining() const {
  const auto* row =
      IsOwned() ? LocalUnitUtils::GetUnitTrainingConfigForUnitId(m_unitItem, m_shown.training + 1) : nullptr;
  if (!row) return {};
  // The values fill the fields of Step by position: costs, building type, building level. The
  // required training is left at its default, because that is a condition for ranks.
  return Step{row->upgradeCosts, std::string(row->requiredBldgType), row->requiredBldgLevel};
}

// ---- Display of requirements

void UnitInfoPopup::RefreshAllRequirements() {
  areCostsOutdated = false;
  const std::optional<Step> rank = NextRank();
  const std::optional<Step> training = NextTraining();
  UpgradeContainer->SetActive(rank.has_value());
  TrainingContainer->SetActive(training.has_value());
  if (training) RefreshTrainingRequirements(*training, rank);
  if (rank) RefreshRankRequirements(*rank);
  // Has to follow the two calls that fill the lists, because the layout depends on the number of
  // entries in each grid.
  RefreshLayout(rank.has_value(), training.has_value());
}

// Only the soft currency decides the style. Missing shards or other goods leave the button Active,
// since a click then leads to the popup that deals with what is missing.
static CTAButton::Style StyleFor(const Costs& costs) {
  return LocalPlayerUtils::CanAffordSoftCurrency(RedeemerUtil::GetSCCost(costs)) ? CTAButton::Style::Active
                                                                                 : CTAButton::Style::Insufficient;
}

static bool HasGoodsFor(const RedeemerObject& cost) { return LocalItemUtils::CanUseItem(cost.data, cost.quantity); }
static bool IsSoftCurrencyOrOwned(const RedeemerObject& cost) {
  return LocalUnitUtils::IsSoftCurrencyReq(cost) || HasGoodsFor(cost);
}

void UnitInfoPopup::RefreshTrainingRequirements(const Step& training, const std::optional<Step>& rank) {
  using enum CTAButton::StyleColor;
  const auto canBuy = [](const Step& step) {
    // A step without costs does not count as buyable here. Training without costs is therefore not
    // highlighted, and a rank without costs does not keep the highlight from training.
    return !step.costs.empty() && HasBuilding(step) &&
           LocalPlayerUtils::CanApplySpends(step.costs, /*ignoreBuyable=*/false);
  };
  ShowCosts(*TrainingCostGrid, training);
  // Highlight training only if the rank can't be bought yet.
  const bool isNext = rank && !canBuy(*rank) && canBuy(training);
  m_trainingButton->SetState("ID_USE_MATERIALS", {}, {}, StyleFor(training.costs), isNext ? Primary : Secondary);
}

void UnitInfoPopup::RefreshRankRequirements(const Step& rank) {
  using enum CTAButton::StyleColor;
  ShowCosts(*CostsGrid, rank);
  // Whether the player can be led to a place where the goods are found. Some goods are only found by chance.
  const auto canBeFound = [](const RedeemerObject& cost) {
    return !LocalUnitUtils::IsSoftCurrencyReq(cost) && HomeMapController::HasValidGoTo(cost.data, 1, 1);
  };
  // An owned unit's button can be clicked in any case. A locked unit needs a cost with a place to
  // go to, or costs that are all soft currency or already held. If its only cost is 10 shards, the
  // player has 4 and no place leads to more, the button is disabled. An empty cost list passes,
  // because all_of is true for it.
  const bool canAct = IsOwned() || std::ranges::any_of(rank.costs, canBeFound) ||
                      std::ranges::all_of(rank.costs, &IsSoftCurrencyOrOwned);
  const bool hasShards = std::ranges::all_of(
      rank.costs, [](const RedeemerObject& cost) { return !LocalUnitUtils::IsShardReq(cost) || HasGoodsFor(cost); });
  // Chooses only the colour. Whether a click does anything depends on canAct, so a rank whose
  // building is missing can still be clicked, and BuyStep then shows the building requirement.
  const bool isReady = canAct && HasBuilding(rank) && hasShards && rank.training <= m_shown.training;
  m_upgradeButton->SetOnClickCallback(canAct ? Hux::Action<>(this, &UnitInfoPopup::OnConfirmClick) : Hux::Action<>());
  m_upgradeButton->SetState(IsOwned() ? "ID_USE_SHARDS" : "ID_UI_UNLOCK", {}, {},
                            canAct ? StyleFor(rank.costs) : CTAButton::Style::Disabled, isReady ? Primary : Secondary);
}

void UnitInfoPopup::ShowCosts(toolkit::Grid& grid, const Step& step) {
  for (engine::SceneObject* shownItem : grid.GetChildList()) Hux::Util::Destroy(shownItem);
  const CostButton::CostButtonDelegate onGoto(this, &UnitInfoPopup::OnGotoCallback);
  // A building is listed only while it is missing, and it comes before the costs.
  if (!HasBuilding(step)) {
    const auto* building =
        RulesFacade::Instance().GetBuildingConfigForType(step.buildingType, step.buildingLevel, /*allowFail=*/false);
    if (building) {
      CostItemFactory::AddRequirement(grid.Owner(), *building, LocalBuildingUtils::GetLevelOfType(step.buildingType))
          ->OnGotoButton += onGoto;
    }
  }
  // A copy, because the partition reorders the list in place and the step is const. Soft currency
  // moves to the end and the rest keeps its order: soft currency, wood, shards becomes wood,
  // shards, soft currency.
  Costs costs = step.costs;
  std::ranges::stable_partition(costs, std::not_fn(&LocalUnitUtils::IsSoftCurrencyReq));
  for (const RedeemerObject& cost : costs) {
    CostItemFactory::AddRequirement(grid.Owner(), cost)->OnGotoButton += onGoto;
  }
}

// Arranges a list of costs. If the other list is hidden, this one uses the space of both, in rows of three, and scrolls
// vertically. Otherwise it scrolls sideways.
static void LayOutCosts(toolkit::ScrollView& scroll, toolkit::Grid& grid, bool isAlone, float centerYWhenAlone) {
  constexpr int kMaxPerRow = 3;
  const bool isLong = std::ssize(grid.GetChildList()) > kMaxPerRow;
  toolkit::Panel& panel = *scroll.GetPanel();
  panel.Scroll(-panel.Owner().LocalPosition());  // reset, because it may have scrolled in the other direction
  panel.baseClipRegion = isAlone ? engine::Vector4(0, centerYWhenAlone, 350, 392) : engine::Vector4(0, 47, 350, 154);
  // The soft edge follows the scroll direction: 16 vertically for a list on its own, 32 sideways
  // for one of two lists with more than three entries. A short sideways list gets none, as nothing
  // runs past its border.
  panel.clipSoftness = isAlone ? engine::Vector2(0, 16) : engine::Vector2(isLong ? 32 : 0, 0);
  scroll.movement = isAlone ? toolkit::ScrollView::Movement::Vertical : toolkit::ScrollView::Movement::Horizontal;
  grid.maxPerLine = isAlone ? kMaxPerRow : 0;
  grid.Reposition();
  scroll.SetDragAmount(0, 0);
  if (!isAlone && isLong) scroll.MoveRelative({-20, 0});  // keeps the first item clear of the border
}

void UnitInfoPopup::RefreshLayout(bool hasRank, bool hasTraining) {
  const bool hasBoth = hasRank && hasTraining;
  if (hasRank) LayOutCosts(*ShardScrollView, *CostsGrid, !hasBoth, /*centerYWhenAlone=*/166);
  if (hasTraining) {
    LayOutCosts(*TrainingScrollView, *TrainingCostGrid, !hasBoth, /*centerYWhenAlone=*/-72);
    // The training button moves down from -76 to -313.68 when its list stands alone, to make room
    // for the taller area.
    TrainingCTAButtonGuide->Owner().SetLocalPosition({0, hasBoth ? -76 : -313.68f, 0});
  }
  LevelUpInstructions->Owner().SetActive(hasBoth);
  MaxRankInfo->Owner().SetActive(!hasRank && !hasTraining);
  const char* levelUpText = "ID_UI_LOCKED";
  // A locked unit keeps the first text, whatever steps exist. An owned one reads as being at its
  // maximum only when both rank and training have run out.
  if (IsOwned()) levelUpText = hasRank || hasTraining ? "ID_LEVELUP_LABEL" : "ID_MAX_RANK";
  LevelUpLabel->SetText(levelUpText);
  LevelUpContainer->Reposition();
}

// ---- Purchase

void UnitInfoPopup::OnConfirmClick() { BuyStep(NextRank(), &UnitInfoPopup::DoUpgradeAndRefresh); }
// Works out the step at the click instead of reusing the one last drawn. Rank and training share
// the checks in BuyStep and differ in the method they pass for the purchase itself.
void UnitInfoPopup::OnTrainingClick() { BuyStep(NextTraining(), &UnitInfoPopup::DoTrainUpAndRefresh); }
void UnitInfoPopup::OnConfirmClickDisabled() { FloatingTextManager::SpawnTextUI("ID_MISSING_REQUIREMENTS"); }
void UnitInfoPopup::OnTrainingClickDisabled() { OnConfirmClickDisabled(); }

// Decides what a click leads to. A missing building comes first and ends the attempt even if the
// goods are there. Next comes the direct purchase with what the player holds. Otherwise a popup
// lists the costs, and confirming it calls the same method with buyMissing set.
void UnitInfoPopup::BuyStep(const std::optional<Step>& step, void (UnitInfoPopup::*buy)(bool buyMissing)) {
  // The pause begun by a purchase swallows further clicks for a while. Without it, a double tap
  // would buy two levels, because the second click would already see the next step.
  if (!step || m_pause.IsActive()) return;
  const CostButton::CostButtonDelegate onFind(this, &UnitInfoPopup::OnGotoCallback);
  if (!HasBuilding(*step)) {
    CraftDeficitPopup::OpenWithBuildingReqs({}, onFind, {}, step->buildingType, step->buildingLevel);
  } else if (LocalPlayerUtils::CanApplySpends(step->costs, /*ignoreBuyable=*/false)) {
    (this->*buy)(/*buyMissing=*/false);
  } else {
    NoxModal::CloseAll();
    // The action runs after BuyStep has returned, so it captures the method pointer by value.
    CraftDeficitPopup::Open(step->costs, onFind, Hux::SafeAction::Wrap(this, [this, buy] {
                              CraftDeficitPopup::Close();
                              (this->*buy)(/*buyMissing=*/true);
                            }));
  }
}

void UnitInfoPopup::DoUpgradeAndRefresh(bool buyMissing) {
  using namespace Zindle::Unit;
  // Starts before the command is sent, so that the pause also covers a refused purchase.
  m_pause.Begin();
  if (IsOwned()) {
    const auto command = std::make_shared<UpgradeUnitRank>(m_unitItem, m_shown.rank + 1, buyMissing);
    return FinishStep(ZindleManager::TryCommand(command), "ui_unit_levelup");
  }
  const auto command = std::make_shared<UnlockUnits>(std::vector{m_unitItem}, buyMissing);
  const bool isUnlocked = ZindleManager::TryCommand(command);
  if (isUnlocked) {
    ReactiveViewLayer::Dispatcher::Dispatch(TroopUnlocked());
    FloatingTextManager::SpawnTextUI("ID_UI_SUPER_UNLOCKED");
  }
  FinishStep(isUnlocked, "ui_unit_unlock");
}

void UnitInfoPopup::DoTrainUpAndRefresh(bool buyMissing) {
  m_pause.Begin();
  const auto command =
      std::make_shared<Zindle::Unit::UpgradeUnitTraining>(m_unitItem, m_shown.training + 1, buyMissing);
  FinishStep(ZindleManager::TryCommand(command), "ui_unit_levelup");
}

// Refreshes the page after a refusal too, because the record may have changed.
void UnitInfoPopup::FinishStep(bool hasSucceeded, const char* sound) {
  // Comes before the celebration, which looks at the refreshed page to see whether a next level is
  // shown.
  RefreshPage();
  if (!hasSucceeded) return;
  AudioManager::Play(sound);
  CelebrateLevelUp();
  engine::NotifyAll("UnitInfoPopup.OnUpgradeSuccess", OnUpgradeSuccess);
}

// Plays an effect at the number of the next level or, if the unit has just reached its highest level, at the current
// one.
void UnitInfoPopup::CelebrateLevelUp() {
  const bool hasNext = NextLevelContainer->Owner().IsActive();
  engine::SceneObject& number = (hasNext ? NextLevelLabel : TroopLevelLabel)->Owner();
  engine::SceneObject* effect = VFXUI_SparkleBlast::Play(*number.Parent(), "UI/SharedComponents/VFXUI_SparkleBlast2");
  AudioManager::DisableVFXAudio(*effect);
  if (hasNext) effect->SetLocalPosition({static_cast<float>(NextLevelContainer->Width()) / 2, 0, 0});
  // The number jumps to LevelUpNumScale, and the tween brings it back to its normal scale of 1.
  number.SetLocalScale(engine::Vector3(LevelUpNumScale));
  toolkit::ScaleTween::Begin(number, LevelUpDuration, engine::Vector3(1))->method = toolkit::Tween::Method::BounceIn;
}

// Shows the player where to get an item. Closes the windows, because they would cover the map of the home base.
void UnitInfoPopup::OnGotoCallback(CostButton* button) {
  // Copies, because closing the window destroys the button.
  const std::string item = button->m_gotoItem, type = button->m_gotoType;
  const std::int32_t amount = button->m_gotoCount;
  CraftDeficitPopup::Close();
  CloseWindow();
  // The deck editor need not be open, so its instance may be null. From CloseWindow on, this
  // method uses only its local copies and static calls, no members of the window.
  if (ArmyLoadoutUI* editor = ArmyLoadoutUI::Instance()) editor->CloseWindow();
  HomeMapController::RegionFindItem(item, type, /*needDelay=*/false, amount);
}
