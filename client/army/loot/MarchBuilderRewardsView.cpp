/*
 * Shows what a march can bring: loot from the target and rewards for the commander, either one at
 * a time with a button to switch, or side by side. Everything is worked out from the properties
 * during rendering, except the goods that can be stolen from a player's base. Those are requested
 * from the world manager, arrive in OnStealableGoodsReceived and go into the state, where the next
 * call of GetStealableGoods finds them. The power ratio between the two armies decides how the
 * hints about reduced rewards look.
 */
#include "client/army/loot/MarchBuilderRewardsView.h"

#include <algorithm>
#include <limits>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/harvest/HarvestableGridView.h"
#include "client/army/loot/ClientCombatRewardUtils.h"
#include "client/army/loot/RewardInfoViews.h"
#include "client/army/select/ArmySelectConfig.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/combat/view/CombatViewUtils.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/levelups/ProgressBasedRewardsView.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/CommanderRewards.h"
#include "client/rules/world/CombatRewardUtils.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/LootUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/ItemView.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/GridViewComponent.h"
#include "client/world/data/WorldManager.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/Saturate.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Text.h"

using ArmySelect::TargetInfo;
using ArmySelect::TargetType;
using Hux::Localizer;
using MarchBuilder::RewardsMode;
using ReactiveViewLayer::ElementPtr;
using WorldShared::CombatUtils;
using WorldShared::EntityType;
using WorldShared::HarvestUtils;
using WorldShared::LootUtils;
using WorldShared::ObjectType;
using Goods = std::vector<RedeemerObject>;

namespace {

const CommanderRewards::CombatLoot& CombatLootBalance() {
  return BalanceDataFacade::Instance().Section(&BalanceData::commanderRewards).CombatLoot;
}

// Returns the lowest power ratio above 1 that changes the rewards.
float GetLowestClampValue() {
  // Entries with ratios 0.5, 1, 1.5 and 2 give 1.5. Without an entry for this currency the result
  // is 1.25, and if no ratio lies above 1 it stays at the float maximum, which a normal power
  // ratio does not reach.
  const CommanderRewards::Multiplier* coins = CombatLootBalance().Multipliers.Find("sc");
  if (!coins) return 1.25f;
  float lowestRatio = std::numeric_limits<float>::max();
  for (const auto& entry : coins->Data) {
    if (entry.ArmyPowerRatio > 1) lowestRatio = std::min(lowestRatio, entry.ArmyPowerRatio);
  }
  return lowestRatio;
}

// A multiplier without data rows does not count, so a table of empty entries gives false.
bool HasAnyCommanderRewardMultipliers() {
  for (const auto& [id, multiplier] : CombatLootBalance().Multipliers) {
    if (!multiplier.Data.empty()) return true;
  }
  return false;
}

const char* ModeName(RewardsMode mode) { return mode == RewardsMode::Loot ? "Loot" : "Rewards"; }

// Builds a text ID from the type in capitals: type "wood" with suffix "_LOOT_HEADER" gives
// "ID_UI_HARVESTTYPE_WOOD_LOOT_HEADER".
std::string HarvestHeader(const TargetInfo& target, std::string_view suffix) {
  const std::string type = HarvestUtils::GetHarvestableType(target.obj.get(), LocalPlayerUtils::EntityFaction());
  return fmt::format("ID_UI_HARVESTTYPE_{}{}", engine::ToUpper(type), suffix);
}

// The entity goes before the map object when a target has both. If neither yields a text, the
// placeholder in the title is replaced by nothing.
std::string BattleRewardsHeader(std::string_view title, const TargetInfo& target) {
  std::string_view battle;
  if (target.entity) {
    battle = CombatViewUtils::GetBattleTextForButton(*target.entity);
  } else if (target.obj) {
    battle = CombatViewUtils::GetBattleTextForButton(*target.obj);
  }
  return Localizer::Substitute(title, "battle", battle.empty() ? "" : Localizer::GetString(battle));
}

}  // namespace

// ---- Numbers

Goods MarchBuilderRewardsView::CalcRewards() const {
  return ClientCombatRewardUtils::CalcRewards(Continent(), *props->targetInfo, props->groupEntity.get(),
                                              props->selectedCommander.get(), props->selectedDeck);
}

// Gives 0 until a commander is selected, which also makes the power ratio 0.
std::int32_t MarchBuilderRewardsView::GetLocalPower() const {
  if (!props->selectedCommander) return 0;
  return ArmySelectUtils::GetLocalArmyPower(*props->selectedCommander, props->selectedDeck, *props->targetInfo);
}

