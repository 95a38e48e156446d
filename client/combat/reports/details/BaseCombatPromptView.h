#pragma once

#include <memory>
#include <string>

#include "client/rules/data/CombatInstanceData.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/WindowInfo.h"
#include "client/world/data/ClientContinentContext.h"
#include "toolkit/text/Label.h"

struct BaseCombatPromptProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const CombatInstanceData> instanceData;
};

// Dialog that asks the player to join the battle for their base. It closes when the battle is over, or when the
// player has entered it.
class BaseCombatPromptView : public ReactiveViewLayer::View<BaseCombatPromptProperties> {
 public:
  static Hux::WindowInfoPtr Open(const std::shared_ptr<const CombatInstanceData>& instanceData);

  BaseCombatPromptView();
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  using Entity = std::shared_ptr<WorldShared::EntityData>;

  void AddLocalSide(ReactiveViewLayer::ViewElement& root) const;
  void AddOtherSide(ReactiveViewLayer::ViewElement& root) const;
  Entity GetOpponentEntity() const;
  void OncePerSecond();
  void OnCombatRemoved(const std::string& battleKnobId);
  void OnJoinClicked();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Child<toolkit::Label> statusLabel{this, "StatusLabel"};
  ReactiveViewLayer::Child<toolkit::Label> timerLabel{this, "TimerLabel"};
};
