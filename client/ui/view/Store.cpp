#include "client/ui/view/Store.h"

namespace ReactiveViewLayer {

static std::vector<void (*)()>& All() {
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

}  // namespace ReactiveViewLayer