float MarchBuilderRewardsView::GetPowerRatio() const {
  const auto localPower = static_cast<float>(GetLocalPower());
  const std::int32_t enemyPower = ArmySelectUtils::GetEnemyArmyPower(Continent(), *props->targetInfo);
  // Avoids a division by zero: 1000 against 800 gives 1.25, but 1000 against 0 gives 1000, which
  // is no longer a ratio. Callers that need a true ratio must check the enemy power themselves.
  return enemyPower > 0 ? localPower / static_cast<float>(enemyPower) : localPower;
}

bool MarchBuilderRewardsView::IsPlayersEntity() const {
  return props->targetInfo->entity && CombatUtils::IsPlayer(*props->targetInfo->entity);
}

// ---- Rendering

ElementPtr MarchBuilderRewardsView::Render() {
  // The mode can be left over from another target. Without the button, the player could not change it back.
  const bool showsLoot = props->rewardsMode == RewardsMode::Loot || !ShouldShowModeButton();
  auto root = GetComponentRoot();
  auto widget = root->Add(Prefab("MarchBuilderRewardsWidget", kPrefab));
  widget->Add(Bind("HeaderLabel", GOP().SetLabelText(showsLoot ? GetLootHeaderLabel() : GetRewardsHeaderLabel())));
  widget->Add(Bind("RewardsButton",
                   GOP().SetActive(ShouldShowModeButton()).SetOnClick(this, &MarchBuilderRewardsView::OnModeClicked)));
  widget->Add(Bind("ClampingIndicator", GOP()
                                            .SetActive(ShouldShowClampingIndicator())
                                            .SetOnClick(this, &MarchBuilderRewardsView::OnClampingIndicatorClicked)));
  widget->Add(
      Bind("InfoButton",
           GOP().SetActive(ShouldShowInfoButton()).SetOnClick(this, &MarchBuilderRewardsView::OnInfoButtonClicked)));
  // CalcRewards runs only when the rewards are the side on show.
  AddScroll(widget->Add(Bind("GridContainer")),
            showsLoot ? RenderLoot() : RenderRewards(CalcRewards(), kGridElementWidth, /*isClamped=*/false),
            "ScrollViewComponent", toolkit::Pivot::TopLeft);
  return root;
}

void MarchBuilderRewardsView::AddScroll(const ElementPtr& container, const ElementPtr& content, const char* id,
                                        toolkit::Pivot contentPivot) const {
  auto scroll =
      container->Add(Element<SimpleScrollViewComponent>(id, {.contentID = ModeName(props->rewardsMode),
                                                             .movement = toolkit::ScrollView::Movement::Horizontal,
                                                             .contentPivot = contentPivot}));
  // The Render methods for loot return null when there is nothing to show; the scroll view is then
  // added empty.
  if (content) scroll->Add(content);
}

// Bases of NPCs, campaign targets and reinforcements offer no choice of mode, and Render falls
// back to loot for them.
bool MarchBuilderRewardsView::ShouldShowModeButton() const {
  const TargetInfo& target = *props->targetInfo;
  const bool isNpcBase =
      target.entity && target.entity->type == EntityType::Base && !CombatInstanceData::IsPlayer(target.entity->uid);
  return !isNpcBase && target.type != TargetType::Campaign && target.type != TargetType::ReinforceBase;
}

void MarchBuilderRewardsView::OnModeClicked() {
  AudioClick::Play();
  const bool showsLoot = props->rewardsMode == RewardsMode::Loot;
  // The mode is a property, so the view cannot switch it by itself and dispatches the opposite one
  // instead.
  ReactiveViewLayer::Dispatcher::Dispatch(
      MarchBuilder::SetRewardsMode{showsLoot ? RewardsMode::Rewards : RewardsMode::Loot});
}

ElementPtr MarchBuilderRewardsView::RenderRewards(const Goods& rewards, int elementWidth, bool isClamped) const {
  auto grid = Element<ReactiveViewLayer::GridViewComponent>("GridViewComponent",
                                                            {.elementWidth = elementWidth, .elementHeight = 100});
  for (const RedeemerObject& reward : rewards) {
    // The position serves as the ID ("0", "1" and so on), which keeps IDs distinct even if the
    // same reward occurs twice.
    grid->Add(ExpectedRewardCard(std::to_string(grid->Children.size()), reward, isClamped));
  }
  return grid;
}

// ---- Loot

