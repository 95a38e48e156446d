#pragma once

#include "client/kernel/Cog.h"

namespace engine {
class SceneObject;
}

namespace WylCommon {

// The lock that pauses the battle simulation.
class ISimLogicHooks {
 public:
  virtual ~ISimLogicHooks() = default;
  virtual void SimLogic_AcquireCombatSimThinkLock() = 0;
  virtual void SimLogic_ReleaseCombatSimThinkLock() = 0;
};

// The application's root object, as cogs see it.
class IApparatus {
 public:
  static IApparatus* Live() { return live_; }  // null if no client is running
  virtual ~IApparatus();

  template <class T>
  T* Apparatus_Cog(Wyl::CCDT::CogId id = T::MOD_TAG()) {
    return dynamic_cast<T*>(Apparatus_FindModule(id));
  }
  virtual ICog* Apparatus_FindModule(Wyl::CCDT::CogId id) = 0;
  virtual engine::SceneObject* Apparatus_GetApparatusObject() = 0;
  virtual engine::SceneObject* Apparatus_GetGooeyAttachPointRootObject() = 0;
  virtual ISimLogicHooks* Apparatus_GetSimLogicHooks() = 0;

 protected:
  static void SetLive(IApparatus* apparatus) { live_ = apparatus; }

 private:
  static IApparatus* live_;
};

}  // namespace WylCommon
