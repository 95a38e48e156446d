#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/ui/view/ViewComponent.h"
#include "client/world/finder/FinderStore.h"
#include "client/world/finder/FinderUtils.h"

namespace Finder {

struct TargetViewProperties : ReactiveViewLayer::GameObjectProperties {
  TargetType targetType{};
  std::string itemToFind;                                    // the item for which the finder was opened
  std::shared_ptr<CommanderData> commanderToUse;             // used for travel time and loot; may be null
  std::optional<WorldShared::WorldSearchResult> targetInfo;  // the first search result of this `targetType`, if any
  engine::Action<TargetType> onGoToClicked;
};

// The card for a kind of place that was not found, or that the player cannot use yet.
struct FinderNoTargetView {
  static ReactiveViewLayer::ElementPtr Element(const std::string& actionText, const std::string& reasonText);
};

// What the player can get at a place. Highlights the item that they are looking for.
struct FinderLootListView {
  static constexpr int kIconSize = 100;

  static ReactiveViewLayer::ElementPtr Element(const std::vector<RedeemerObject>& lootList,
                                               const std::string& itemToFind);
  static ReactiveViewLayer::ElementPtr RenderLootItem(std::string id, const RedeemerObject& item);
};

struct HarvestableContentProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::ObjectData> objectData;
};

// The model of a harvestable object, posed for a card.
class HarvestableContentView : public ReactiveViewLayer::View<HarvestableContentProperties> {
 public:
  static constexpr float kHarvesterScaleBoost = 2.25f;

  static ReactiveViewLayer::ElementPtr CreateElement(std::shared_ptr<WorldShared::ObjectData> object);
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnModelChanged(engine::SceneObject* object) { FinderUtils::UpdateForUI(object); }

  ReactiveViewLayer::Child<engine::SceneObject> model{this, "Model", &HarvestableContentView::OnModelChanged};
};

// A card for one kind of place: what is there, how far away it is, and what the player can get.
class FinderTargetView : public ReactiveViewLayer::View<TargetViewProperties> {
 public:
  using ElementPtr = ReactiveViewLayer::ElementPtr;
  using Loot = std::vector<RedeemerObject>;

  void ComponentDidMount() override { FinderUtils::UpdateForUI(contentAnchorCenter.Get()); }
  void ComponentDidUpdate() override { FinderUtils::UpdateForUI(contentAnchorCenter.Get()); }

 protected:
  static constexpr const char *kEnemy = "pic_enemy", *kNature = "pic_gather", *kHome = "pic_home";
  // The content of a card. Parts that are left out are hidden.
  struct Card {
    const char* picture = kEnemy;         // the landscape behind the model
    std::string action, name, info = {};  // `info` stands in place of the name
    std::vector<ElementPtr> models = {};
    std::string button;
    bool isOpen = true;    // whether the button is enabled
    bool isOnMap = false;  // the place was found on the continent, so the card has its travel time and who is there
    std::string duration = {}, durationText = {};  // duration of a harvest
    std::string icon = {};                         // texture that shows who is there
    std::optional<std::int32_t> level = {};        // level of the commander there
    std::optional<std::int32_t> townLevel = {};    // level of a player's base
    bool hasMultipleDefenders = false;
    std::string lootText = "ID_UI_AVAILABLE_LOOT";  // the heading of the loot
    std::optional<Loot> loot = {};
  };
  ElementPtr RenderCard(const Card& card);
  ElementPtr RenderNoTarget(const char* picture, const std::string& action, const std::string& reason);

  virtual void OnGoToClicked() { props->onGoToClicked(props->targetType); }
  std::string TravelTime() const;
  const ClientContinentContext* Continent() const { return continentContext->get(); }

 private:
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Child<engine::SceneObject> contentAnchorCenter{this, "ContentAnchorCenter"};
};

}  // namespace Finder
