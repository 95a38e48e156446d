/*
 * Draws the target panel of a pending rally: a header, then either statistics or a portrait, then
 * rewards and at most one button. Render gives each container to its own helper, and the helpers
 * read the rally and the target from the props and the armies from the continent context. The
 * button's type is worked out when it is drawn and again when it is clicked, so a click acts on
 * the state at that moment.
 */
#include "client/army/rallies/PendingRallyDetailsTargetView.h"

#include "client/army/loot/MarchBuilderRewardsView.h"
#include "client/army/march/MarchBuilderTargetView.h"
#include "client/army/rallies/ActiveRallyUtils.h"
#include "client/army/rallies/RallyActions.h"
#include "client/army/select/ArmySelectCards.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/ui/view/Dispatcher.h"

using ArmySelect::StatCard;
using ArmySelect::TargetType;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;
using WorldShared::ArmyPowerUtils;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::ObjectType;
using WorldShared::RallyUtils;

ElementPtr PendingRallyDetailsTargetView::Render() {
  auto root = GetComponentRoot();
  auto widget =
      root->Add(Prefab("MarchBuilderTargetWidget", "UI/SharedComponents/MarchBuilder/MarchBuilderTargetWidget"));
  MarchBuilderTargetHeaderProperties header;
  header.targetInfo = props->targetInfo;
  header.targetMode = props->targetMode;
  widget->Add(Bind("HeaderContainer"))
      ->Add(Element<MarchBuilderTargetHeaderView>("MarchBuilderTargetHeaderView", std::move(header)));
  AddTarget(*widget->Add(Bind("TopContainer")));
  AddRewards(*widget->Add(Bind("BottomContainer")));
  AddButton(*widget->Add(Bind("ButtonContainer")));
  return root;
}

// ---- The target

void PendingRallyDetailsTargetView::AddTarget(ReactiveViewLayer::ViewElement& container) const {
  if (props->targetMode == MarchBuilder::TargetMode::Stats) {
    container.Add(Element<SimpleScrollViewComponent>("PendingRallyDetailsStatsView"))
        ->Add(ArmySelect::StatsGridView::Element("StatsGridView", GetPowerProps(), GetStatCards()));
    return;
  }
  MarchBuilderTargetPortraitProperties portrait;
  portrait.targetInfo = props->targetInfo;
  portrait.groupEntity = props->pendingRally->leaderEntity;
  portrait.powerProps = GetPowerProps();
  container.Add(Element<MarchBuilderTargetPortraitView>("MarchBuilderTargetPortraitView", std::move(portrait)));
}

std::optional<PowerProperties> PendingRallyDetailsTargetView::GetPowerProps() const {
  const ClientContinentContext& context = **continentContext;
  const auto &target = props->targetInfo->entity, &leader = props->pendingRally->leaderEntity;
  // A target without an entity has no defenders to sum, and a leader without a group has no
  // participants, so there is nothing to compare.
  if (!target || !RallyUtils::HasGroup(*leader)) return {};
  const auto sum = [&](const RallyUtils::Entities& armies, const std::string& tags) {
    std::int32_t power = 0;
    for (const auto& army : armies) power += ArmyPowerUtils::GetArmyPower(context, *army, tags);
    return power;
  };
  PowerProperties powers;
  // The leader's tags are applied to every participant; no army's own tags are looked up.
  powers.myPower = sum(RallyUtils::GetRallyParticipantEntities(context, *leader),
                       ArmyPowerUtils::GetTagsFromEntity(context, *leader));
  // The target can be the leader itself. Only myPower is filled then; otherwise the same armies
  // would count on both sides.
  if (target->eid == leader->eid) return powers;
  // A target defends alone unless it is a base or has a group. With a power of 300 it gives an
  // enemyPower of 300; if its group consists of armies with 300 and 200, the sum is 500.
  RallyUtils::Entities defenders{target};
  if (target->type == EntityType::Base) {
    defenders = RallyUtils::GetBaseRallyParticipants(context, target);
  } else if (RallyUtils::HasGroup(*target)) {
    defenders = RallyUtils::GetRallyParticipantEntities(context, *target);
  }
  // Unlike the leader's tags above, these are also requested with the local player's faction, and
  // one set serves for all defenders.
  const std::string tags = ArmyPowerUtils::GetTagsFromEntity(context, *target, LocalPlayerUtils::EntityFaction());
  powers.enemyPower = sum(defenders, tags);
  return powers;
}

static bool IsArmyOrBase(const EntityData* entity) {
  return entity && (entity->type == EntityType::Base || entity->type == EntityType::Army);
}

