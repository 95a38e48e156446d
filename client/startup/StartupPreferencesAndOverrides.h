#pragma once

#include "engine/assets/TextAsset.h"
#include "engine/core/Class.h"
#include "engine/scene/Component.h"

namespace WylApp {

// Settings of the startup that a developers' scene can override, on the object "Configs:StartupOverrides".
struct StartupPreferencesAndOverrides : engine::Component {
  engine::Held<engine::TextAsset> PreferredServerFile;  // not read by the game
  bool PlayerRunInBackground = false;                   // the game goes on while nobody can see its window

  static void describe(auto& type) {
    Fields<&StartupPreferencesAndOverrides::PreferredServerFile,
           &StartupPreferencesAndOverrides::PlayerRunInBackground>(type);
  }
};

}  // namespace WylApp
