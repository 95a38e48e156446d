#pragma once

#include <string_view>

#include "client/core/data/Id.h"
#include "client/core/runtime/Coroutines.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

// What keeps a part of its state in the player's document at the backend. The SaveLoadManager runs these routines, and
// waits for each. Tables are shared: what Save puts into `data` is kept.
class ISaveLoadInterface {
 public:
  virtual ~ISaveLoadInterface() = default;
  virtual std::string_view Key() const = 0;                            // the part's name there
  virtual bool PostLoadSaveRequired() const { return false; }          // after each load it is saved at once
  virtual Coroutines::Routine Save(Id userId, engine::Json data) = 0;  // fills the empty table
  virtual Coroutines::Routine Load(Id userId, engine::Json data) = 0;  // an empty table where nothing was saved
  virtual Coroutines::Routine PostLoad(Id /*userId*/) { co_return; }   // after everybody has loaded
};

}  // namespace Hux::Zentro
