#pragma once

#include <cstdint>

#include "client/kernel/HasherMurmur.h"
#include "client/kernel/TypedIds.h"
#include "engine/core/TypeName.h"

namespace WylCommon {

class CogManager;

enum enCogWants : unsigned {
  WANT_None = 0,
  WANT_MainUpdates = 1,
  WANT_BackmanUpdates = 2,
};

// A service that lives as long as the client. The CogManager prepares cogs in the order of their registration, ticks
// those that want it, and finishes them in reverse.
class ICog {
 public:
  virtual ~ICog() = default;
  virtual Wyl::CCDT::CogId Cog_GetId() const = 0;
  virtual void Cog_Prepare(CogManager& /*mgrCogs*/) {}
  virtual void Cog_Finish(CogManager& /*mgrCogs*/) {}
  virtual void Cog_UpdateTickMain(CogManager& /*mgrCogs*/, float /*dt*/) {}        // each frame; dt in seconds
  virtual void Cog_UpdateTickCogBackman(CogManager& /*mgrCogs*/, float /*dt*/) {}  // on the background thread
};

// Returns the running client's cog with this id; null if no client is running. Throws if the id was never registered.
ICog* FindLiveCog(Wyl::CCDT::CogId id);

// The base class of all cogs: class AudioManager : public WylCommon::Cog<AudioManager>.
template <class T>
class Cog : public ICog {
 public:
  static Wyl::CCDT::CogId MOD_TAG() {
    static const auto tag = static_cast<std::int32_t>(HasherMurmur::HashStr(engine::TypeName<T>()));
    return tag;
  }
  Wyl::CCDT::CogId Cog_GetId() const override { return MOD_TAG(); }

  static T* GetInstance() { return dynamic_cast<T*>(FindLiveCog(MOD_TAG())); }
};

}  // namespace WylCommon
