#pragma once

#include <optional>
#include <string>

#include "client/region/overlay/GuitarPick.h"
#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/view/ViewComponent.h"

struct RegionObjects;

struct UnlockableOverlayProps : ReactiveViewLayer::GameObjectProperties {
  std::string locatorId;  // marks the position of the locked object or quest giver
  std::string unlockId;
  std::string entityId;  // the building that the unlock upgrades, if there is one
};

// A bubble over a locked object or quest giver in the home base, which shows whether the player can unlock it now. A
// tap leads to the requirements. Over a rented object, shows the time left instead.
class UnlockableOverlay : public ReactiveViewLayer::View<UnlockableOverlayProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 private:
  const RegionObjects* FindObject() const;  // null for quest givers
  std::string RentalTime() const;           // time left
  void UpdateState();
  engine::Vector3 FindTargetPosition();
  void UpdatePickPosition();
  void FollowCamera();
  void HandlePickClick();
  void OnGuitarPickChanged(GuitarPick* pick);
  void OnDragStart(engine::SceneObject*);

  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"}, uiCamera{this, "uiCamera"};
  ReactiveViewLayer::Child<GuitarPick> guitarPick{this, "GuitarPickGO", &UnlockableOverlay::OnGuitarPickChanged};
  std::optional<UIPositionHelper> uiHelper;
  std::string objectId;  // from FindObject; cached because each frame needs it while the camera moves
  GuitarPickState guitarPickState = GuitarPickState::None;  // as currently shown
};
