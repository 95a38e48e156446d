/*
 * Holds small pieces for showing commanders: icon and badge views that describe their elements,
 * and row components that write straight to their labels and bars. The rows build on each other.
 * Refresh looks up the item and the player's count and passes them to SetState, which restores the
 * active look and then sets name and progress. The virtual methods let a derived row extend a
 * step, so shared code in the base also reaches the shard of CommanderShardsRow.
 */
#include "client/army/commanders/CommanderSmallViews.h"

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIUtils.h"

REGISTER_CLASS(ProgressBarAndLabel, engine::Component);
REGISTER_CLASS(CommanderRequirementRow, ProgressBarAndLabel);
REGISTER_CLASS(CommanderShardsRow, CommanderRequirementRow);
REGISTER_CLASS(CommanderShardWidget, engine::Component);

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;

// ---- Views

ElementPtr HeroIconView::Element(std::string id, Properties properties) {
  return ViewContext::Element<HeroIconView>(std::move(id), "UI/SharedComponents/BattleDetails/HeroIcon",
                                            std::move(properties));
}

ElementPtr HeroIconView::Element(std::string id, std::string commanderId, std::int32_t level, float health) {
  Properties properties;
  properties.commanderId = std::move(commanderId);
  properties.level = level;
  properties.health = health;
  return Element(std::move(id), std::move(properties));
}

ElementPtr HeroIconView::Render() {
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(props->commanderId);
  auto root = GetComponentRoot();
  // An id without a config, such as the empty one of an undefended place, gets the undefended
  // picture instead of failing.
  const std::string picture = config ? config->spriteName : "sql_undefended_01";
  root->Add(Bind("Texture", GOP().SetTexturePath(Hux::UIUtils::GetUITexturePath(picture))));
  root->Add(Bind("LevelLabel", GOP().SetLabelText(std::to_string(props->level))));
  // The bar appears only below full health: 0.99 shows it, 1 hides it.
  root->Add(Bind("Health", GOP().SetActive(props->health < 1).SetProgressBar(props->health)))
      ->Add(Bind("Foreground", GOP().SetWidgetColor(ClientCommanderUtils::HealthColor(props->health))));
  return root;
}

// Sizing has to wait until the view is mounted, as it needs the real parent object. If either side
// has no widget, the icon keeps its own size. The anchors of the children are updated last so that
// they follow the new size.
void HeroIconView::ComponentDidMount() {
  auto* icon = refGameObject->Get<toolkit::Widget>();
  const engine::SceneObject* parent = refGameObject->Parent();
  const auto* parentWidget = parent ? parent->Get<toolkit::Widget>() : nullptr;
  if (!icon || !parentWidget) return;
  icon->SetDimensions(parentWidget->Width(), parentWidget->Height());
  Hux::UIUtils::ResetAndUpdateAnchorsInChildren(*icon);
}

ElementPtr CommanderLevelBadgeView::CreateElement(std::int32_t level) {
  auto badge = ViewContext::Prefab("LevelBadge", "UI/SharedComponents/UI01/LevelIndicator");
  badge->Add(ViewContext::Bind("Label", ViewContext::GOP().SetLabelText(std::to_string(level))));
  return badge;
}

// ---- Rows

void ProgressBarAndLabel::SetState(const std::string& name, std::int32_t current, std::int32_t maximum) {
  SetName(name);
  SetProgress(current, maximum);
}

// While the amount is short, only the current number is colored: 12 of 30 colors the 12 and fills
// the bar to 0.4. With 45 of 30 the text says 45/30 but the bar stops at 1. A maximum of 0 or less
// counts as met and fills the bar.
void ProgressBarAndLabel::SetProgress(std::int32_t current, std::int32_t maximum) {
  if (ProgressLabel) {
    ProgressLabel->SetText(
        current < maximum ? fmt::format("[c][{}]{}[-][/c]/{}", StyleGuide::GetInsufficientHexColor(), current, maximum)
                          : fmt::format("{}/{}", current, maximum));
  }
  const float fraction = maximum > 0 ? static_cast<float>(current) / static_cast<float>(maximum) : 1;
  if (ProgressBar) ProgressBar->SetValue(engine::Clamp01(fraction));
}

