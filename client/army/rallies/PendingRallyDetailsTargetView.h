/*
 * Declares the target panel and the props that feed it. The helpers called from Render dereference
 * pendingRally and targetInfo without a check, so the owner must set both first, as
 * PendingRallyDetailsControllerView does.
 */
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "client/army/march/MarchActions.h"
#include "client/army/rallies/PowerProperties.h"
#include "client/army/select/StatCardViews.h"
#include "client/army/select/TargetInfo.h"
#include "client/rules/world/ActiveRallyData.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct PendingRallyDetailsTargetProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const WorldShared::ActiveRallyData> pendingRally;
  std::shared_ptr<const ArmySelect::TargetInfo> targetInfo;
  MarchBuilder::TargetMode targetMode{};
  MarchBuilder::RewardsMode rewardsMode{};
};

// The rally's target, a comparison of strengths, and the button to join or launch it.
class PendingRallyDetailsTargetView : public ReactiveViewLayer::View<PendingRallyDetailsTargetProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  // The values are indexes into the label table in AddButton, so a new one needs a label at the
  // same position.
  enum class ButtonType { None, Join, Launch, Reinforce };

  std::optional<PowerProperties> GetPowerProps() const;  // empty for a harvest, or if the leader has no group
  std::vector<ArmySelect::StatCard> GetStatCards() const;
  void AddTarget(ReactiveViewLayer::ViewElement& container) const;
  void AddRewards(ReactiveViewLayer::ViewElement& container) const;
  // Not const, unlike the two above, because the button's click handler takes a mutable `this`.
  void AddButton(ReactiveViewLayer::ViewElement& container);
  ButtonType GetButtonType() const;
  bool IsButtonEnabled(ButtonType type) const;
  void OnButtonClicked();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};
