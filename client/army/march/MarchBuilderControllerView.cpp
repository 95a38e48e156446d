/*
 * Builds the march popup: its title line from the chosen target, and its body from the state of
 * the stores. Open reads the target from ArmySelectStore without a null check, so the target must
 * be set before; MarchBuilderStore::ShowBuilder takes care of that order. Title, subtitle and
 * currencies are worked out once in Open, while Render puts together the army side, the target
 * side and the icon between them from the current states.
 */
#include "client/army/march/MarchBuilderControllerView.h"

#include <fmt/format.h>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/march/MarchBuilderTargetView.h"
#include "client/army/select/ArmySelectView.h"
#include "client/army/select/DeckSelectView.h"
#include "client/combat/view/CombatViewUtils.h"
#include "client/core/text/Localizer.h"
#include "client/modes-extra/ave/screens/AvEDeckSelectView.h"
#include "client/progression/campaign/CampaignArmyViews.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/ReactPopup.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"

using ArmySelect::ArmySelectStore;
using ArmySelect::TargetInfo;
using ArmySelect::TargetType;
using Hux::Localizer;
using MarchBuilder::MarchBuilderStore;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;

// ---- Title

static std::string BattleTitle(const TargetInfo& target, bool isRally) {
  // An entity on the target hex takes precedence over an object. An object alone gives a title
  // only if it is attackable and the march is no rally; in the remaining cases the title is empty.
  if (target.entity) return CombatViewUtils::GetBattleTextForTitle(*target.entity, isRally);
  const bool isAttackable = target.obj && target.obj->type == WorldShared::ObjectType::Attackable;
  return isAttackable && !isRally ? CombatViewUtils::GetBattleTextForTitle(*target.obj) : std::string();
}

static std::string HarvestTitle(const TargetInfo& target, bool isRally) {
  const auto* config =
      target.obj ? WorldRulesFacade::Instance().GetWorldHarvestableConfig(target.obj->configId) : nullptr;
  // Both a target without an object and an object without a harvest config end here with an empty
  // title.
  if (!config) return {};
  // The type depends on the player's faction as well as on the config, and it selects the verb. A
  // rally replaces the verb but keeps the name after it.
  const std::string& type = WorldShared::HarvestUtils::GetHarvestableType(*config, LocalPlayerUtils::EntityFaction());
  const std::string verb =
      isRally ? Localizer::GetString("ID_RALLY") : WorldShared::HarvestUtils::GetHarvestTypeVerbText(type);
  return fmt::format("{} {}", verb, config->FlavorName());
}

static std::string GetTitleText(const TargetInfo& target) {
  // The keys passed in end with an underscore, to which the faction is added in upper case: a
  // faction \"abc\" turns ID_CLAIM_SACRED_SITE_ into ID_CLAIM_SACRED_SITE_ABC.
  const auto textForFaction = [](const std::string& key) {
    return Localizer::GetString(key + engine::ToUpper(LocalPlayerUtils::Faction()));
  };
  switch (target.type) {
    case TargetType::Attack:
    case TargetType::AvE: return BattleTitle(target, /*isRally=*/false);
    case TargetType::StartAttackRally: return BattleTitle(target, /*isRally=*/true);
    case TargetType::Harvest: return HarvestTitle(target, /*isRally=*/false);
    case TargetType::StartHarvestRally: return HarvestTitle(target, /*isRally=*/true);
    case TargetType::Encamp: return Localizer::Substitute("ID_ENCAMP_HEX", "coordinates", target.pos.ToString());
    case TargetType::JoinHarvestRally:
    case TargetType::JoinAttackRally: return Localizer::GetString("ID_JOIN_RALLY");
    case TargetType::ReinforceBase: return Localizer::GetString("ID_REINFORCE_BASE");
    case TargetType::ClaimControlPoint: return textForFaction("ID_CLAIM_CONTROL_POINT_");
    case TargetType::ReinforceControlPoint: return textForFaction("ID_REINFORCE_CONTROL_POINT_");
    case TargetType::ClaimSacredSite: return textForFaction("ID_CLAIM_SACRED_SITE_");
    case TargetType::ReinforceSacredSite: return textForFaction("ID_REINFORCE_SACRED_SITE_");
    case TargetType::Campaign: return target.obj ? CombatViewUtils::GetCampaignBattleTextForTitle(*target.obj) : "";
    // A type without a title is logged, and the popup still opens, with an empty title.
    default: engine::log::Error("Unsupport TargetType={}", engine::EnumName(target.type)); return {};
  }
}

