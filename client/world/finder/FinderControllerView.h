#pragma once

#include <string>
#include <string_view>

#include "client/ui/view/ViewComponent.h"
#include "client/world/finder/FinderStore.h"

namespace Finder {

struct FinderProperties : ReactiveViewLayer::GameObjectProperties {
  std::string itemToFind;
};

// Where there is more of an item: the nearest place of each kind, with the way there.
class FinderControllerView : public ReactiveViewLayer::View<FinderProperties> {
 public:
  explicit FinderControllerView(const FinderProperties& props);
  // In small towns it leads to whom the player can beat for it instead.
  static void Open(std::string_view itemId);
  static bool IsSmallTown();  // the player's

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentWillUnmount() override;

 private:
  ReactiveViewLayer::ElementPtr RenderSearch() const;
  ReactiveViewLayer::ElementPtr RenderTargetView(TargetType type);
  void OnGoToTargetClicked(TargetType type);

  ReactiveViewLayer::FromStore<FinderStore> finder{this};
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};

}  // namespace Finder
