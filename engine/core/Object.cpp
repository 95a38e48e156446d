#include "engine/core/Object.h"

#include <deque>
#include <vector>

#include "engine/core/NeverDestroyed.h"

namespace engine {

constinit Life kNobody{0, 0};

namespace {

struct Lives {
  std::deque<Life> all;
  std::vector<Life*> free;

  Life* Take() {
    if (free.empty()) return &all.emplace_back(2u, 0u);
    Life* life = free.back();
    free.pop_back();
    return life;
  }
};

Lives& TheLives() {
  static NeverDestroyed<Lives> lives;
  return *lives;
}

int lastInstanceId = 0;

}  // namespace

Object::Object() : life_(TheLives().Take()), instanceId_(++lastInstanceId) {}

Object::~Object() { EndLife(); }

void Object::EndLife() {
  if (!life_) return;
  life_->holders = 0;
  // A cell whose generation has wrapped around is not reused, because an old Ref could take a new object for its own.
  if (++life_->generation != 0) TheLives().free.push_back(life_);
  life_ = nullptr;
}

}  // namespace engine
