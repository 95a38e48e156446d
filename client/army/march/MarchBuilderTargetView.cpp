/*
 * Builds the target panel of the march builder: a header, a rewards area, either stats or a
 * portrait, and the send button. The panel's Render gathers target, selected commander, deck and
 * rally into one MarchComparison, from which the rewards, stats and portrait views are filled. The
 * header works out name, level and reinforcements from the target alone, and an entity on the hex
 * takes precedence over a map object there. The views keep no state of their own: the toggle and
 * the button dispatch actions, and the display mode is read from marchBuilderState on each render.
 */
#include "client/army/march/MarchBuilderTargetView.h"

#include "client/army/commanders/CommanderUtils.h"
#include "client/army/loot/MarchBuilderRewardsView.h"
#include "client/army/select/ArmySelectConfig.h"
#include "client/army/select/ArmySelectStatsView.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/combat/view/CombatViewUtils.h"
#include "client/core/text/Localizer.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEItemModals.h"
#include "client/modes-extra/ave/screens/AvEMarchBuilderRewardsView.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/progression/campaign/CampaignArmyViews.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/kit/ToggleButtonView.h"
#include "client/world/details/WorldDetailsPopup.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"

using ArmySelect::TargetInfo;
using ArmySelect::TargetType;
using Hux::Localizer;
using MarchBuilder::TargetMode;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;
using WorldShared::EntityType;
using WorldShared::ObjectType;

ElementPtr MarchBuilderTargetView::Render() {
  const auto& choice = props->armySelectState;
  const auto& target = choice->targetInfo;
  const TargetMode mode = props->marchBuilderState->targetMode;
  MarchComparison march;
  march.targetInfo = target;
  march.selectedCommander = CommanderUtils::GetCommanderData(choice->selectedCommanderId);
  // A missing deck becomes an empty one, so the code below has a single case to test for. The
  // stats view is the exception: its selectedDeck is left unset when the deck is empty.
  march.selectedDeck = ArmySelectUtils::GetSelectedDeck(*choice).value_or(ArmySelectUtils::Deck());
  const bool isJoining = target->type == TargetType::JoinAttackRally || target->type == TargetType::JoinHarvestRally;
  // The context holds a shared pointer that may be null, hence the check before it is used. A
  // rally is looked up just for the two join types, by the target's hex and the local alliance; in
  // other cases, or if none is pending there, groupEntity stays null.
  if (const auto& context = *continentContext; context && isJoining) {
    const auto* group = WorldShared::RallyUtils::GetPendingRallyAt(*context, target->pos, AllianceUtils::LocalAID());
    if (group) march.groupEntity = context->continent().TryGetEntity(group->eid);
  }

  auto root = GetComponentRoot();
  auto widget =
      root->Add(Prefab("MarchBuilderTargetWidget", "UI/SharedComponents/MarchBuilder/MarchBuilderTargetWidget"));
  MarchBuilderTargetHeaderProperties header;
  // The order of the conditions matters: the commander is dereferenced in the talent check, so it
  // must be known to exist by then. In Stats mode the badge stays hidden whatever the talents are.
  header.showBadge = mode != TargetMode::Stats && march.selectedCommander && !march.selectedDeck.empty() &&
                     ArmySelectUtils::HasInactiveUnitLevelTalent(*march.selectedCommander, march.selectedDeck, *target);
  header.targetInfo = target;
  header.targetMode = mode;
  widget->Add(Bind("HeaderContainer"))
      ->Add(Element<MarchBuilderTargetHeaderView>("MarchBuilderTargetHeaderView", std::move(header)));
  // This must come before the portrait is filled, because march is moved from there and its
  // pointers and deck would then be empty.
  AddRewards(*widget->Add(Bind("BottomContainer")), march);
  auto top = widget->Add(Bind("TopContainer"));
  if (mode == TargetMode::Stats) {
    ArmySelectStatsProperties stats;
    stats.armySelectState = choice;
    if (!march.selectedDeck.empty()) stats.selectedDeck = march.selectedDeck;
    stats.groupEntity = march.groupEntity;
    top->Add(Element<ArmySelectStatsView>("MarchBuilderTargetStatsView", std::move(stats)));
  } else {
    MarchBuilderTargetPortraitProperties portrait;
    // The cast picks out the MarchComparison base, so the assignment fills that part and leaves
    // the GameObjectProperties part at its defaults. Do not read march after this line.
    static_cast<MarchComparison&>(portrait) = std::move(march);
    top->Add(Element<MarchBuilderTargetPortraitView>("MarchBuilderTargetPortraitView", std::move(portrait)));
  }
  widget->Add(Bind("ButtonContainer"))->Add(CTAButtonView::Element("SendButton", GetSendButtonProps()));
  return root;
}