// Undoes an earlier SetStateInactive and hides the level note, so a reused row doesn't keep the
// look of a later level's cost.
void CommanderRequirementRow::SetState(const std::string& name, std::int32_t current, std::int32_t maximum) {
  SetStateActive();
  if (RequirementLabel) RequirementLabel->Owner().SetActive(false);
  ProgressBarAndLabel::SetState(name, current, maximum);
}

void CommanderRequirementRow::SetStateActive() {
  Owner().Get<toolkit::Widget>()->SetAlpha(1);
  if (ProgressBar) ProgressBar->Owner().SetActive(true);
}

void CommanderRequirementRow::SetStateInactive() {
  Owner().Get<toolkit::Widget>()->SetAlpha(0.5f);
  if (ProgressBar) ProgressBar->Owner().SetActive(false);
}

// Changes only the alpha, so the object stays active. Showing the row sets full alpha even if it
// was dimmed before.
void CommanderRequirementRow::SetVisible(bool isVisible) {
  Owner().Get<toolkit::Widget>()->SetAlpha(isVisible ? 1 : 0);
}

void CommanderRequirementRow::HideRequirements(bool hide) {
  if (RequirementLabel) RequirementLabel->Owner().SetActive(!hide);
  if (ProgressBar) ProgressBar->Owner().SetActive(!hide);
  if (ProgressLabel) ProgressLabel->Owner().SetActive(!hide);
}

// Everything is switched on first because SetState then hides the level note again. In the other
// order the note would stay visible. An unknown item is shown by its id.
void CommanderRequirementRow::Refresh(const std::string& itemId, std::int32_t needed) {
  HideRequirements(false);
  const Item* item = WorldRulesFacade::Instance().GetItemConfig(itemId);
  SetState(item ? Localizer::ToUpper(item->FlavorName()) : itemId, LocalItemUtils::GetItemCount(itemId), needed);
}

// Refresh makes the row active, so it must come before the dimming. The level note comes last, as
// Refresh hides it, and is left out for level 0 or below.
void CommanderRequirementRow::SetRequirementCost(const RedeemerObject& cost, std::int32_t level) {
  Refresh(cost.data, static_cast<std::int32_t>(cost.quantity));
  SetStateInactive();
  if (level <= 0 || !RequirementLabel) return;
  RequirementLabel->Owner().SetActive(true);
  RequirementLabel->SetText(Localizer::Substitute("ID_REQUIREMENTS_FOR_LEVEL", "number", level));
}

// ---- Shards

void CommanderShardWidget::SetCommander(std::string_view commanderId) {
  // An unknown id leaves the widget as it was.
  if (const auto* config = WorldRulesFacade::Instance().GetCommanderConfig(commanderId)) SetCommander(*config);
}

void CommanderShardWidget::SetCommander(const CommanderConfig& config) {
  SetIconAndTier("Bundles/UITextures/Icons/Tehlani/Commanders/" + config.spriteName, config.rarity);
}

void CommanderShardWidget::SetIconAndTier(const std::string& iconPath, std::int32_t tier) {
  Icon->SetBaseTexturePath(iconPath);
  Frame->SetSpriteName(StyleGuide::GetRarityCommanderShardSpriteByInt(tier));
}

void CommanderShardsRow::SetCommander(const CommanderConfig& config, const std::string& title) {
  Type->SetText(title);
  shard->SetCommander(config);
}

void CommanderShardsRow::SetLevel(std::int32_t level) {
  Level->SetText(Localizer::Substitute("ID_LEVEL_DISP_BRIEF", "number", level));
}

// Refresh in the base class calls this with false, which brings the shard back together with the
// other parts.
void CommanderShardsRow::HideRequirements(bool hide) {
  CommanderRequirementRow::HideRequirements(hide);
  shard->Owner().SetActive(!hide);
}
