#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/region/RegionActions.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct ArmySidebarElementProperties : ReactiveViewLayer::GameObjectProperties {
  std::int32_t index = 0;
  std::string commanderId;
  std::shared_ptr<WorldShared::EntityData> entity;  // the army or its rally; null if there is none
  CmdrDisplayStatus displayStatus = CmdrDisplayStatus::None;
  bool showCombatWarning = false, isSelected = false, isRendering = true;
};

// A slot for an army in the sidebar. It shows what the army does and for how long, or lets the player send an army or
// get another slot. The perches in the home base stand for the same slots, and a tap on one works like a tap here.
class ArmySidebarElementView : public ReactiveViewLayer::View<ArmySidebarElementProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { lastStatus = props->displayStatus; }
  void ComponentWillUnmount() override;

 private:
  void AddActiveState(ReactiveViewLayer::ViewElement& activeState);
  std::string StatusText() const;
  std::string TimerText() const;
  void OncePerSecond();

  void OnBackgroundClicked();
  void Unlock() const;
  void SendCommander() const;
  void JoinButtonClicked();
  void OnPerchObjectClicked(const PerchObjectClicked& action);
  void TapLockedPerch(const std::string& unlockId, std::int32_t perchIndex) const;
  bool IsPerchOfArmy(const std::string& unlockId, std::int32_t perchIndex) const;

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Child<toolkit::Label> timerLabel{this, "TimerLabel"};
  CmdrDisplayStatus lastStatus = CmdrDisplayStatus::None;  // the previously shown status
};
