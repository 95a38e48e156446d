#pragma once

#include <memory>
#include <string>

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
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void OnBossPressed(const std::string& commanderId);
  void OnInfoPressed();
  void Tick();  // each second

  ReactiveViewLayer::Child<toolkit::Label> timeLabel{this, "TimeLabel"};
  FromScreen screen{this};
};
