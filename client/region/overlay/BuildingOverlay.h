#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "client/region/data/BuildingData.h"
#include "client/ui/kit/GuitarPickState.h"
#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/text/Label.h"

struct BuildingOverlayProps : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<BuildingData> buildingData;
  std::uint32_t revision = 0;  // changes whenever `buildingData` may have been modified in place
};

struct BuildingOverlayState {
  GuitarPickState guitarPickState = GuitarPickState::None;
  bool wantsTimer = false;

  bool operator==(const BuildingOverlayState&) const = default;
};

// Shown above a building: the remaining time of its upgrade, and a bubble with what it needs from the player. A tap on
// the bubble counts as a tap on the building.
class BuildingOverlay : public ReactiveViewLayer::View<BuildingOverlayProps, BuildingOverlayState> {
 public:
  explicit BuildingOverlay(const Properties& props);

  static GuitarPickState GetGuitarPickState(const BuildingData& building);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 protected:
  bool ShouldComponentUpdate(const Properties& newProps, const State& newState) override;

 private:
  static State MakeState(const BuildingData& building);

  void UpdateFromProps();
  void UpdateState();
  void OnTimerChanged(engine::SceneObject* timer);
  void UpdateTimerLabel();

  void Tick();  // called each frame
  void SetViewElementPositions();
  void UpdateWorldPosition();

  void OnGuitarPickChanged(engine::SceneObject* pick);
  void HandlePickPress(engine::SceneObject* obj, bool isDown);
  void HandlePickClick(engine::SceneObject* obj);
  void HandlePickDragStart(engine::SceneObject* obj);

  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"}, uiCamera{this, "uiCamera"};
  ReactiveViewLayer::Child<engine::SceneObject> timerGO{this, "Timer", &BuildingOverlay::OnTimerChanged};
  ReactiveViewLayer::Child<engine::SceneObject> guitarPickGO{this, "GuitarPickGO",
                                                             &BuildingOverlay::OnGuitarPickChanged};
  engine::Ref<toolkit::Label> timerLabel;
  std::optional<UIPositionHelper> uiHelper;
  engine::Vector3 cachedWorldPos{0};  // position of the building
  engine::Vector3 curOffset{0};       // offset of the bubble above it
};
