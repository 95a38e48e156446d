#pragma once

#include <optional>
#include <unordered_map>

#include "client/modes-extra/ave/map/AvEFogHelper.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/camera/WorldCameraStore.h"

// The map of a squad: the islands that it has discovered, the commanders flying between them, and the fog over the
// rest.
class AvEControllerView : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentWillUpdate(const Properties& newProps) override;

 private:
  using ParticipantLookup = std::unordered_map<HexPos, const AvE::InstanceParticipantData*>;

  void AddNodes(ReactiveViewLayer::ViewElement& nodes, const AvE::InstanceParticipantData* player);
  void AddTravelers(ReactiveViewLayer::ViewElement& travelers) const;
  ReactiveViewLayer::ElementPtr RenderSelectionOutline(const AvE::InstanceParticipantData* player) const;
  ReactiveViewLayer::ElementPtr RenderPlayerAttackRadius(const AvE::InstanceParticipantData& player) const;
  static ReactiveViewLayer::ElementPtr RenderPlayerAttackRadius(HexPos posToUse, const engine::Color& colorToUse);
  const ParticipantLookup& GetParticipantLookup();
  float GetRevealTime() const;  // seconds that an island or a hex takes to appear
  void OnFogController(AvEFogController* controller);
  bool IsNear() const { return camera->mode == WorldCameraMode::Local; }

  ReactiveViewLayer::FromStore<AvEStore> store{this};
  ReactiveViewLayer::FromStore<WorldCameraStore> camera{this};
  ReactiveViewLayer::Child<AvEFogController> fogController{this, "FogController", &AvEControllerView::OnFogController};
  std::optional<AvEFogHelper> fogHelper;  // empty without fog
  ParticipantLookup _participantLookup;   // reused to save allocations
};