static std::string GetSubtitleText(const TargetInfo& target) {
  if (target.type == TargetType::ViewAttackRally || target.type == TargetType::ViewHarvestRally) return {};
  // The target id is read from the store's state, not from `target`. OnTryToBuildMarch stores it,
  // and it is still there when a rally's ShowMarchBuilder arrives later, since ShowBuilder itself
  // replaces just the move type.
  const std::string action =
      ClientCommanderUtils::GetActionForTargetId(MarchBuilderStore::Instance().GetState()->targetId);
  return Localizer::Substitute("ID_UI_MARCH_BUILDER_SELECT_COMMANDER_AND_LOADOUT", "commanderClass",
                               ClientCommanderUtils::GetCommanderClassNameForAction(action));
}

static HUDCurrencyFlags GetCurrencyFlags(const TargetInfo& target) {
  // AvE is decided here, before the shared rule, which would treat it as a march that is no attack
  // and return the minimal currencies.
  return target.type == TargetType::AvE ? HUDCurrencyFlags::AvE : MarchBuilderStore::GetHUDCurrencyFlags(target);
}

void MarchBuilderControllerView::Open() {
  const auto target = ArmySelectStore::Instance().GetState()->targetInfo;
  // A campaign battle also hides the dailies button, by taking its flag out of the minimal set.
  const auto visible = target->type == TargetType::Campaign
                           ? Hux::Flag::Unset(HUDVisibilityFlags::Minimal, HUDVisibilityFlags::DailiesButton)
                           : HUDVisibilityFlags::Minimal;
  // ArmySelectView keeps the window, so that MarchBuilderStore can close it through
  // ArmySelectView::CloseWindow before it starts another march.
  ArmySelectView::SetWindow(ReactPopup::Open<MarchBuilderControllerView>(
      GetTitleText(*target), GetSubtitleText(*target), visible, GetCurrencyFlags(*target)));
}

// ---- Rendering

MarchBuilderActionIndicatorView::Mode MarchBuilderActionIndicatorView::ModeFor(TargetType type) {
  // Just these three types count as an attack. Others, such as StartHarvestRally, give Mode::Move.
  const bool isAttack =
      type == TargetType::Attack || type == TargetType::StartAttackRally || type == TargetType::JoinAttackRally;
  return isAttack ? Mode::Attack : Mode::Move;
}

ElementPtr MarchBuilderActionIndicatorView::Element(std::string id, Mode mode) {
  using ReactiveViewLayer::ViewContext;
  auto indicator =
      ViewContext::Prefab(std::move(id), "UI/SharedComponents/MarchBuilder/MarchBuilderActionIndicatorWidget");
  // The prefab holds both pictures. Each call sets both of them, so exactly one is drawn, whatever
  // was drawn before.
  indicator->Add(ViewContext::Bind("VersusIcon", ViewContext::GOP().SetIsRendering(mode == Mode::Attack)));
  indicator->Add(ViewContext::Bind("Arrows", ViewContext::GOP().SetIsRendering(mode == Mode::Move)));
  return indicator;
}

ElementPtr MarchBuilderControllerView::Render() {
  using Indicator = MarchBuilderActionIndicatorView;
  const auto choice = ArmySelectStore::Instance().GetState();
  const auto march = MarchBuilderStore::Instance().GetState();
  auto root = GetComponentRoot();
  if (choice->targetInfo->type == TargetType::Campaign) {
    root->Add(Prefab("Backdrop", "Kit/Backdrop"));  // the campaign map is a window too, and would show through
  }
  auto layout = root->Add(Prefab("Layout", "UI/SharedComponents/MarchBuilder/MarchBuilderLayoutWidget"));

  ArmySelectViewProperties armySelectProps;
  armySelectProps.armySelectState = choice;
  // The lambda keeps its own hold on `choice`, so the deck view comes from the same army selection
  // as the rest of this rendering, even if ArmySelectView calls it after Render has returned. The
  // AvE state, in contrast, is read when the lambda runs.
  armySelectProps.renderDeckView = [choice] {
    switch (choice->targetInfo->type) {
      case TargetType::AvE:
        return Element<AvEDeckSelectView>("AvEDeckSelectView",
                                          {.armySelectState = choice, .aveState = AvEStore::Instance().GetState()});
      case TargetType::Campaign:
        return Element<CampaignDeckSelectView>("CampaignDeckSelectView", {.armySelectState = choice});
      default: return DeckSelectView::Element(*choice);
    }
  };
  layout->Add(Bind("ArmySelectContainer"))->Add(Element<ArmySelectView>("ArmySelectView", std::move(armySelectProps)));

  MarchBuilderTargetProperties targetProps;
  targetProps.armySelectState = choice;
  targetProps.marchBuilderState = march;
  layout->Add(Bind("TargetInfoContainer"))
      ->Add(Element<MarchBuilderTargetView>("MarchBuilderTargetView", std::move(targetProps)));

  // The mode is derived from the target type in each rendering, so the icon follows a change of
  // target in the store.
  layout->Add(Bind("ActionIndicatorContainer"))
      ->Add(Indicator::Element("MarchBuilderActionIndicatorView", Indicator::ModeFor(choice->targetInfo->type)));
  return root;
}
