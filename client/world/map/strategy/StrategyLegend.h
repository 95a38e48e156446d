#pragma once

#include <vector>

#include "client/ui/view/ViewElement.h"
#include "engine/scene/Component.h"
#include "toolkit/controls/Toggle.h"

// Lets the player show and hide the kinds of marks on the strategy map.
class StrategyLegend : public engine::Component {
 public:
  std::vector<engine::Ref<toolkit::Toggle>> options;  // by StrategyLayer

  static ReactiveViewLayer::ElementPtr Element();

  static void describe(auto& type) { Fields<&StrategyLegend::options>(type); }

 protected:
  void OnStart() override;

 private:
  void OnToggled();
};
