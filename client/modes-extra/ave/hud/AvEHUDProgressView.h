#pragma once

#include <memory>
#include <vector>

#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/ui/kit/FromScreen.h"
#include "client/ui/view/ViewComponent.h"

struct AvEHUDProgressProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const AvEState> aveState;
  bool isRendering = true;
};

// The HUD's panel with the bosses of a squad and the remaining time.
class AvEHUDProgressView : public ReactiveViewLayer::View<AvEHUDProgressProperties> {
 public:
  static AvEHUDProgressView* Instance();             // null if there is no panel
  std::vector<toolkit::Widget*> ShownParts() const;  // parts that other widgets must not cover

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void OnBossPressed(const std::string& commanderId);
  void OnInfoPressed();
  void Tick();  // each second

  ReactiveViewLayer::Child<toolkit::Label> timeLabel{this, "TimeLabel"};
  FromScreen screen{this};
};