std::vector<StatCard> PendingRallyDetailsTargetView::GetStatCards() const {
  const ClientContinentContext& context = **continentContext;
  const ArmySelect::TargetInfo& target = *props->targetInfo;
  EntityData& leader = *props->pendingRally->leaderEntity;
  std::vector<StatCard> cards;
  // In an attack, a target that is no army, base or Attackable object gets no cards, not even the
  // travel time. IsArmyOrBase accepts a null entity, so a target may consist of an object alone.
  if (target.type == TargetType::ViewAttackRally && !IsArmyOrBase(target.entity.get()) &&
      (!target.obj || target.obj->type != ObjectType::Attackable)) {
    return cards;
  }
  if (leader.type == EntityType::Army) {
    cards.push_back(ArmySelectCards::GetTravelDurationCardProps(context, leader, target));
  }
  if (target.type == TargetType::ViewHarvestRally && target.obj) {
    cards.push_back(ArmySelectCards::GetHarvestDurationCardProps(context, nullptr, target, &leader));
    cards.push_back(ArmySelectCards::GetHarvestSkillCardProps(context, nullptr, target, &leader));
  } else if (target.type == TargetType::ViewAttackRally && target.entity &&
             CombatInstanceData::IsPlayer(target.entity->uid)) {
    cards.push_back(ArmySelectCards::GetLootStealCardProps(context, leader, target));
  }
  return cards;
}

void PendingRallyDetailsTargetView::AddRewards(ReactiveViewLayer::ViewElement& container) const {
  const auto& entity = props->pendingRally->targetEntity;
  const auto& object = props->pendingRally->targetObject;
  // This checks the rally's own target rather than targetInfo. An object qualifies only if it is
  // Harvestable, so an Attackable object without an entity shows no rewards.
  if (!IsArmyOrBase(entity.get()) && (!object || object->type != ObjectType::Harvestable)) return;
  MarchBuilderRewardsProperties rewards;
  rewards.targetInfo = props->targetInfo;
  rewards.rewardsMode = props->rewardsMode;
  rewards.groupEntity = props->pendingRally->leaderEntity;
  container.Add(Element<MarchBuilderRewardsView>("MarchBuilderRewardsView", std::move(rewards)));
}

// ---- The button

PendingRallyDetailsTargetView::ButtonType PendingRallyDetailsTargetView::GetButtonType() const {
  const WorldShared::ActiveRallyData& rally = *props->pendingRally;
  // Without a localEntity the button offers Reinforce for a defense and Join for the rest. With
  // one, Launch is left to the leader of a rally that is not a defense; a player who has merely
  // joined gets None.
  if (!rally.localEntity) return rally.IsDefenseRally() ? ButtonType::Reinforce : ButtonType::Join;
  const bool isOwn = (*continentContext)->IsLocalEntity(*rally.leaderEntity);
  return isOwn && !rally.IsDefenseRally() ? ButtonType::Launch : ButtonType::None;
}

bool PendingRallyDetailsTargetView::IsButtonEnabled(ButtonType type) const {
  const ClientContinentContext& context = **continentContext;
  if (type == ButtonType::Launch) return RallyUtils::CanLaunchNow(context, *props->pendingRally);
  // Join and Reinforce share this check, and Success is the single outcome that enables them.
  return LocalPlayerUtils::ShouldAllowJoinGroup(context, *props->pendingRally->leaderEntity) ==
         WorldShared::RallyJoinOutcome::Success;
}

void PendingRallyDetailsTargetView::AddButton(ReactiveViewLayer::ViewElement& container) {
  // ButtonType is the index: Launch is 2 and picks ID_UI_LAUNCH_PENDING_RALLY. The empty label at
  // 0 belongs to None, for which the method returns before reading the table.
  constexpr const char* kLabels[] = {"", "ID_JOIN_RALLY", "ID_UI_LAUNCH_PENDING_RALLY", "ID_REINFORCE"};
  const ButtonType type = GetButtonType();
  if (type == ButtonType::None) return;
  CTAButtonProperties button;
  button.label1 = kLabels[static_cast<std::size_t>(type)];
  button.style = IsButtonEnabled(type) ? CTAButton::Style::Active : CTAButton::Style::Disabled;
  button.useContainerBounds = true;
  button.turnOnVfx = true;
  // The handler is set for the disabled style too, as OnButtonClicked has its own path for a
  // refused launch.
  button.onClick = {this, &PendingRallyDetailsTargetView::OnButtonClicked};
  container.Add(CTAButtonView::Element("CTAButton", button));
}

// If the player cannot join, `RallyStore` shows why.
void PendingRallyDetailsTargetView::OnButtonClicked() {
  const auto& leader = props->pendingRally->leaderEntity;
  const ButtonType type = GetButtonType();
  switch (type) {
    case ButtonType::Join: return Dispatcher::Dispatch(RallyJoinClicked{leader->eid});
    case ButtonType::Reinforce: return Dispatcher::Dispatch(TryToReinforce{leader});
    case ButtonType::Launch:
      // Checked again here, as the answer may have changed since the button was drawn.
      if (!IsButtonEnabled(type)) return ActiveRallyUtils::ExplainRefusedLaunch(*props->pendingRally);
      return Dispatcher::Dispatch(LaunchRally{leader->eid});
    case ButtonType::None: return;
  }
}