ElementPtr MarchBuilderRewardsView::RenderLoot() {
  const TargetInfo& target = *props->targetInfo;
  // Without a map object, only a base has loot to show; this must come first because the lines
  // below read the object.
  if (!target.obj) return target.entity && target.entity->type == EntityType::Base ? RenderBaseLoot() : nullptr;
  if (target.obj->type == ObjectType::Harvestable) return RenderHarvestableLootGrid();
  const Goods* loot = target.obj->lootData ? target.obj->lootData->Find(LocalPlayerUtils::Faction()) : nullptr;
  if (!loot || loot->empty()) return nullptr;
  // A short list is centered, while a longer one starts at the left edge so that its first items
  // are in view.
  const bool isCentered = std::ssize(*loot) <= kMaxItemsToCenter;
  return CostItemGridView::CreateElement({.pivot = isCentered ? toolkit::Pivot::Top : toolkit::Pivot::TopLeft,
                                          .lootList = *loot,
                                          .style = CostButton::LabelStyle::Reward});
}

ElementPtr MarchBuilderRewardsView::RenderHarvestableLootGrid() const {
  const TargetInfo& target = *props->targetInfo;
  const CommanderData* commander = props->selectedCommander.get();
  // Nobody is on the spot yet, so the grid is made from the map object and takes the player's
  // group, if there is one, into account.
  if (!target.entity) {
    return HarvestableGridView::ElementWithEntity(Continent(), *target.obj, /*includeCommonLoot=*/true,
                                                  kMaxItemsToCenter, props->groupEntity.get(), commander);
  }
  // An entity that is there but not harvesting gets an empty group instead of a grid.
  if (!HarvestUtils::IsHarvesting(Continent(), *target.entity)) return Group("NoGrid");
  return HarvestableGridView::Element(Continent(), *target.entity, *target.obj, kMaxItemsToCenter, commander);
}

ElementPtr MarchBuilderRewardsView::RenderBaseLoot() {
  const auto& base = *props->targetInfo->entity;
  // A player's base shows what can be stolen from it; another base shows its own reward data, or
  // nothing if that is empty.
  if (CombatUtils::IsPlayer(base)) {
    return HarvestableGridView::Element(GetStealableGoods(), kMaxItemsToCenter, CostButton::LabelStyle::Reward);
  }
  if (base.rewardData.empty()) return nullptr;
  return Element<ProgressBasedRewardsView>("ProgressBasedRewardsView", ProgressBasedRewardsView::MakeProperties(base));
}

// Returns the goods if they are already in the state for this target, and otherwise requests them
// and returns an empty list. SetState in the callback then brings the view to render again with
// the goods. Own reinforcements steal nothing, so they end before any request.
Goods MarchBuilderRewardsView::GetStealableGoods() {
  const TargetInfo& target = *props->targetInfo;
  if (!target.entity || target.type == TargetType::ReinforceBase) return {};
  if (state->uid != target.entity->uid) {
    auto* world = Hux::Zentro::Hub::Find<WorldManager>();
    // One render can come here twice, once for the header and once for the grid, and requestedUid
    // keeps that to a single request per target. It is set only if the world manager exists, so
    // without one a later render tries again.
    if (world && engine::SetIfChanged(requestedUid, target.entity->uid)) {
      world->GetStealableGoods(target.entity->uid, {this, &MarchBuilderRewardsView::OnStealableGoodsReceived});
    }
    return {};
  }
  // An answer without goods still stores its uid, so it ends here and is not requested again.
  if (!state->stealableGoods) return {};
  // Without a commander there is no steal value to apply, so the goods are shown as the answer
  // lists them.
  if (!props->selectedCommander) return WorldViewUtils::GetStealableResourcesForDisplay(state->stealableGoods.get());
  const auto tags = LootUtils::LootStealTags(target.entity.get(), target.obj.get(), LocalPlayerUtils::EntityFaction());
  // The buffed value is a float; Saturate keeps it within the 32-bit range that the calculation
  // below takes.
  const float steal = ClientCommanderUtils::GetBuffedCommanderLootSteal(*props->selectedCommander, tags).BuffedValue;
  return RedeemerUtil::FactionSwapRedeemerObjects(
      LootUtils::CalcStolenLootRedeemsForBase(*state->stealableGoods, engine::Saturate<std::int32_t>(double{steal}),
                                              /*isPlayer=*/true),
      "");
}

void MarchBuilderRewardsView::OnStealableGoodsReceived(const std::shared_ptr<const Goods>& goods, std::int64_t uid) {
  // The uid is kept with the goods so that GetStealableGoods can tell whose they are. If the
  // answer for one base arrives after the player has moved on to another, the uids differ and the
  // goods are not shown for the wrong base.
  SetState({uid, goods});
}

// ---- Headers

