/*
 * Draws one side of a rally as a header above one of two contents, the base itself or the armies
 * in the group. ShowsBase makes that choice for the contents, title and subtitle alike, so they
 * agree within a rendering. The mode comes in through the properties: the toggle merely dispatches
 * the wanted mode, and the view changes when it gets new properties.
 */
#include "client/world/details/RallySummaryDetailsView.h"

#include "client/army/select/ArmySelectConfig.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/CombatUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/ToggleButtonView.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/details/GroupWidgetView.h"
#include "client/world/map/objects/WorldViewUtils.h"

using ReactiveViewLayer::ElementPtr;
using WorldShared::EntityData;
using WorldShared::EntityType;

ElementPtr RallySummaryDetailsView::Element(std::string id, std::shared_ptr<EntityData> entity, RallySummaryMode mode,
                                            bool showBaseAsDefeated) {
  Properties properties;
  properties.entity = std::move(entity);
  properties.mode = mode;
  properties.showBaseAsDefeated = showBaseAsDefeated;
  return ViewContext::Element<RallySummaryDetailsView>(
      std::move(id), "UI/SharedComponents/WorldDetails/RallySummaryDetailsWidget", std::move(properties));
}

bool RallySummaryDetailsView::ShowsBase() const {
  // Both conditions count: an entity that isn't a base shows its participants even in Base mode.
  return props->entity->type == EntityType::Base && props->mode == RallySummaryMode::Base;
}

// Whether this side attacks. Bases and the owner of the hex defend.
bool RallySummaryDetailsView::IsAttacker() const {
  return props->entity->type != EntityType::Base && !(*continentContext)->continent().IsHexOwner(*props->entity);
}

ElementPtr RallySummaryDetailsView::Render() {
  auto root = GetComponentRoot();
  AddHeader(*root);
  AddBase(*root);
  // Both containers are bound in either mode and the unused one is switched off, so that contents
  // from before a toggle don't stay visible.
  auto participants = root->Add(Bind("ParticipantsContent", GOP().SetActive(!ShowsBase())));
  if (!ShowsBase()) participants->Add(GroupWidgetView::Element("GroupView", props->entity));
  return root;
}

void RallySummaryDetailsView::AddBase(ReactiveViewLayer::ViewElement& root) {
  auto content = root.Add(Bind("BaseContent", GOP().SetActive(ShowsBase())));
  if (!ShowsBase()) return;
  EntityData& base = *props->entity;
  // An unknown configId gives null, and the texture path is then left empty.
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(base.configId);
  content->Add(
      Bind("Texture", GOP().SetTexturePath(config ? Hux::UIUtils::GetUITexturePath(config->fullSpriteName) : "")));
  const auto power =
      WorldShared::ArmyPowerUtils::GetArmyPower(**continentContext, base, LocalPlayerUtils::EntityFaction());
  content->Add(Bind("ArmyPowerLabel", GOP().SetLabelText(std::to_string(power))));
  content->Add(Bind("KOIcon", GOP().SetIsRendering(props->showBaseAsDefeated)));
}

void RallySummaryDetailsView::AddHeader(ReactiveViewLayer::ViewElement& root) {
  const std::string subtitle = GetSubtitle();
  auto header = root.Add(Bind("Header"));
  header->Add(Bind("Title", GOP().SetLabelText(GetTitle())));
  header->Add(Bind("SubTitle", GOP().SetLabelText(subtitle).SetActive(!subtitle.empty())));
  const EntityData& entity = *props->entity;
  // The toggle needs two things to switch between, a base and at least one participant. The
  // current mode plays no part, so the player can also switch back.
  const bool canToggle = entity.type == EntityType::Base && entity.groupData && !entity.groupData->participants.empty();
  auto anchor = header->Add(Bind("ToggleAnchor", GOP().SetActive(canToggle)));
  if (!canToggle) return;
  ToggleButtonProperties toggle;
  // On means that the base is shown. OnModeToggled reads its argument the same way, so the two
  // have to change together.
  toggle.isToggled = props->mode == RallySummaryMode::Base;
  toggle.onToggled = {this, &RallySummaryDetailsView::OnModeToggled};
  toggle.toggleOffSprite = "ui_01_home_01";
  // Without the config the sprite for the on state keeps its default.
  if (const auto* config = ArmySelectConfig::Instance())
    toggle.toggleOnSprite = config->CommanderGridToggleButtonSprite;
  anchor->Add(ViewContext::Element<ToggleButtonView>("ToggleButtonView", std::move(toggle)));
}

std::string RallySummaryDetailsView::GetTitle() const {
  if (ShowsBase()) {
    // The result is either a text key or a display name; AddHeader passes both to the same label.
    return WorldShared::CombatUtils::IsNPC(*props->entity) ? "ID_RALLY_SUMMARY_BASE_TITLE"
                                                           : WorldViewUtils::GetDisplayName(*props->entity);
  }
  return IsAttacker() ? "ID_RALLY_SUMMARY_ATTACKERS_TITLE" : "ID_RALLY_SUMMARY_DEFENDERS_TITLE";
}

std::string RallySummaryDetailsView::GetSubtitle() const {
  if (!rally->HasOutcome() || ShowsBase()) return {};
  // The reason is just the end of a text key: a reason "X" gives ID_HEALTH_BACK_REASON_X. An empty
  // one gives an empty subtitle, which makes AddHeader hide the line.
  const std::string& reason = IsAttacker() ? rally->HealthBackIdAttacker : rally->HealthBackIdDefender;
  return reason.empty() ? "" : "ID_HEALTH_BACK_REASON_" + reason;
}

void RallySummaryDetailsView::OnModeToggled(bool isBase) {
  ReactiveViewLayer::Dispatcher::Dispatch(
      SetRallySummaryMode{isBase ? RallySummaryMode::Base : RallySummaryMode::Participants});
}
