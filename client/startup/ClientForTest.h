#pragma once

#include <memory>

#include "client/kernel/WylApparatus.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

// Adds a running client whose startup has no steps, for tests of single services.
inline void AddClientWithoutStart() {
  engine::SceneObject::Create("WylAppCogs");
  WylCommon::CogManager& cogs = engine::SceneObject::Create("Root")->Add<WylApparatus>()->GetCogManager();
  cogs.CogMgr_UnregisterCog(*StartupSequencer::GetInstance());
  cogs.CogMgr_RegisterCog(std::make_shared<StartupSequencer>([](StartupSequencer&) {}), WylCommon::WANT_MainUpdates);
}

}  // namespace WylApp