std::string MarchBuilderRewardsView::GetLootHeaderLabel() {
  const TargetInfo& target = *props->targetInfo;
  // Comes before the switch because a player's base has its own header whatever the type of the
  // target. The header follows the goods, so it changes once they arrive.
  if (IsPlayersEntity() && target.entity->type == EntityType::Base) {
    return GetStealableGoods().empty() ? "ID_NO_STEALABLE_RESOURCES" : "ID_STEALABLE_RESOURCES";
  }
  switch (target.type) {
    case TargetType::JoinHarvestRally:
    case TargetType::StartHarvestRally:
    case TargetType::ViewHarvestRally: return HarvestHeader(target, "_RALLY_LOOT_HEADER");
    case TargetType::JoinAttackRally:
    case TargetType::StartAttackRally:
    case TargetType::ViewAttackRally:
      return IsPlayersEntity() ? "ID_UI_PVP_RALLY_ATTACK_LOOT_HEADER" : "ID_UI_NPC_RALLY_ATTACK_LOOT_HEADER";
    case TargetType::Harvest: return HarvestHeader(target, "_LOOT_HEADER");
    case TargetType::Attack: return "ID_UI_ATTACK_LOOT_HEADER";
    case TargetType::Campaign: {
      const auto* campaign = CampaignManager::Instance();
      // Stays empty if there is no campaign manager or no map object to take the ID from.
      return campaign && target.obj ? campaign->getMarchRewardsHeader(target.obj->configId) : std::string();
    }
    default: return {};
  }
}

// Types without a case, such as campaign and reinforcement, get an empty text. Render does not ask
// for it there, since these targets always show their loot.
std::string MarchBuilderRewardsView::GetRewardsHeaderLabel() const {
  const TargetInfo& target = *props->targetInfo;
  switch (target.type) {
    case TargetType::JoinHarvestRally:
    case TargetType::StartHarvestRally:
    case TargetType::ViewHarvestRally: return "ID_UI_HARVEST_RALLY_REWARDS_HEADER";
    case TargetType::JoinAttackRally:
    case TargetType::StartAttackRally:
    case TargetType::ViewAttackRally: return BattleRewardsHeader("ID_UI_RALLY_ATTACK_REWARDS_HEADER", target);
    case TargetType::Harvest: return "ID_UI_HARVEST_REWARDS_HEADER";
    case TargetType::Attack: return BattleRewardsHeader("ID_UI_ATTACK_REWARDS_HEADER", target);
    default: return {};
  }
}

// ---- Explanations

bool MarchBuilderRewardsView::ShouldShowClampingIndicator() const {
  const auto& entity = props->targetInfo->entity;
  // IsPlayersEntity also proves that the entity is not null, which the next line relies on.
  if (!props->selectedCommander || props->selectedDeck.empty() || !IsPlayersEntity()) return false;
  // Applies to single bases and armies only; a target with group data is left out.
  if (entity->groupData || (entity->type != EntityType::Base && entity->type != EntityType::Army)) return false;
  if (props->rewardsMode != RewardsMode::Rewards) return false;
  const std::int32_t enemyPower = ArmySelectUtils::GetEnemyArmyPower(Continent(), *props->targetInfo);
  // A multiplier below 1 means that the difference in power reduces at least one reward.
  return WorldShared::CombatRewardUtils::GetLowestCombatRewardMultiplier(GetLocalPower(), enemyPower) < 1;
}

void MarchBuilderRewardsView::OnClampingIndicatorClicked() {
  RewardClampingInfoProperties info;
  info.rewards = CalcRewards();
  info.powerRatio = GetPowerRatio();
  RewardClampingInfoControllerView::Open(std::move(info));
}

bool MarchBuilderRewardsView::ShouldShowInfoButton() const {
  const TargetInfo& target = *props->targetInfo;
  // The info button gives way to the clamping indicator, so the two are not shown together.
  if (!target.HasFlagSet(TargetType::AttackOrRallyAction) || ShouldShowClampingIndicator()) return false;
  return props->groupEntity || (target.entity && target.entity->type == EntityType::Base);
}

void MarchBuilderRewardsView::OnInfoButtonClicked() {
  AudioClick::Play();
  const TargetInfo& target = *props->targetInfo;
  // The first match wins, so the order matters: an NPC target gets the NPC text even if its type
  // is Attack. What is left with a map object is about a harvest, and the default covers a rally
  // against a player's base. TITLE and BODY complete the prefix.
  const char* textIdPrefix = "ID_UI_BASE_ATK_RALLY_REWARDS_INFO_";
  if (target.entity && CombatUtils::IsNPC(*target.entity)) {
    textIdPrefix = "ID_UI_NPC_BASE_ATK_REWARDS_INFO_";
  } else if (target.type == TargetType::Attack) {
    textIdPrefix = "ID_UI_BASE_ATK_REWARDS_INFO_";
  } else if (target.obj) {
    textIdPrefix = "ID_UI_HARVST_ATK_RALLY_REWARDS_INFO_";
  }
  GenericModal::Open({.title = textIdPrefix + std::string("TITLE"),
                      .msg = textIdPrefix + std::string("BODY"),
                      .leftButtonText = "ID_UI_OK"});
}