// Picks at most one rewards view for the container. The special modes are handled first and
// return, so that they never reach the general rewards below.
void MarchBuilderTargetView::AddRewards(ReactiveViewLayer::ViewElement& container, const MarchComparison& march) const {
  const TargetInfo& target = *march.targetInfo;
  const auto& entity = target.entity;
  const bool isBase = entity && entity->type == EntityType::Base;
  // Without a commander there is nothing to show. An entity must be a base or an army to go on, so
  // a control point ends here, while a target without an entity, such as a harvestable object,
  // continues.
  if (!march.selectedCommander || (entity && !isBase && entity->type != EntityType::Army)) return;
  if (target.type == TargetType::AvE) {
    // Loot is stored per faction. If the object, its loot data or the entry for the player's
    // faction is missing, the area stays empty; the return below still applies, so the general
    // rewards do not step in.
    const auto* loot =
        target.obj && target.obj->lootData ? target.obj->lootData->Find(LocalPlayerUtils::Faction()) : nullptr;
    if (loot) container.Add(Element<AvEMarchBuilderRewardsView>("MarchBuilderRewardsView", {.combatRewards = *loot}));
    return;
  }
  if (target.type == TargetType::Campaign) {
    container.Add(
        Element<CampaignMarchBuilderRewardsView>("CampaignMarchBuilderRewardsView", {.nid = target.obj->configId}));
    return;
  }
  MarchBuilderRewardsProperties rewards;
  rewards.targetInfo = march.targetInfo;
  rewards.selectedCommander = march.selectedCommander;
  rewards.selectedDeck = march.selectedDeck;
  rewards.groupEntity = march.groupEntity;
  rewards.rewardsMode = props->marchBuilderState->rewardsMode;
  // Reinforcing a base and marching to an NPC base get the plain rewards view; the rest get the
  // view with rewards and loot. isBase is tested first because it implies that the entity exists.
  const bool showsSingleList =
      target.type == TargetType::ReinforceBase || (isBase && WorldShared::CombatUtils::IsNPC(*entity));
  container.Add(showsSingleList
                    ? Element<MarchBuilderRewardsView>("MarchBuilderRewardsView", std::move(rewards))
                    : Element<MarchBuilderRewardsAndLootView>("MarchBuilderRewardsAndLootView", std::move(rewards)));
}

// ---- The button

static std::string SendButtonText(const TargetInfo& target) {
  // The result is a text key or a text from the combat and harvest helpers. Types without a case,
  // such as DonateToCP, end in the default and give an empty label.
  switch (target.type) {
    case TargetType::Invalid: return "ID_SEND_PARTY";
    case TargetType::Attack:
      // An entity decides the wording even if there is an object too. With neither of them the
      // label is empty.
      if (target.entity) return std::string(CombatViewUtils::GetBattleTextForButton(*target.entity));
      return target.obj ? std::string(CombatViewUtils::GetBattleTextForButton(*target.obj)) : std::string();
    case TargetType::Harvest: {
      const auto faction = LocalPlayerUtils::EntityFaction();
      return WorldShared::HarvestUtils::GetHarvestTypeVerbText(
          WorldShared::HarvestUtils::GetHarvestableType(target.obj.get(), faction));
    }
    case TargetType::Encamp: return "ID_ENCAMP";
    case TargetType::StartHarvestRally:
    case TargetType::StartAttackRally: return "ID_START_RALLY";
    case TargetType::JoinHarvestRally:
    case TargetType::JoinAttackRally: return "ID_JOIN_RALLY";
    case TargetType::ReinforceBase:
    case TargetType::ReinforceControlPoint:
    case TargetType::ReinforceSacredSite: return "ID_REINFORCE";
    case TargetType::ClaimControlPoint:
    case TargetType::ClaimSacredSite: return "ID_CLAIM";
    case TargetType::AvE:
    case TargetType::Campaign: return "ID_CAMPAIGN_BATTLE";
    default: return {};
  }
}

