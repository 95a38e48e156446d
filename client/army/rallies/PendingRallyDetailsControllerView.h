#pragma once

#include "client/army/march/MarchBuilderStore.h"
#include "client/army/rallies/RallyStore.h"
#include "client/army/select/ArmySelectStore.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/ui/view/ViewComponent.h"

// The popup about one rally that gathers, or one place that is defended: who takes part on the left, against whom on
// the right. ShowPendingRallyDetails and its like open it, so that the three stores know what it is about.
class PendingRallyDetailsControllerView : public ReactiveViewLayer::View<> {
 public:
  static constexpr const char* kLayoutPrefab = "UI/SharedComponents/MarchBuilder/MarchBuilderLayoutWidget";

  static void Open();
  static void Close() { ReactPopup::Close<PendingRallyDetailsControllerView>(); }

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void CloseOnceItHasLeft();

  ReactiveViewLayer::FromStore<RallyStore> rallies{this};
  ReactiveViewLayer::FromStore<ArmySelect::ArmySelectStore> armySelect{this};
  ReactiveViewLayer::FromStore<MarchBuilder::MarchBuilderStore> marchBuilder{this};
};