// ---- Loot and rewards side by side

bool MarchBuilderRewardsAndLootView::ShouldShowClampingIndicator() const {
  // Unlike the check for the single view, this one ignores the mode, as both sides are visible,
  // and does not compare the powers. It asks only whether multipliers exist for a fight against a
  // player; Render adds the conditions on rewards and enemy power.
  const TargetInfo& target = *props->targetInfo;
  return !target.HasFlagSet(TargetType::HarvestAction) && target.entity &&
         CombatInstanceData::IsPlayer(target.entity->uid) && HasAnyCommanderRewardMultipliers();
}

ElementPtr MarchBuilderRewardsAndLootView::Render() {
  const TargetInfo& target = *props->targetInfo;
  const float powerRatio = GetPowerRatio();
  const Goods rewards = CalcRewards();
  // Kept for UpdateRewardsScroll, which needs the number of cards but has no access to this list.
  numRewards = rewards.size();
  // An enemy power of at least 1 guarantees that powerRatio is a real ratio and not the bare local
  // power.
  const bool isClamped =
      !rewards.empty() && ArmySelectUtils::GetEnemyArmyPower(Continent(), target) >= 1 && ShouldShowClampingIndicator();
  const ArmySelectConfig* config = ArmySelectConfig::Instance();
  const bool isTrivial = config && config->GetCombatInfo(powerRatio).difficultyId == "Trivial";

  auto root = GetComponentRoot();
  auto widget = root->Add(Prefab("MarchBuilderRewardsAndLootWidget", kPrefab));
  auto indicator = GOP().SetActive(isClamped);
  if (isClamped) {
    // Red means that the ratio has reached the first step above 1, blue that it is still below. If
    // that step is 1.5, a ratio of 1.6 is red and 1.2 is blue.
    indicator.SetWidgetColor(powerRatio >= GetLowestClampValue() ? StyleGuide::red() : StyleGuide::blue())
        .SetOnClick(this, &MarchBuilderRewardsAndLootView::OnClampingIndicatorClicked);
  }
  widget->Add(Bind("ClampingIndicator", std::move(indicator)));
  auto sides = widget->Add(Bind("RewardsWidget"));
  constexpr float kXBesideRewards = -118;  // without rewards, the loot is centered
  const float x = rewards.empty() ? 0 : kXBesideRewards;
  auto lootSide = sides->Add(Bind("LootSide", GOP().SetLocalPosition({x, 0, 0})));
  sides->Add(Bind("Line", GOP().SetActive(!rewards.empty())));
  lootSide->Add(
      Bind("LootText", GOP().SetLabelText(target.HasFlagSet(TargetType::HarvestAction) ? "ID_UI_WARPARTY_RESOURCES"
                                                                                       : "ID_UI_WARPARTY_LOOT")));
  AddScroll(lootSide->Add(Bind("LootGrid")), RenderLoot(), "ScrollViewComponent", toolkit::Pivot::Center);
  auto rewardsSide = sides->Add(Bind("RewardsSide"));
  rewardsSide->Add(Bind("RewardsText", GOP().SetActive(!rewards.empty())));
  AddScroll(rewardsSide->Add(Bind("RewardsGrid")),
            RenderRewards(rewards, kLootGridElementWidth, isClamped && isTrivial), "RewardsScroll",
            toolkit::Pivot::Center);
  return root;
}

// If the rewards do not fit, makes them scrollable, and starts with the first one.
void MarchBuilderRewardsAndLootView::UpdateRewardsScroll() {
  // Does nothing as long as the scroll view does not exist. Render must have run before, because
  // it sets numRewards.
  if (!rewardsScroll) return;
  // The width of all cards beyond the visible part. With cards 100 wide and room for 250, four
  // cards give 400 - 250 = 150. The content is centered, so half of that, 75, hangs over on each
  // side, and moving by this half brings the first card into view. With two cards the result is
  // negative, and dragging is turned off.
  const float overhang = static_cast<float>(numRewards) * kLootGridElementWidth - kRewardsWidth;
  rewardsScroll->ToggleDraggable(overhang > 0);
  if (overhang > 0) rewardsScroll->MoveTo(overhang / 2);
}
