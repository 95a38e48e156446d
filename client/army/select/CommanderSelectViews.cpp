/*
 * Draws commanders as icons, as a scrolling grid of icons, and as one large portrait with healing
 * and paging. The views hold almost no state: each render builds its elements from the properties,
 * and presses go out through callbacks or dispatched actions. The grid makes one icon per cell and
 * passes its press callback on to the icons. An icon without commander info is valid and shows as
 * an empty cell, so most details are bound with a check for it. CommanderTagsView is the
 * exception: it remembers the tags it has built and skips work when they have not changed.
 */
#include "client/army/select/CommanderSelectViews.h"

#include <algorithm>
#include <cmath>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/select/ArmySelectActions.h"
#include "client/army/select/ArmySelectConfig.h"
#include "client/combat/view/HealthBarView.h"
#include "client/core/runtime/Flag.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/screens/AvEItemModals.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/NoxTag.h"
#include "client/ui/kit/PaginationView.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/GridViewComponent.h"
#include "engine/core/Find.h"

using ArmySelect::TargetType;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;

// Being unavailable takes precedence over being a boss. Without the config asset the result is an
// empty reference.
static engine::Ref<engine::Shader> PortraitShader(bool isAvailable, bool isBoss = false) {
  const ArmySelectConfig* config = ArmySelectConfig::Instance();
  if (!config) return {};
  if (!isAvailable) return config->CommanderIconDisabledShader;
  return isBoss ? config->CommanderIconMaskedShader : config->CommanderIconDefaultShader;
}

// ---- Icon

static const char* IconPrefabPath(CommanderIconProperties::Style style) {
  using enum CommanderIconProperties::Style;
  // Rectangle has no case of its own and uses the default prefab.
  switch (style) {
    case Square: return "UI/SharedComponents/ArmySelect/CommanderIconWidget_Square";
    case AvEBoss: return "UI/SharedComponents/AvE/CommanderIconWidget_AvEBoss";
    default: return "UI/SharedComponents/ArmySelect/CommanderIconWidget";
  }
}

// Shows a boss as the player's faction sees them, and returns the parent of the picture.
static ElementPtr AddBoss(ReactiveViewLayer::ViewElement& icon, bool isDefeated) {
  using ReactiveViewLayer::ViewContext;
  // Sets the active state in both directions, so an object that an earlier render switched on is
  // switched off again.
  const auto add = [](ReactiveViewLayer::ViewElement& parent, std::string_view name, bool isActive) {
    return parent.Add(ViewContext::Bind(std::string(name), ViewContext::GOP().SetActive(isActive)));
  };
  // The two calls swap their arguments, so together they cover both factions' objects: one is
  // hidden here and the other is shown below.
  add(icon, BySide(PlayerFaction::Kovant, PlayerFaction::Tehlani), /*isActive=*/false);
  auto side = add(icon, BySide(PlayerFaction::Tehlani, PlayerFaction::Kovant), /*isActive=*/true);
  // Exactly one of the two is active. The picture has to go below that one, or it would be hidden
  // along with its parent.
  auto normal = add(*side, "normal", !isDefeated), defeated = add(*side, "defeated", isDefeated);
  return isDefeated ? defeated : normal;
}

ElementPtr CommanderIconView::Render() {
  auto root = GetComponentRoot();
  const bool isBoss = props->style == Properties::Style::AvEBoss;
  auto icon = root->Add(Prefab("CommanderIconWidget", IconPrefabPath(props->style),
                               GOP().SetWidgetAlpha(props->alpha).SetLocalScale(engine::Vector3(props->iconScale))));
  auto lockProperties = GOP().SetActive(props->isLocked);  // an object that is only invisible would still take taps
  // The lambda holds its own copy of the callback, so it does not depend on the properties of this
  // render.
  if (props->onLockPressed) lockProperties.SetOnClick([onLock = props->onLockPressed] { onLock(); });
  icon->Add(BindOptional("LockedState", std::move(lockProperties)));

  const auto& info = props->commanderInfo;
  // A non-null config implies that `info` is set, which the code for the texture below relies on.
  const CommanderConfig* config = info ? WorldRulesFacade::Instance().GetCommanderConfig(info->commanderId) : nullptr;
  icon->Add(BindOptional("SelectionState", GOP().SetIsRendering(info && props->isSelected)));
  icon->Add(BindOptional("LevelIndicator", GOP().SetActive(info && props->showLevel)))
      ->Add(BindOptional("Label", GOP().SetLabelText(info ? std::to_string(info->level) : "")));
  // A power of 0 or less hides the whole element, so callers that do not care about power need not
  // set it.
  const bool showsPower = info && props->armyPower > 0;
  icon->Add(BindOptional("Power", GOP().SetActive(showsPower)))
      ->Add(BindOptional("PowerLabel", GOP().SetLabelText(Hux::Localizer::FormatInteger(props->armyPower))));
  icon->Add(BindOptional("DefeatedSprite", GOP().SetIsRendering(info && info->health == 0)));

  // An empty cell counts as healthy, which keeps its health bar hidden. The bar appears only below
  // 1, so full health shows none, and bosses have no bar at all.
  const float health = info ? info->health : 1;
  if (!isBoss) {
    icon->Add(Bind("Health", GOP().SetActive(health < 1).SetProgressBar(health)))
        ->Add(Bind("Foreground", GOP().SetWidgetColor(ClientCommanderUtils::HealthColor(health))));
  }
  auto texture = GOP().SetIsRendering(config != nullptr);
  if (config) {
    // Only the rectangle shows the full picture. The other styles use the smaller sprite.
    const bool isFull = props->style == Properties::Style::Rectangle;
    texture.SetTexturePath(UIUtils::GetUITexturePath(isFull ? config->fullSpriteName : config->spriteName));
    texture.SetTextureShader(PortraitShader(info->isAvailable, isBoss));
    if (props->onPressed) {
      // Captures the id by value, because the commander info may be gone or replaced when the
      // press arrives. Without a callback the texture gets no click handler.
      texture.SetOnClick([onPressed = props->onPressed, id = info->commanderId] { onPressed(id); });
    }
  }
  // The texture is added last because its parent depends on the style: directly below the icon, or
  // inside the boss's active state.
  const ElementPtr textureParent = isBoss ? AddBoss(*icon, health == 0) : icon;
  textureParent->Add(Bind("Texture", std::move(texture)));
  return root;
}

