#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "client/ui/view/ViewComponent.h"
#include "client/world/finder/FinderStore.h"

namespace Finder {

struct FinderProperties : ReactiveViewLayer::GameObjectProperties {
  std::string itemToFind;
};

// Shows where the player can get more of an item: the nearest place of each kind, with a button that leads there.
class FinderControllerView : public ReactiveViewLayer::View<FinderProperties> {
 public:
  explicit FinderControllerView(const FinderProperties& props);
  // Opens the finder for an item; if it is already open, starts over. If the player's town is too small for the finder,
  // leads to an opponent who has the item instead.
  static void Open(std::string_view itemId);

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::ElementPtr RenderSearch() const;
  ReactiveViewLayer::ElementPtr RenderTargetView(TargetType type);
  void OnGoToTargetClicked(TargetType type);

  ReactiveViewLayer::FromStore<FinderStore> finder{this};
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};

}  // namespace Finder