// Returns the cost in action points. Targets far from the player's tent cost more.
static std::int32_t ActionsToAttack(const TargetInfo& target) {
  // With no active participant or no target object the distance can't be measured, and the target
  // counts as near. Both checks must precede the range test, which dereferences them.
  const auto* player = AvEUtils::GetActiveParticipant();
  const bool isNear =
      !player || !target.obj ||
      AvEUtils::IsNodeInRange(*AvEStore::Instance().GetState()->InstanceData, player->pos, target.obj->pos);
  return AvERules::ActionsToAttack(isNear);
}

// A selected id alone is not enough, since it must also occur in the current list of commanders.
// With "bo" selected and just "ada" listed, the button is disabled.
bool MarchBuilderTargetView::IsSendButtonEnabled() const {
  const auto& choice = *props->armySelectState;
  return !choice.selectedCommanderId.empty() &&
         engine::Contains(choice.commanders, choice.selectedCommanderId, &ArmySelect::CommanderInfo::commanderId);
}

CTAButtonProperties MarchBuilderTargetView::GetSendButtonProps() const {
  const TargetInfo& target = *props->armySelectState->targetInfo;
  CTAButtonProperties button;
  button.label1 = SendButtonText(target);
  // This style is provisional: if the march has a cost that the player can't afford, Insufficient
  // replaces it below, whether it was Active or Disabled.
  button.style = IsSendButtonEnabled() ? CTAButton::Style::Active : CTAButton::Style::Disabled;
  button.useContainerBounds = true;
  button.turnOnVfx = true;
  button.onClick = [] { Dispatcher::Dispatch(MarchBuilder::SendSelectedArmy{}); };
  if (target.type == TargetType::AvE) {
    button.mode = CTAButton::Mode::TwoLinesWithIcon;
    button.label2 = std::to_string(ActionsToAttack(target));
    button.icon = AvEActionPointsIMDP::PointIcon();
  } else if (const auto cost = WorldShared::MovementUtils::GetMoveRedeemer(target.cost)) {
    button.mode = CTAButton::Mode::TwoLinesWithIcon;
    button.label2 = std::to_string(cost->quantity);
    button.icon = RulesFacade::Instance().GetDisplayableGoodById(cost->data, {})->IconPath(LocalPlayerUtils::Faction());
    if (!LocalPlayerUtils::CanAffordCost(*cost)) button.style = CTAButton::Style::Insufficient;
  }
  return button;
}

// ---- The header

static bool IsDefeated(const ClientContinentContext* context, WorldShared::EntityData& entity) {
  // Without a context the health is unknown and the entity counts as not defeated.
  return context && WorldShared::EntityUtils::GetHealth(*context, entity) == 0;
}

// Decides whether the header shows a commander's name and level or just a centred name. When it
// returns true without an entity, target.obj is sure to exist, and Render relies on that when it
// reads commanderLv.
bool MarchBuilderTargetHeaderView::IsCommanderTarget() const {
  const TargetInfo& target = *props->targetInfo;
  if (!target.entity) return target.obj && target.obj->type == ObjectType::Attackable;
  if (target.entity->type == EntityType::Army) return true;
  // A base needs both a configId and health other than zero. A base that fails either test is
  // named as an undefended village by GetTargetName.
  return target.entity->type == EntityType::Base && !target.entity->configId.empty() &&
         !IsDefeated(continentContext->get(), *target.entity);
}

static std::string CommanderName(std::string_view commanderId) {
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  return config ? config->FlavorName() : std::string();
}

static std::string BiomeName(const ClientContinentContext* context, HexPos hex) {
  // The position must be checked before the biome is read. The key is the prefix plus the
  // enumerator's name, so an enumerator called Forest would give "ID_BIOME_NAME_Forest".
  if (!context || !WorldShared::ContinentUtils::IsValidPos(*context, hex)) return {};
  return "ID_BIOME_NAME_" + std::string(engine::EnumName(context->continent().GetBiomeAt(hex)));
}

