#pragma once

#include "client/kernel/IApparatus.h"

namespace WylCommon {

// An empty root object for tests. Tests that need cogs override Apparatus_FindModule.
struct ApparatusForTest : IApparatus {
  ICog* Apparatus_FindModule(Wyl::CCDT::CogId) override { return nullptr; }
  engine::SceneObject* Apparatus_GetApparatusObject() override { return nullptr; }
  engine::SceneObject* Apparatus_GetGooeyAttachPointRootObject() override { return nullptr; }
  ISimLogicHooks* Apparatus_GetSimLogicHooks() override { return nullptr; }
};

}  // namespace WylCommon
