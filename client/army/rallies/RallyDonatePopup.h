#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "client/rules/data/HexPos.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/view/ViewComponent.h"

namespace SacredSites {
struct Recipe;
}
namespace WorldShared {
struct EntityData;
}

struct RallyDonateProperties : ReactiveViewLayer::GameObjectProperties {
  HexPos pos;
};
struct RallyDonateState {
  std::string recipeId;  // the selected recipe; empty: none
};

// Lets the player donate to a control point of their alliance, and shows the progress this brings.
class RallyDonateView : public ReactiveViewLayer::View<RallyDonateProperties, RallyDonateState> {
 public:
  RallyDonateView();

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  using Recipe = SacredSites::Recipe;
  using Entity = std::shared_ptr<WorldShared::EntityData>;
  using ElementPtr = ReactiveViewLayer::ElementPtr;

  const Recipe* Selected() const;  // null: none
  Entity GetTotemEntity() const;   // the control point; null if the alliance has none here
  ElementPtr Card(const std::string& recipeId, const Recipe& recipe);
  void AddProgress(ReactiveViewLayer::ViewElement& root);
  void AddSendButton(ReactiveViewLayer::ViewElement& root);
  std::string GetTravelTime() const;
  void OnEntitiesChanged();
  void OnInventoryChanged(std::string_view, std::int32_t) { MarkDirty(); }
  void OnCardTapped(const std::string& recipeId) { SetState({recipeId}); }
  void OnInfoClicked();
  void OnSendClicked();

  Entity totem_;  // the control point, as last rendered
};

class RallyDonatePopup : public NoxPopup {
 public:
  static void Open(HexPos pos) { Show<RallyDonatePopup>(pos); }

  void SetupWindow() override;
  void OnHintSwipe(const std::string& itemId);  // leads the player to the item
};
