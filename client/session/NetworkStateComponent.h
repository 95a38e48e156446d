#pragma once

#include <cstdint>
#include <string>

#include "client/core/runtime/Coroutines.h"
#include "client/ui/view/ViewComponent.h"

// Shows the worst connection problem: a disconnection, with a button, else a temporary failure, else a weak connection.
// In a battle, only the battle's own connection counts. Shows nothing during mode transitions.
class NetworkStateComponent : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

 private:
  void CheckTransition();

  bool m_lastIsTransitioning = false;
  Hux::Coroutines::Handle m_checking;
};

struct BlockInteractionProperties : ReactiveViewLayer::GameObjectProperties {
  bool showMessage = false;
  std::string description, iconPath;
  bool showVisualBlock = false;  // dims the game behind it
  bool blockInput = false;       // blocks touches of the game behind it
};

// A spinner, and what the player waits for.
class BlockInteractionWidget : public ReactiveViewLayer::View<BlockInteractionProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};

struct BlockInteractionDisconnectedProperties : ReactiveViewLayer::GameObjectProperties {
  std::string title, description, iconPath;
  std::string texturePath;  // picture to show instead of the icon
  std::string buttonLabel;
  Hux::Action<> buttonCallback;
  bool showVisualBlock = false, blockInput = false;
};

// Says why the game cannot go on, and has a button for what the player can do.
class BlockInteractionDisconnectedWidget : public ReactiveViewLayer::View<BlockInteractionDisconnectedProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};

struct WifiProperties : ReactiveViewLayer::GameObjectProperties {
  bool isCombatMode = false;
};

// A small icon that says that the connection is weak, for some seconds and not too often.
class WifiWidget : public ReactiveViewLayer::View<WifiProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

 private:
  static constexpr float kAnimationCombatDuration = 7, kAnimationNotCombatDuration = 6;  // in seconds
  // Times of the last display, in seconds of the server's clock.
  static inline std::int64_t lastVisibleCombatTS = 0, lastVisibleNotCombatTS = 0;

  void OnFrame();
  void UpdateVisibility();

  bool isVisible_ = false;
  float timeTillRerender = 0;  // seconds until `isVisible_` is updated
};
