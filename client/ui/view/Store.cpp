/*
 * Keeps the list of store classes, which fills during static initialization and which EnsureAll
 * runs through, and passes replaced records to the world, which lets go of them at the end of the
 * frame.
 */
#include "client/ui/view/Store.h"

#include "engine/scene/World.h"

namespace ReactiveViewLayer {

static std::vector<void (*)()>& All() {
  // Built on first use, since Add is called from static initializers, whose order across source
  // files is not fixed.
  static std::vector<void (*)()> all;
  return all;
}

bool Stores::Add(void (*ensure)()) {
  All().push_back(ensure);
  return true;
}

void Stores::EnsureAll() {
  for (const auto ensure : All()) ensure();
}

void Stores::KeepForThisFrame(std::shared_ptr<const void> record) {
  struct Holder : engine::Object {
    std::shared_ptr<const void> record;
  };
  auto holder = std::make_unique<Holder>();
  holder->record = std::move(record);
  engine::World::FreeAtEndOfFrame(std::move(holder));
}

}  // namespace ReactiveViewLayer
