#include "client/world/finder/FinderTargetView.h"

#include "client/core/runtime/Util.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/ui/items/ItemView.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/SidebarConfig.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/view/GridViewComponent.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/scene/Layers.h"

namespace Finder {

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;

static constexpr const char* kCard = "UI/SharedComponents/Finder/FinderTargetWidget";

ElementPtr FinderTargetView::RenderCard(const Card& card) {
  const auto text = [](const std::string& id) { return GOP().SetLabelText(id); };
  auto root = GetComponentRoot();
  auto view = root->Add(Prefab("FinderTargetView", kCard));
  view->Add(Bind("Picture", GOP().SetSpriteName(card.picture)));
  view->Add(Bind("AvailableLootLabel", text(card.lootText)));
  view->Add(Bind("TargetNameLabel", text(card.name)));
  view->Add(Bind("TargetActionLabel", text(card.action)));
  auto content = view->Add(Bind("ContentAnchorCenter"));
  for (const ElementPtr& model : card.models) content->Add(model);

  CTAButtonProperties button;
  button.label1 = card.button;
  button.color = CTAButton::StyleColor::Secondary;
  button.style = card.isOpen ? CTAButton::Style::Active : CTAButton::Style::Disabled;
  button.onClick = {this, &FinderTargetView::OnGoToClicked};
  view->Add(Bind("ButtonAnchorCenter"))->Add(CTAButtonView::OneLineContainerSized("ConfirmButton", std::move(button)));

  auto leftContent = view->Add(Bind("LeftContent", GOP().SetActive(!card.travelTime.empty())));
  leftContent->Add(Bind("LeftDescriptionLabel", text("ID_UI_TRAVEL_TIME")));
  leftContent->Add(Bind("LeftQuantityLabel", text(card.travelTime)));
  auto rightContent = view->Add(Bind("RightContent", GOP().SetActive(!card.duration.empty() || !card.icon.empty())));
  rightContent->Add(Bind("RightDescriptionLabel", text(card.durationText)));
  rightContent->Add(Bind("RightQuantityLabel", text(card.duration)));
  rightContent->Add(Bind("RightTargetIcon", GOP().SetActive(!card.icon.empty()).SetTexturePath(card.icon)));
  rightContent->Add(Bind("RightTargetLevel", text(card.level ? std::to_string(*card.level) : "")));
  rightContent->Add(Bind("LevelBG", GOP().SetIsRendering(card.level.has_value())));
  view->Add(Bind("TownLevel", GOP().SetActive(card.townLevel.has_value())))
      ->Add(Bind("Label", text(card.townLevel ? std::to_string(*card.townLevel) : "")));
  view->Add(Bind("MultipleDefendersBadge", GOP().SetActive(card.hasMultipleDefenders)));
  auto grid = view->Add(Bind("GridContainer"));
  if (card.loot) grid->Add(RenderLoot(*card.loot, props->itemToFind));
  return root;
}

ElementPtr FinderTargetView::RenderNoTarget(const char* picture, const std::string& action, const std::string& reason) {
  auto root = GetComponentRoot();
  auto view = root->Add(Prefab("FinderTargetView", kCard));
  view->Add(Bind("Picture", GOP().SetSpriteName(picture)));
  view->Add(Bind("Nothing", GOP().SetActive(true)));
  view->Add(Bind("TargetActionLabel", GOP().SetLabelText(action)));
  view->Add(Bind("AvailableLootLabel", GOP().SetLabelText(reason)));
  view->Add(Bind("TargetNameLabel", GOP().SetLabelText("")));
  for (const char* part : {"LeftContent", "RightContent", "TownLevel", "MultipleDefendersBadge"}) {
    view->Add(Bind(part, GOP().SetActive(false)));
  }
  return root;
}

// Highlights the item that the player is looking for.
ElementPtr FinderTargetView::RenderLoot(const Loot& loot, const std::string& itemToFind) {
  constexpr int kIconSize = 100;
  auto grid = Element<ReactiveViewLayer::GridViewComponent>(
      "Grid", {.maxPerLine = 4, .elementWidth = kIconSize, .elementHeight = kIconSize});
  for (const RedeemerObject& good : loot) {
    const std::string id = std::to_string(grid->Children.size());
    const auto item = [&](const std::string& name) {
      return Element<ItemView>(name, {.initData = {good, CostButton::LabelStyle::Reward}, .hideCTA = true});
    };
    if (good.quantity < 1 || good.data != itemToFind) {
      grid->Add(item(id));
      continue;
    }
    auto group = grid->Add(Group(id));
    group->Add(item("LootItem"));
    group->Add(Prefab("Highlight", "UI/SharedComponents/Finder/FinderHighlightWidget"));
  }
  return grid;
}

std::string FinderTargetView::TravelTime() const {
  return Continent() ? FinderUtils::GetTravelTimeText(*Continent(), *props->targetInfo, props->commanderToUse.get())
                     : "";
}

void FinderTargetView::ShowAmongWidgets() {
  if (!contentAnchorCenter) return;
  static const int gui = engine::layers::Find("GUI");
  Hux::Util::SetLayerRecursive(contentAnchorCenter, gui);
  UIUtils::SetChildrenShadersToUIMode(*contentAnchorCenter, false);
  UIUtils::SetChildrenWithTagActive(contentAnchorCenter, "WMDirt", false);
}

ElementPtr HarvestableModel(const WorldShared::ObjectData& object) {
  constexpr float kHarvesterScaleBoost = 2.25f;
  const auto* row = WorldRulesFacade::Instance().GetWorldHarvestableConfig(object.configId);
  const std::string path = row ? WorldViewUtils::GetHarvestablePrefabPath(*row) : "";
  const SidebarConfig* config = SidebarConfig::Instance();
  if (path.empty() || !config) return ViewContext::Group("Harvestable");
  const bool isRally = row->activity == WorldHarvestableActivity::RallyOnly;
  const SidebarConfig::ModelConfig& pose =
      config->GetModelConfig(path, isRally ? config->rallyHarvestableModel : config->harvestableModel);
  return ViewContext::Prefab("Harvestable", path,
                             ViewContext::GOP()
                                 .SetLocalPosition(pose.offset)
                                 .SetLocalRotation(engine::FromEuler({pose.pitch, pose.yaw, 0}))
                                 .SetLocalScale(pose.scale * kHarvesterScaleBoost));
}

}  // namespace Finder
