#pragma once

#include "client/kernel/IApparatus.h"

namespace WylCommon {

// For tests: a root object with nothing on it. Those that need cogs let Apparatus_FindModule find them.
struct NoApparatus : IApparatus {
  ICog* Apparatus_FindModule(Wyl::CCDT::CogId) override { return nullptr; }
  engine::SceneObject* Apparatus_GetApparatusObject() override { return nullptr; }
  engine::SceneObject* Apparatus_GetGooeyAttachPointRootObject() override { return nullptr; }
  ISimLogicHooks* Apparatus_GetSimLogicHooks() override { return nullptr; }
};

}  // namespace WylCommon
