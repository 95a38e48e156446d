#pragma once

#include <optional>
#include <string>

#include "client/region/overlay/GuitarPick.h"
#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/view/ViewComponent.h"

struct RegionObjects;

struct UnlockableOverlayProps : ReactiveViewLayer::GameObjectProperties {
  const RegionObjects* object = nullptr;
};

// Stands over something in the home base that is still locked, and tells whether the player can have it now. A tap
// leads to what it takes. Over what he has rented it counts down instead.
class UnlockableOverlay : public ReactiveViewLayer::View<UnlockableOverlayProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 private:
  std::string RentalTime() const;  // what is left
  void UpdateState();
  engine::Vector3 FindPlace();
  void Place();
  void FollowCamera();
  void HandlePickClick();

  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"}, uiCamera{this, "uiCamera"};
  ReactiveViewLayer::Child<GuitarPick> guitarPick{this, "GuitarPickGO"};
  std::optional<UIPositionHelper> uiHelper;
  GuitarPickState guitarPickState = GuitarPickState::None;  // as it is seen
};
