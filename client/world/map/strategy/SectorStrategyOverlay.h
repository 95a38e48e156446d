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

// The marks of all that is in a part of the map, which take the place of models once the camera is far away.
class SectorStrategyOverlay : public ReactiveViewLayer::View<SectorStrategyProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

  using StrategyPipInfo = GlobalValues::StrategyPipInfo;
  // The mark of somebody or something by the balance data; null: it has none.
  static const StrategyPipInfo* GetStrategyPipInfo(const WorldShared::EntityData& entity);
  static const StrategyPipInfo* GetStrategyPipInfo(const WorldShared::ObjectData& object);
  // How much further north an army's mark stands, so that what is on its hex is seen too; absent: it has none there.
  static std::optional<float> GetArmyOffset(const WorldShared::ContinentContext& context,
                                            const WorldShared::EntityData& army);

 private:
  using EntityPtr = std::shared_ptr<WorldShared::EntityData>;

  ReactiveViewLayer::ElementPtr CreateOverlay(const EntityPtr& entity) const;
  ReactiveViewLayer::ElementPtr CreatePipOverlay(const EntityPtr& entity) const;
  ReactiveViewLayer::ElementPtr CreatePipOverlay(const std::shared_ptr<WorldShared::ObjectData>& object) const;

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};
