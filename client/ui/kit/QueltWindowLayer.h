#pragma once

#include <string_view>

#include "client/ui/window/blockers/BusyBlockerFlagManager.h"
#include "client/ui/window/layers/WindowLayer.h"

// The layers on which the game opens its windows, the lowest first:
//
//   Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), "HarvesterPopup");
//
// A layer is null until the list of layers is loaded, or if the list lacks it.
class QueltWindowLayer {
 public:
  using WindowLayer = Hux::WindowLayer;

  static const WindowLayer* Background() { return Find("Background"); }
  static const WindowLayer* Screen() { return Find("Screen"); }
  static const WindowLayer* GameplayOverlay() { return Find("GameplayOverlay"); }      // overlays of the game modes
  static const WindowLayer* Popup() { return Find("Popup"); }                          // see NoxPopup
  static const WindowLayer* Overlay() { return Find("Overlay"); }                      // the HUD
  static const WindowLayer* FloatingText() { return Find("FloatingText"); }            // out of order: above Modal
  static const WindowLayer* ForegroundOverlay() { return Find("ForegroundOverlay"); }  // transitions, pointers
  static const WindowLayer* Modal() { return Find("Modal"); }                          // see NoxModal
  static const WindowLayer* Tutorial() { return Find("Tutorial"); }
  static const WindowLayer* LoadingOverlay() { return Find("LoadingOverlay"); }  // state of the network and device
  static const WindowLayer* Critical() { return Find("Critical"); }

 private:
  static const WindowLayer* Find(std::string_view name);
};

// Reasons why the game may be busy; see BusyBlockerManager. A flag is null until the list of flags is loaded, or if the
// list lacks it.
class QueltBlockerFlag {
 public:
  using BlockerFlag = Hux::BlockerFlag;

  static const BlockerFlag* FileLoad() { return Find("FileLoad"); }
  static const BlockerFlag* ServerTransaction() { return Find("ServerTransaction"); }
  static const BlockerFlag* BlockingCommunication() { return Find("BlockingCommunication"); }
  static const BlockerFlag* ServerCommunication() { return Find("ServerCommunication"); }
  static const BlockerFlag* Tutorial() { return Find("Tutorial"); }
  static const BlockerFlag* Transitions() { return Find("Transitions"); }
  static const BlockerFlag* UiAnimation() { return Find("UiAnimation"); }
  static const BlockerFlag* NonBlockingCommunication() { return Find("NonBlockingCommunication"); }

 private:
  static const BlockerFlag* Find(std::string_view name);
};
