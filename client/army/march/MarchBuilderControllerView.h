#pragma once

#include <string>

#include "client/army/march/MarchBuilderStore.h"
#include "client/army/select/ArmySelectStore.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/ui/view/ViewComponent.h"

// The popup in which the player chooses a commander, compares the army with the target, and sends it. All data comes
// from the three stores below.
class MarchBuilderControllerView : public ReactiveViewLayer::View<> {
 public:
  static void Open();

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::FromStore<ArmySelect::ArmySelectStore> armySelect{this};
  ReactiveViewLayer::FromStore<MarchBuilder::MarchBuilderStore> marchBuilder{this};
  ReactiveViewLayer::FromStore<AvEStore> ave{this};
};

// The icon between army and target. Shows whether the army moves or attacks.
struct MarchBuilderActionIndicatorView {
  enum class Mode { Move, Attack };
  static Mode ModeFor(ArmySelect::TargetType type);
  static ReactiveViewLayer::ElementPtr Element(std::string id, Mode mode);
};
