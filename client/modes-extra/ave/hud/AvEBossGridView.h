#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/rules/ave/AvEData.h"
#include "client/ui/view/ViewComponent.h"

struct AvEBossGridProperties : ReactiveViewLayer::GameObjectProperties {
  std::string aveConfigId;  // used if there is no run yet
  int spacing = 0;
  float scale = 1;
  std::string instanceId;  // only for the style TeamProgress
  std::shared_ptr<const AvE::AvEData> aveData;
  AvE::UIDisplayStyle style = AvE::UIDisplayStyle::Generic;
  Hux::Action<const std::string&> onPressed;  // called with a commander's id; only for TeamProgress
};

// The bosses of a run in a row.
class AvEBossGridView : public ReactiveViewLayer::View<AvEBossGridProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  using Commanders = std::vector<std::string>;
  void AddTeam(ReactiveViewLayer::ViewElement& grid, const Commanders& elites) const;
  void AddAll(ReactiveViewLayer::ViewElement& grid, const Commanders& elites, const std::string& configId) const;
};
