/*
 * Declares the icon of a single boss, whose look follows from its properties alone, apart from
 * configuration data.
 */
#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "client/rules/ave/AvEData.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/widgets/layout/AlignUIElements.h"

struct AvEBossIconProperties : ReactiveViewLayer::GameObjectProperties {
  std::string commanderId;
  bool isSelected = false;
  Hux::Action<const std::string&> onPressed;  // called with commanderId
  int armyPower = 0;                          // 0: not shown
  float scale = 1;
  AvE::NodeStatus status = AvE::NodeStatus::Hidden;
  // Key into the archetype configuration; without an entry there, no archetype is shown.
  std::string archetype;
};

// The icon of a boss.
class AvEBossIconView : public ReactiveViewLayer::View<AvEBossIconProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidUpdate() override;

 private:
  ReactiveViewLayer::ElementPtr Portrait() const;

  // Looked up at "Power", the object that Render activates only for a positive armyPower, so it is
  // checked before use.
  ReactiveViewLayer::Child<Hux::AlignUIElements> alignUI{this, "Power"};
};
