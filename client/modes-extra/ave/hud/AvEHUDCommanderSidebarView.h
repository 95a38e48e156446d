#pragma once

#include <string>
#include <vector>

#include "client/rules/ave/AvEData.h"
#include "client/ui/kit/FromScreen.h"
#include "client/ui/view/ViewComponent.h"

struct AvEHUDCommanderSidebarProperties : ReactiveViewLayer::GameObjectProperties {
  bool isPreviewMode = false;  // the player has not joined yet
  std::vector<std::string> previewCommanderIds;
  Table<AvE::CommanderData> commanders;
};

// Lists the player's commanders on a map; before the player has joined, the commanders selected for the map.
class AvEHUDCommanderSidebarView : public ReactiveViewLayer::View<AvEHUDCommanderSidebarProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  static ReactiveViewLayer::ElementPtr IconOf(const std::string& commanderId, float health);  // also shows the level

 private:
  FromScreen screen{this};
};
