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
  std::optional<WorldShared::WorldSearchResult> targetInfo;  // the first place of that kind, if there is one
  engine::Action<TargetType> onGoToClicked;
};

// A card for one kind of place: what is there, how far away it is, and what the player can get.
class FinderTargetView : public ReactiveViewLayer::View<TargetViewProperties> {
 public:
  using ElementPtr = ReactiveViewLayer::ElementPtr;
  using Loot = std::vector<RedeemerObject>;

  void ComponentDidMount() override { ShowAmongWidgets(); }
  void ComponentDidUpdate() override { ShowAmongWidgets(); }

  static ElementPtr RenderLoot(const Loot& loot, const std::string& itemToFind);

 protected:
  static constexpr const char *kEnemy = "pic_enemy", *kNature = "pic_gather", *kHome = "pic_home";
  // The content of a card. Parts that are left out are hidden.
  struct Card {
    const char* picture = kEnemy;  // the landscape behind the model
    std::string action, name;
    std::vector<ElementPtr> models = {};
    std::string button;
    bool isOpen = true;  // the button works
    std::string travelTime = {};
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
  void ShowAmongWidgets();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Child<engine::SceneObject> contentAnchorCenter{this, "ContentAnchorCenter"};
};

// The model of a harvestable object, posed for a card.
ReactiveViewLayer::ElementPtr HarvestableModel(const WorldShared::ObjectData& object);

}  // namespace Finder
