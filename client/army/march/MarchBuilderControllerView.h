#pragma once

#include "client/army/march/MarchBuilderStore.h"
#include "client/army/select/ArmySelectStore.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/ui/view/ViewComponent.h"

// The popup in which the player chooses who marches, compares him with the target, and sends him. All that it shows
// stands in the three stores.
class MarchBuilderControllerView : public ReactiveViewLayer::View<> {
 public:
  static void Open();

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::FromStore<ArmySelect::ArmySelectStore> armySelect{this};
  ReactiveViewLayer::FromStore<MarchBuilder::MarchBuilderStore> marchBuilder{this};
  ReactiveViewLayer::FromStore<AvEStore> ave{this};
};

// Whether the army marches or attacks, between the two halves.
struct MarchBuilderActionIndicatorView {
  enum class Mode { Move, Attack };
  static Mode ModeFor(ArmySelect::TargetType type);
  static ReactiveViewLayer::ElementPtr Element(std::string id, Mode mode);
};
