#pragma once

#include <string>

#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/layers/WindowLayer.h"

struct NUEStepsConfig;

// What the tutorial shows above all game modes, according to the current step: the speech box, pointers, and what
// darkens or blocks the rest of the screen. Without a speech box, it also has the button that skips a cinematic.
class NUEHUD : public ReactiveViewLayer::View<> {
 public:
  static constexpr engine::Color CHARACTER_GLOW_COLOR{2.885f, 4.5f, 5, 1};

  // Whether the speech box shows a text. Windows that open by themselves wait until it is gone.
  static bool IsSpeaking();

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

 private:
  void UpdateState();
  void OnWindowsChanged(const Hux::WindowLayer*);
  void OnShowScrim(const NUEStepsConfig& step);
  void OnHideScrim();

  bool isShowing_ = false;  // whether there was something to show at the last rendering
};

struct NUEFirstQuestProperties : ReactiveViewLayer::GameObjectProperties {
  std::string currentStep;
};

// Leads to the goal of the first quest, wherever the player is.
class NUEFirstQuestComponent : public ReactiveViewLayer::View<NUEFirstQuestProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};
