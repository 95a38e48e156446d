#pragma once

#include <string_view>

#include "client/core/runtime/Action.h"

namespace engine {
class SceneObject;
}

// Sounds shared by the whole user interface. They play after the click's handler has run:
//
//   listener.onClick = AudioClick::Add({this, &HarvesterPopup::OnCollect});
//
// Adding a sound twice still plays it once.
template <class Sound>
class InterfaceSound {
 public:
  using OnClick = Hux::Action<engine::SceneObject*>;
  using OnPress = Hux::Action<engine::SceneObject*, bool>;

  static void Play();
  static OnClick Add(const OnClick& callback = {});
  static OnPress AddOnPress(const OnPress& callback = {});  // plays on press and on release

 private:
  static void PlayForClick(engine::SceneObject*) { Play(); }
  static void PlayForPress(engine::SceneObject*, bool) { Play(); }
};

// `id`: the sound's id in AudioConfig.
struct AudioClick : InterfaceSound<AudioClick> {
  static constexpr std::string_view id = "ui_generic_click";
};
struct AudioSelect : InterfaceSound<AudioSelect> {
  static constexpr std::string_view id = "ui_select_click";
};
struct AudioSpend : InterfaceSound<AudioSpend> {
  static constexpr std::string_view id = "ui_spend_click";
};
struct AudioCollect : InterfaceSound<AudioCollect> {
  static constexpr std::string_view id = "ui_collect_click";
};
struct AudioExit : InterfaceSound<AudioExit> {
  static constexpr std::string_view id = "ui_exit_click";
};
struct AudioError : InterfaceSound<AudioError> {
  static constexpr std::string_view id = "ui_error";
};