std::string MarchBuilderTargetHeaderView::GetTargetName() const {
  const TargetInfo& target = *props->targetInfo;
  const ClientContinentContext* context = continentContext->get();
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  if (const auto& entity = target.entity) {
    switch (entity->type) {
      case EntityType::Base: return IsCommanderTarget() ? CommanderName(entity->configId) : "ID_UI_VILLAGE_UNDEFENDED";
      case EntityType::Army: return CommanderName(entity->configId);
      case EntityType::SacredSite:
      case EntityType::ControlPoint: return context ? WorldViewUtils::GetControlPointName(*context, *entity) : "";
      default: return BiomeName(context, target.pos);
    }
  }
  // Neither entity nor object means a bare hex, which is named after its biome. Objects that are
  // not Attackable are looked up as harvestables below, and an unknown configId gives an empty
  // name.
  if (!target.obj) return BiomeName(context, target.pos);
  if (target.obj->type == ObjectType::Attackable) return CommanderName(target.obj->commanderId);
  const WorldHarvestableConfig* config = rules.GetWorldHarvestableConfig(target.obj->configId);
  return config ? config->FlavorName() : std::string();
}

std::int32_t MarchBuilderTargetHeaderView::GetReinforcements() const {
  const auto& entity = props->targetInfo->entity;
  if (!entity || !entity->groupData) return 0;
  // With three participants, an army has 2 reinforcements and a base has 3. An army with just its
  // leader gives 0, which hides the label in Render.
  const auto count = static_cast<std::int32_t>(entity->groupData->participants.size());
  return entity->type == EntityType::Army ? count - 1 : count;  // the leader is not a reinforcement
}

void MarchBuilderTargetHeaderView::OnInfoClicked() {
  // Taps on a plain object or a bare hex do nothing, because the popup is opened by entity type
  // and id.
  if (const auto& entity = props->targetInfo->entity) WorldDetailsPopup::Open(entity->type, entity->eid);
}

ElementPtr MarchBuilderTargetHeaderView::Render() {
  const TargetInfo& target = *props->targetInfo;
  const bool isCommander = IsCommanderTarget();
  const std::string name = GetTargetName();
  std::string level;
  // The level is read for commander targets only; for others the string stays empty and the label
  // is inactive.
  if (isCommander) level = std::to_string(target.entity ? target.entity->level : target.obj->commanderLv);
  const std::int32_t reinforcements = GetReinforcements();
  const bool hasDefenders = target.entity && WorldShared::EntityUtils::IsSite(*target.entity);
  const char* reinforcementsText = hasDefenders ? "ID_UI_TARGET_DEFENDERS" : "ID_UI_TARGET_REINFORCEMENTS";

  auto root = GetComponentRoot();
  auto header = root->Add(
      Prefab("MarchBuilderTargetHeaderWidget", "UI/SharedComponents/MarchBuilder/MarchBuilderTargetHeaderWidget"));
  // The name goes into exactly one of the two labels and the other is cleared, so the top one
  // leaves room for the level.
  header->Add(Bind("TopNameLabel", GOP().SetLabelText(isCommander ? name : "")));
  header->Add(Bind("CenterNameLabel", GOP().SetLabelText(isCommander ? "" : name)));
  header->Add(Bind("InfoCollider", GOP().SetOnClick(this, &MarchBuilderTargetHeaderView::OnInfoClicked)));
  header->Add(Bind("ReinforcementsLabel",
                   GOP()
                       .SetIsRendering(reinforcements > 0)
                       .SetLabelText(Localizer::Substitute(reinforcementsText, "number", reinforcements))));
  header->Add(Bind("Level", GOP().SetActive(isCommander).SetLabelText(level)));
  ToggleButtonProperties toggle;
  toggle.isToggled = props->targetMode == TargetMode::Stats;
  if (const ArmySelectConfig* config = ArmySelectConfig::Instance()) {
    // The sprites belong to the mode that a tap leads to: in Stats mode the toggle is on and has
    // the portrait sprite, in Portrait mode the stats sprite. Without a config neither is set.
    toggle.toggleOnSprite = config->TargetPortraitToggleButtonSprite;
    toggle.toggleOffSprite = config->TargetStatsToggleButtonSprite;
  }
  // The callback just dispatches. The new mode comes back through marchBuilderState and the props,
  // which also decide isToggled on the next render.
  toggle.onToggled = [](bool isOn) {
    Dispatcher::Dispatch(MarchBuilder::SetTargetMode{isOn ? TargetMode::Stats : TargetMode::Portrait});
  };
  header->Add(Bind("ToggleButtonContainer"))->Add(Element<ToggleButtonView>("ToggleButtonView", std::move(toggle)));
  header->Add(Bind("Badge", GOP().SetIsRendering(props->showBadge)));
  return root;
}
