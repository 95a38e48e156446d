#pragma once

#include "client/army/march/MarchBuilderStore.h"
#include "client/army/rallies/RallyStore.h"
#include "client/army/select/ArmySelectStore.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/ui/view/ViewComponent.h"

// The popup about a rally that is gathering, or a base or site that is being defended: participants on the left, the
// target on the right. Actions such as ShowPendingRallyDetails open it and fill the three stores that it reads.
class PendingRallyDetailsControllerView : public ReactiveViewLayer::View<> {
 public:
  static constexpr const char* kLayoutPrefab = "UI/SharedComponents/MarchBuilder/MarchBuilderLayoutWidget";

  static void Open();
  static void Close() { ReactPopup::Close<PendingRallyDetailsControllerView>(); }

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void CloseIfRallyIsGone();

  ReactiveViewLayer::FromStore<RallyStore> rallies{this};
  ReactiveViewLayer::FromStore<ArmySelect::ArmySelectStore> armySelect{this};
  ReactiveViewLayer::FromStore<MarchBuilder::MarchBuilderStore> marchBuilder{this};
};
