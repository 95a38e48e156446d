#pragma once

#include <cstdint>
#include <string>

#include "client/core/runtime/Coroutines.h"
#include "client/session/NetworkStateManager.h"
#include "client/ui/view/ViewComponent.h"

// What the player sees of a connection: a disconnection, with a button, before trouble that passes, and that before a
// weak one. In a battle only the battle's own connection counts; while the game changes its mode, none does.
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
  bool showVisualBlock = false;  // the game behind is darker
  bool blockInput = false;       // and cannot be touched
};

// A spinner, and what the player waits for.
class BlockInteractionWidget : public ReactiveViewLayer::View<BlockInteractionProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};

struct BlockInteractionDisconnectedProperties : ReactiveViewLayer::GameObjectProperties {
  std::string title, description, iconPath;
  std::string texturePath;  // in place of the icon
  std::string buttonLabel;
  Hux::Action<> buttonCallback;
  bool showVisualBlock = false, blockInput = false;
};

// Tells why the game cannot go on, and has a button for what the player can do.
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
  static inline std::int64_t lastVisibleCombatTS = 0, lastVisibleNotCombatTS = 0;        // by the server's clock

  void OnFrame();
  void ShowOrWait();

  bool isVisible_ = false;
  float timeTillRerender = 0;  // in seconds: for how long it stays as it is
};
