#pragma once

#include <memory>

#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/relocation/BaseMoveStore.h"
#include "client/social/alliance/AllianceStore.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/EntityStore.h"
#include "client/world/data/SectorStore.h"
#include "client/world/map/SelectionStore.h"

// Renders what stands and moves on the continent map, the selection and the clouds. The terrain is drawn elsewhere, and
// ContinentHUD adds the overlays. Requires "continentContext" in the view context.
class ContinentControllerView : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void AddArmies(ReactiveViewLayer::ViewElement& group) const;

  template <class Store>
  using FromStore = ReactiveViewLayer::FromStore<Store>;

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  FromStore<SelectionStore> selection{this};
  FromStore<EntityStore> entities{this};
  FromStore<BaseMoveStore> baseMove{this};
  FromStore<WorldCameraStore> camera{this};
  FromStore<SectorStore> sectors{this};
  FromStore<NUEStore> tutorial{this};
  FromStore<AllianceStore> alliances{this};  // changes who is a friend
};
