#pragma once

#include <memory>
#include <optional>

#include "client/rules/world/SectorData.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/map/strategy/StrategyStore.h"

namespace GlobalValues {
struct StrategyPipInfo;
}

struct SectorStrategyProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::SectorData> sectorData;
  StrategyState layers;
};

// Marks for everything in a sector of the map, which replace the models once the camera is far away.
class SectorStrategyOverlay : public ReactiveViewLayer::View<SectorStrategyProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

  using StrategyPipInfo = GlobalValues::StrategyPipInfo;
  // Returns the mark of an entity or object from the balance data; null if it has none.
  static const StrategyPipInfo* GetStrategyPipInfo(const WorldShared::EntityData& entity);
  static const StrategyPipInfo* GetStrategyPipInfo(const WorldShared::ObjectData& object);
  // Returns how far north an army's mark is moved, so that other marks on its hex stay visible; std::nullopt if the
  // army gets no mark on this hex.
  static std::optional<float> GetArmyOffset(const WorldShared::ContinentContext& context,
                                            const WorldShared::EntityData& army);

 private:
  using EntityPtr = std::shared_ptr<WorldShared::EntityData>;

  ReactiveViewLayer::ElementPtr CreateOverlay(const EntityPtr& entity) const;
  ReactiveViewLayer::ElementPtr CreatePipOverlay(const EntityPtr& entity) const;
  ReactiveViewLayer::ElementPtr CreatePipOverlay(const std::shared_ptr<WorldShared::ObjectData>& object) const;

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};