void CommanderIconView::ComponentDidUpdate() {
  // A render can change the size or content of the icon, so the alignment is applied again
  // afterwards, if the object has one.
  if (alignUI) alignUI->Reposition();
}

// Hides the usual way to create an element, so that the view always comes with the prefab its
// bindings expect.
ElementPtr ProfileSelectCommanderIconView::Element(std::string id, Properties properties) {
  return ViewContext::Element<ProfileSelectCommanderIconView>(
      std::move(id), "UI/SharedComponents/ProfileSelector/ProfileSelectCommanderIconWidget", std::move(properties));
}

ElementPtr ProfileSelectCommanderIconView::Render() {
  auto root = GetComponentRoot();
  const auto& info = props->commanderInfo;
  const CommanderConfig* config = info ? WorldRulesFacade::Instance().GetCommanderConfig(info->commanderId) : nullptr;
  root->Add(Bind("SelectionState", GOP().SetIsRendering(info && props->isSelected)));
  // Locked follows from the commander's availability here, while CommanderIconView has a separate
  // property for it.
  root->Add(Bind("Locked", GOP().SetIsRendering(info && !info->isAvailable)));
  auto texture = GOP().SetIsRendering(config != nullptr);
  if (config) {
    texture.SetTexturePath(PlayerFaction::IconTexturePathForCurrentFaction(config->radialSpriteName));
    texture.SetTextureShader(PortraitShader(info->isAvailable));
    if (props->onPressed) {
      texture.SetOnClick([onPressed = props->onPressed, id = info->commanderId] {
        // The click sound belongs to this icon. CommanderIconView plays none and leaves that to
        // its callback.
        AudioClick::Play();
        onPressed(id);
      });
    }
  }
  root->Add(Bind("Texture", std::move(texture)));
  // The rarity comes from the config, so an unknown commander or an empty slot shows no ring even
  // when one is asked for.
  const bool showsRarity = config && props->showRarity;
  auto rarity = GOP().SetIsRendering(showsRarity);
  if (showsRarity) rarity.SetTexturePath(StyleGuide::GetRarityRingSprite(StyleGuide::GetRarityByInt(config->rarity)));
  root->Add(Bind("RarityBorderTexture", std::move(rarity)));
  return root;
}

ElementPtr CommanderSelectGridView::Render() {
  auto root = GetComponentRoot();
  const ArmySelectConfig* config = ArmySelectConfig::Instance();
  if (!config) return root;
  // At least 1, because the number of rows is found by dividing by this value.
  const int perRow = std::max(config->CommanderGridCardsPerRow, 1);
  ReactiveViewLayer::GridViewProperties grid;
  grid.maxPerLine = perRow;
  grid.elementWidth = config->CommanderGridHorizontalSpacing;
  grid.elementHeight = config->CommanderGridVerticalSpacing;
  auto cells = root->Add(Element<SimpleScrollViewComponent>("ScrollViewComponent"))
                   ->Add(Element<ReactiveViewLayer::GridViewComponent>("GridViewComponent", std::move(grid)));
  const int count = static_cast<int>(props->commanders.size());
  // Rounds up, so that a partly filled row counts: 7 commanders at 3 per row give (7 + 2) / 3 = 3
  // rows. The configured minimum can raise this; with 4 rows the grid has 12 cells, 5 of them
  // empty.
  const int rows = std::max(config->CommanderGridMinRows, (count + perRow - 1) / perRow);
  for (int i = 0; i < rows * perRow; ++i) {
    CommanderIconProperties icon;
    // The cells after the last commander keep default properties and fill the grid up to a full
    // rectangle.
    if (i < count) {
      icon.commanderInfo = props->commanders[i];
      icon.showLevel = props->showLevels;
      icon.isSelected = engine::Contains(props->selectedCommanderIds, icon.commanderInfo->commanderId);
      icon.onPressed = props->onCommanderPressed;
    }
    // Cells are named by position, not by commander, so a cell may show someone else after the
    // list changes.
    cells->Add(Element<CommanderIconView>(std::to_string(i), std::move(icon)));
  }
  return root;
}

