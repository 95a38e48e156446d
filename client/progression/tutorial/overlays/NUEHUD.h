#pragma once

#include "client/core/runtime/Action.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/layers/WindowLayer.h"

struct NUEStepsConfig;

// What the tutorial shows above all modes: who speaks, pointers, and what darkens or blocks the rest of the screen, as the
// present step says. Without a speech box it has the button that ends a film.
class NUEHUD : public ReactiveViewLayer::View<> {
 public:
  static constexpr engine::Color CHARACTER_GLOW_COLOR{2.885f, 4.5f, 5, 1};

  // Whether somebody speaks. What has words where the speech box stands makes room.
  static bool IsSpeaking();
  static Hux::Action<> onSpeaking;  // that has changed

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override { SetSpeaking(false); }

 private:
  static void SetSpeaking(bool isSpeaking);
  void UpdateState();
  void OnWindowsChanged(const Hux::WindowLayer*);
  void OnShowScrim(const NUEStepsConfig& step);
  void OnHideScrim();

  bool isShowing_ = false;  // as long as not, changes of what it looks at cost nothing
};

struct NUEFirstQuestProperties : ReactiveViewLayer::GameObjectProperties {
  std::string currentStep;
};

// Leads to the goal of the first quest, wherever the player is.
class NUEFirstQuestComponent : public ReactiveViewLayer::View<NUEFirstQuestProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};
