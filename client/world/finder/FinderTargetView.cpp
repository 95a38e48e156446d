/*
 * Draws the finder's cards from one shared prefab. A subclass of FinderTargetView describes its
 * target in a Card and passes it to RenderCard, or calls RenderNoTarget when it has nothing to
 * show. RenderCard turns each field into a binding on a named part of the prefab and hides the
 * parts whose optional fields are unset. Loot icons and the harvestable's model are built by the
 * helper views at the end.
 */
#include "client/world/finder/FinderTargetView.h"

#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/ui/items/ItemView.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/SidebarConfig.h"
#include "client/ui/view/GridViewComponent.h"
#include "client/world/map/objects/WorldViewUtils.h"

namespace Finder {

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;

static constexpr const char* kCard = "UI/SharedComponents/Finder/FinderTargetWidget";

// Expects props->targetInfo to be set if card.isOnMap is true, because the travel time is computed
// from it.
ElementPtr FinderTargetView::RenderCard(const Card& card) {
  const auto text = [](const std::string& id) { return GOP().SetLabelText(id); };
  auto root = GetComponentRoot();
  auto view = root->Add(Prefab("FinderTargetView", kCard));
  view->Add(Bind("Picture", GOP().SetSpriteName(card.picture)));
  view->Add(Bind("AvailableLootLabel", text(card.lootText)));
  view->Add(Bind("InfoLabel", text(card.info)));
  view->Add(Bind("TargetNameLabel", text(card.name)));
  view->Add(Bind("TargetActionLabel", text(card.action)));
  auto content = view->Add(Bind("ContentAnchorCenter"));
  for (const ElementPtr& model : card.models) content->Add(model);

  CTAButtonProperties button;
  button.label1 = card.button;
  button.color = CTAButton::StyleColor::Secondary;
  button.style = card.isOpen ? CTAButton::Style::Active : CTAButton::Style::Disabled;
  // OnGoToClicked is virtual, so a subclass such as FinderOutpostTargetView can replace what the
  // button does.
  button.onClick = {this, &FinderTargetView::OnGoToClicked};
  view->Add(Bind("ButtonAnchorCenter"))->Add(CTAButtonView::OneLineContainerSized("ConfirmButton", std::move(button)));

  auto leftContent = view->Add(Bind("LeftContent", GOP().SetActive(card.isOnMap)));
  leftContent->Add(Bind("LeftDescriptionLabel", text("ID_UI_TRAVEL_TIME")));
  // The condition is more than cosmetic: TravelTime dereferences targetInfo, which a card for a
  // place in the home base need not have.
  leftContent->Add(Bind("LeftQuantityLabel", text(card.isOnMap ? TravelTime() : "")));
  auto rightContent = view->Add(Bind("RightContent", GOP().SetActive(card.isOnMap)));
  rightContent->Add(Bind("RightDescriptionLabel", text(card.durationText)));
  rightContent->Add(Bind("RightQuantityLabel", text(card.duration)));
  rightContent->Add(Bind("RightTargetIcon", GOP().SetActive(!card.icon.empty()).SetTexturePath(card.icon)));
  rightContent->Add(Bind("RightTargetLevel", text(card.level ? std::to_string(*card.level) : "")));
  rightContent->Add(Bind("LevelBG", GOP().SetIsRendering(card.level.has_value())));
  view->Add(Bind("TownLevel", GOP().SetActive(card.townLevel.has_value())))
      ->Add(Bind("Label", text(card.townLevel ? std::to_string(*card.townLevel) : "")));
  view->Add(Bind("MultipleDefendersBadge", GOP().SetActive(card.hasMultipleDefenders)));
  auto grid = view->Add(Bind("GridContainer"));
  // Without loot the grid stays empty. Loot that is present but has no items still adds a list,
  // just one without icons.
  if (card.loot) grid->Add(FinderLootListView::Element(*card.loot, props->itemToFind));
  return root;
}

ElementPtr FinderTargetView::RenderNoTarget(const char* picture, const std::string& action, const std::string& reason) {
  auto root = GetComponentRoot();
  // Element returns the card view and Add passes it on, so the picture is bound inside the card
  // and not on the root.
  root->Add(FinderNoTargetView::Element(action, reason))->Add(Bind("Picture", GOP().SetSpriteName(picture)));
  return root;
}

// Gives an empty text while there is no continent context. targetInfo is not checked here, so
// callers must make sure that it is set.
std::string FinderTargetView::TravelTime() const {
  return Continent() ? FinderUtils::GetTravelTimeText(*Continent(), *props->targetInfo, props->commanderToUse.get())
                     : "";
}

// ---- Parts of cards

ElementPtr FinderNoTargetView::Element(const std::string& actionText, const std::string& reasonText) {
  const auto gop = &ViewContext::GOP;
  auto view = ViewContext::Prefab("FinderTargetView", kCard);
  view->Add(ViewContext::Bind("Nothing", gop().SetActive(true)));
  view->Add(ViewContext::Bind("TargetActionLabel", gop().SetLabelText(actionText)));
  // The label that announces the loot on a full card carries the reason here.
  view->Add(ViewContext::Bind("AvailableLootLabel", gop().SetLabelText(reasonText)));
  // The prefab is the same as for full cards, so the labels and parts that mean nothing without a
  // target have to be blanked or switched off one by one.
  for (const char* label : {"TargetNameLabel", "InfoLabel"})
    view->Add(ViewContext::Bind(label, gop().SetLabelText("")));
  for (const char* part : {"LeftContent", "RightContent", "TownLevel", "MultipleDefendersBadge"}) {
    view->Add(ViewContext::Bind(part, gop().SetActive(false)));
  }
  return view;
}

ElementPtr FinderLootListView::Element(const std::vector<RedeemerObject>& lootList, const std::string& itemToFind) {
  auto grid = ViewContext::Element<ReactiveViewLayer::GridViewComponent>(
      "Grid", {.maxPerLine = 4, .elementWidth = kIconSize, .elementHeight = kIconSize});
  for (const RedeemerObject& item : lootList) {
    // The number of children so far serves as the ID, so two entries with the same item still get
    // different IDs.
    const std::string id = std::to_string(grid->Children.size());
    // Only an entry of the wanted item with at least one piece is highlighted. For "sc" and the
    // list wood 5, sc 3, sc 0, entries "0" and "2" are plain, and "1" becomes a group that holds
    // the item and the highlight.
    if (item.quantity < 1 || item.data != itemToFind) {
      grid->Add(RenderLootItem(id, item));
      continue;
    }
    auto group = grid->Add(ViewContext::Group(id));
    group->Add(RenderLootItem("LootItem", item));
    group->Add(ViewContext::Prefab("Highlight", "UI/SharedComponents/Finder/FinderHighlightWidget"));
  }
  return grid;
}

ElementPtr FinderLootListView::RenderLootItem(std::string id, const RedeemerObject& item) {
  return ViewContext::Element<ItemView>(std::move(id),
                                        {.initData = {item, CostButton::LabelStyle::Reward}, .hideCTA = true});
}

ElementPtr HarvestableContentView::CreateElement(std::shared_ptr<WorldShared::ObjectData> object) {
  return ViewContext::Element<HarvestableContentView>("HarvestableContent", {.objectData = std::move(object)});
}

// Needs a non-null objectData. If the model's path or the sidebar config can't be found, the
// result is the bare root, so the card appears without a model.
ElementPtr HarvestableContentView::Render() {
  auto root = GetComponentRoot();
  const auto* row = WorldRulesFacade::Instance().GetWorldHarvestableConfig(props->objectData->configId);
  const std::string path = row ? WorldViewUtils::GetHarvestablePrefabPath(*row) : "";
  const SidebarConfig* config = SidebarConfig::Instance();
  // A missing row leads to an empty path, so this check also protects the use of row below.
  if (path.empty() || !config) return root;
  const bool isRally = row->activity == WorldHarvestableActivity::RallyOnly;
  const SidebarConfig::ModelConfig& pose =
      config->GetModelConfig(path, isRally ? config->rallyHarvestableModel : config->harvestableModel);
  // The boost multiplies only the scale; offset and angles are taken from the pose as they are.
  root->Add(Prefab("Model", path,
                   GOP()
                       .SetLocalPosition(pose.offset)
                       .SetLocalRotation(engine::FromEuler({pose.pitch, pose.yaw, 0}))
                       .SetLocalScale(pose.scale * kHarvesterScaleBoost)));
  return root;
}

}  // namespace Finder
