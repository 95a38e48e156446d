#pragma once

#include "client/kernel/IApparatus.h"

namespace WylCommon {

// A root object for tests, with nothing on it. Tests that need cogs override Apparatus_FindModule.
struct NoApparatus : IApparatus {
  ICog* Apparatus_FindModule(Wyl::CCDT::CogId) override { return nullptr; }
  engine::SceneObject* Apparatus_GetApparatusObject() override { return nullptr; }
  engine::SceneObject* Apparatus_GetGooeyAttachPointRootObject() override { return nullptr; }
  ISimLogicHooks* Apparatus_GetSimLogicHooks() override { return nullptr; }
};

}  // namespace WylCommon
