/*
 * Builds the stats panel for the chosen commander. Render looks up the commander, tries for a
 * comparison of both armies' power, then collects the cards and gives both to one grid. The two
 * results depend on each other: the card with the player's own power is requested only when there
 * is no comparison, so that number is not shown twice. The map context and the deck may both be
 * missing, and the parts that need them are then left out.
 */
#include "client/army/select/ArmySelectStatsView.h"

#include "client/army/commanders/CommanderUtils.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/CombatUtils.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"

using ArmySelect::StatCard;
using ArmySelect::TargetInfo;
using ArmySelect::TargetType;
using WorldShared::EntityType;
using WorldShared::ObjectType;

// Campaign is not included. GetArmyPowerCompareCard adds it on its own, while GetStatCards treats
// a campaign target as no fight, so it gets no loot card and skips the early return there.
static bool IsFight(TargetType type) {
  return type == TargetType::Attack || type == TargetType::StartAttackRally || type == TargetType::JoinAttackRally ||
         type == TargetType::AvE;
}

static bool IsHarvest(TargetType type) {
  return type == TargetType::Harvest || type == TargetType::StartHarvestRally || type == TargetType::JoinHarvestRally;
}

static bool IsAttackable(const TargetInfo& target) { return target.obj && target.obj->type == ObjectType::Attackable; }

std::optional<PowerProperties> ArmySelectStatsView::GetArmyPowerCompareCard(const CommanderData& commander) const {
  // The target is dereferenced unchecked. ArmySelectStore keeps this pointer non-null by storing
  // an empty TargetInfo in place of null.
  const TargetInfo& target = *props->armySelectState->targetInfo;
  const auto& context = *continentContext;
  const bool hasArmy =
      target.entity && (target.entity->type == EntityType::Base || target.entity->type == EntityType::Army);
  const bool isFight = IsFight(target.type) || target.type == TargetType::Campaign;
  // Enemy power is compared for bases, armies and attackable objects. An attack on a ControlPoint
  // entity without such an object yields no comparison, so Render asks GetStatCards for the own
  // power card instead.
  if (!context || !props->selectedDeck || !isFight || (!hasArmy && !IsAttackable(target))) return {};
  return PowerProperties{ArmySelectUtils::GetLocalArmyPower(commander, *props->selectedDeck, target),
                         ArmySelectUtils::GetEnemyArmyPower(*context, target)};
}

std::vector<StatCard> ArmySelectStatsView::GetStatCards(const CommanderData& commander, bool wantsPower) const {
  const TargetInfo& target = *props->armySelectState->targetInfo;
  const auto& context = *continentContext;
  const auto& deck = props->selectedDeck;
  const bool isFight = IsFight(target.type);
  const bool fightsEntity = isFight && target.entity && target.entity->type != EntityType::AllianceHome;
  // A fight with neither a suitable entity nor an attackable object gets no cards at all, not even
  // those for the deck.
  if (isFight && !fightsEntity && !IsAttackable(target)) return {};

  std::vector<StatCard> cards;
  if (deck && wantsPower) cards.push_back(ArmySelectCards::GetArmyPowerCardProps(commander, *deck, target));
  if (context && target.HasFlagSet(TargetType::World)) {
    // A missing duration still adds a default card, so the cards after it keep their positions.
    cards.push_back(ArmySelectCards::GetTravelDurationCardProps(*context, commander, target).value_or(StatCard()));
  }
  // The object's config must also be known as harvestable; a harvest type alone is not enough.
  const bool isHarvest = IsHarvest(target.type) && target.obj &&
                         WorldRulesFacade::Instance().GetWorldHarvestableConfig(target.obj->configId);
  if (context && isHarvest) {
    WorldShared::EntityData* rally = props->groupEntity.get();
    cards.push_back(ArmySelectCards::GetHarvestDurationCardProps(*context, &commander, target, rally));
    cards.push_back(ArmySelectCards::GetHarvestSkillCardProps(*context, &commander, target, rally));
  }
  // fightsEntity already implies an entity, so it has to be tested before the dereference.
  if (fightsEntity && WorldShared::CombatUtils::IsPlayer(*target.entity)) {
    cards.push_back(ArmySelectCards::GetLootStealCardProps(commander, target));
  }
  if (deck) {
    for (StatCard& card : ArmySelectCards::GetGlobalUnitLevelCardProps(*deck)) cards.push_back(std::move(card));
    for (StatCard& card : ArmySelectCards::GetUnitLevelCardProps(commander, *deck, target)) {
      cards.push_back(std::move(card));
    }
  }
  return cards;
}

ReactiveViewLayer::ElementPtr ArmySelectStatsView::Render() {
  const auto commander = CommanderUtils::GetCommanderData(props->armySelectState->selectedCommanderId);
  std::optional<PowerProperties> comparison;
  std::vector<StatCard> cards;
  if (commander) {
    comparison = GetArmyPowerCompareCard(*commander);
    // Needs the comparison from the line above, because its absence is what turns the power card
    // on.
    cards = GetStatCards(*commander, !comparison);
  }
  auto root = GetComponentRoot();
  auto scroll = root->Add(Element<SimpleScrollViewComponent>("ScrollViewComponent"));
  // Without a commander the grid is still added, with no comparison and an empty card list.
  scroll->Add(ArmySelect::StatsGridView::Element("StatsGridView", comparison, cards));
  return root;
}
