/*
 * Opens a popup that puts the participants of the current pending rally beside its target, and
 * closes it when that rally stops gathering. Render takes the rally, the target and the display
 * modes from three stores and hands them to child views as props. Each change of the rally store
 * leads to the closing check.
 */
#include "client/army/rallies/PendingRallyDetailsControllerView.h"

#include <algorithm>

#include "client/army/march/MarchBuilderControllerView.h"
#include "client/army/rallies/PendingRallyDetailsTargetView.h"
#include "client/army/rallies/PendingRallyDetailsView.h"

void PendingRallyDetailsControllerView::Open() {
  ReactPopup::Open<PendingRallyDetailsControllerView>("ID_PENDING_RALLY_DETAILS", "", HUDVisibilityFlags::Minimal,
                                                      HUDCurrencyFlags::Minimal);
}

void PendingRallyDetailsControllerView::ComponentDidMount() {
  Listen(RallyStore::Instance().onChanged, &PendingRallyDetailsControllerView::CloseIfRallyIsGone);
}

void PendingRallyDetailsControllerView::CloseIfRallyIsGone() {
  const RallyState::Rally& currentRally = rallies->CurrentPendingRally;
  // A defense rally stays on screen whether or not it is in PendingRallies; the others are looked
  // up there.
  if (!currentRally || currentRally->IsDefenseRally()) return;
  const bool isGathering = std::ranges::any_of(rallies->PendingRallies, [&](const RallyState::Rally& rally) {
    // Compares the leader's eid, so a new object for the same rally still counts as that rally.
    return rally->leaderEntity->eid == currentRally->leaderEntity->eid;
  });
  if (!isGathering) Close();
}

ReactiveViewLayer::ElementPtr PendingRallyDetailsControllerView::Render() {
  using Indicator = MarchBuilderActionIndicatorView;
  auto root = GetComponentRoot();
  const RallyState::Rally& rally = rallies->CurrentPendingRally;
  const auto& target = armySelect->targetInfo;
  // The target view dereferences both, so nothing is added until both are there.
  if (!rally || !target) return root;

  auto layout = root->Add(Prefab("Layout", kLayoutPrefab));
  layout->Add(Bind("ArmySelectContainer"))
      ->Add(Element<PendingRallyDetailsView>("PendingRallyDetailsView", {.pendingRally = rally}));
  PendingRallyDetailsTargetProperties props;
  props.pendingRally = rally;
  props.targetInfo = target;
  props.targetMode = marchBuilder->targetMode;
  props.rewardsMode = marchBuilder->rewardsMode;
  layout->Add(Bind("TargetInfoContainer"))
      ->Add(Element<PendingRallyDetailsTargetView>("PendingRallyDetailsTargetView", std::move(props)));
  layout->Add(Bind("ActionIndicatorContainer"))
      ->Add(Indicator::Element("MarchBuilderActionIndicatorView", Indicator::ModeFor(target->type)));
  return root;
}
