#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/rules/world/SectorData.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/data/ClientContinentContext.h"

struct SectorViewProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::SectorData> sectorData;
  WorldCameraMode cameraMode = WorldCameraMode::Local;
  bool isHomeHidden = false;                  // the player's own base
  std::vector<std::string> hiddenCommanders;  // hides objects whose `configId` is in this list
  std::int64_t allianceId = 0;                // the player's alliance, whose bases have their own color
};

// Everything that stands in a sector of the continent. Renders again only for a new record of the sector, in another
// camera mode, when the tutorial hides something else, or when the player joins or leaves an alliance.
class SectorView : public ReactiveViewLayer::View<SectorViewProperties> {
 public:
  // Whether the object still has a model in the strategy mode, where everything else only has a mark.
  static bool IsVisibleFromAfar(const ClientContinentContext* context, const WorldShared::ObjectData& object);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidUpdate() override;
  bool ShouldComponentUpdate(const SectorViewProperties& newProps, const State& newState) override;

 private:
  void AddEntities(ReactiveViewLayer::ViewElement& group) const;
  void AddObjects(ReactiveViewLayer::ViewElement& group) const;
  void AddToppers(ReactiveViewLayer::ViewElement& group) const;

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};
