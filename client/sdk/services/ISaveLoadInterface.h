#pragma once

#include <string_view>

#include "client/core/data/Id.h"
#include "client/core/runtime/Coroutines.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

// An object that keeps part of its state in the player's document on the backend. SaveLoadManager runs these routines
// and waits for each. Copies of `data` share their contents, so whatever Save adds to it is stored.
class ISaveLoadInterface {
 public:
  virtual ~ISaveLoadInterface() = default;
  virtual std::string_view Key() const = 0;                            // name of its slot in the document
  virtual bool PostLoadSaveRequired() const { return false; }          // true: it is saved again after each load
  virtual Coroutines::Routine Save(Id userId, engine::Json data) = 0;  // fills `data`, which is an empty table
  virtual Coroutines::Routine Load(Id userId, engine::Json data) = 0;  // `data` is an empty table if nothing was saved
  virtual Coroutines::Routine PostLoad(Id /*userId*/) { co_return; }   // called after all objects have loaded
};

}  // namespace Hux::Zentro