// ---- Portrait

std::string CommanderSelectPortraitView::GetTexturePath() const {
  // No chosen commander is a normal state and is not logged. An id that the rules do not know is
  // logged, and both cases return an empty path, which hides the picture.
  if (props->commanderId.empty()) return {};
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(props->commanderId);
  if (!config) engine::log::Error("No CommanderConfig: {}", props->commanderId);
  return config ? UIUtils::GetUITexturePath(config->fullSpriteName) : std::string();
}

ElementPtr CommanderSelectPortraitView::Render() {
  const std::string path = GetTexturePath();
  auto root = GetComponentRoot();
  auto portrait = root->Add(
      Prefab("CommanderSelectPortraitWidget", "UI/SharedComponents/ArmySelect/CommanderSelectPortraitWidget"));
  portrait->Add(Bind(
      "Texture",
      GOP().SetIsRendering(!path.empty()).SetTexturePath(path).SetTextureShader(PortraitShader(props->isAvailable))));
  auto buttonContainer = portrait->Add(Bind("ButtonContainer"));
  // Either sign is enough for the button: the commander can recover, or some health is missing.
  const bool isHurt = props->canRecover || props->commanderHealth < 1;
  if (isHurt && props->targetType != TargetType::Vivu) {  // lobbies offer no healing
    const bool isInRun = Hux::Flag::IsSet(props->targetType, TargetType::AvE);
    // Dispatched while rendering, so it is repeated with each render for as long as the health
    // stays at or below the threshold.
    if (isInRun && props->commanderHealth <= BalanceDataFacade::Instance().ave().healPromptThreshold) {
      Dispatcher::Dispatch(AvE::CommanderCanHeal());
    }
    CTAButtonProperties button;
    if (isInRun) {
      button.mode = CTAButton::Mode::OneLineWithIcon;
      button.icon = AvEActionPointsIMDP::PointIcon();
    }
    if (props->targetType == TargetType::AvE) {
      button.label1 = "ID_AVE_HEAL_COMMANDER";
    } else {
      // While the commander recovers, only the label changes; the button stays and still calls
      // OnHeal.
      button.label1 = props->isRecovering ? "ID_RECOVERING" : "ID_HEAL_COMMANDER";
    }
    button.useContainerBounds = true;
    button.onClick = {this, &CommanderSelectPortraitView::OnHeal};
    buttonContainer->Add(CTAButtonView::Element("HealRecoverButton", std::move(button)));
  }
  auto health = portrait->Add(Bind("HealthContainer"));
  // The bar is left out during recovery, but its container is bound either way.
  if (!props->isRecovering) {
    health->Add(HealthBarView::Element("HealthView", HealthBarView::Type::Commander, props->commanderHealth));
  }
  // The container is bound even when there is no button. The click handler copies the action,
  // which it must do, because the action passed in is a temporary that is gone once addArrow
  // returns.
  const auto addArrow = [&](std::string_view name, PageButtonView::Direction direction, const auto& action) {
    auto container = portrait->Add(Bind(std::string(name) + "Container"));
    if (!props->showPageButtons) return;
    container->Add(PageButtonView::Element(std::string(name), direction, [action](engine::SceneObject*) {
      AudioClick::Play();
      Dispatcher::Dispatch(action);
    }));
  };
  addArrow("LeftArrow", PageButtonView::Direction::Left, ArmySelect::PrevCommander{});
  addArrow("RightArrow", PageButtonView::Direction::Right, ArmySelect::NextCommander{});
  return root;
}

void CommanderSelectPortraitView::OnHeal() {
  // Only asks for healing. The target type goes along because healing on the islands differs from
  // healing on the map, and whoever handles the action has to tell them apart.
  Dispatcher::Dispatch(ArmySelect::TryToHealCommander{props->commanderId, props->targetType});
}

void CommanderTagsView::CreateTags() {
  // Rebuilding is skipped when the same tags are already shown. Without a game object, it returns
  // before the tags are remembered, so a later call with the same tags still builds them.
  if (shownTags_ == props->tags || !refGameObject) return;
  shownTags_ = props->tags;
  // The old tags must go first, or the new ones would be added after them.
  UIUtils::ClearGrid(refGameObject);
  NoxTag::CreateTags(*refGameObject, shownTags_, 8);
}
