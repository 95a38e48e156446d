#pragma once

#include <vector>

#include "engine/scene/World.h"

namespace engine {

// Components as they stood in the tree before callbacks began to change it. It borrows its memory from the world, so
// add to it only before the first callback, and let lists end in the reverse order of their beginning.
class ComponentList {
 public:
  ComponentList() : all_(World::Instance().scratch_), begin_(all_.size()) {}
  ~ComponentList() { all_.resize(begin_); }
  ComponentList(const ComponentList&) = delete;
  ComponentList& operator=(const ComponentList&) = delete;

  void Add(const SceneObject& object) {
    for (const auto& component : object.Components()) all_.push_back(component.get());
  }
  void AddTree(const SceneObject& object, bool inactiveToo = true) {  // parents first
    Add(object);
    for (const auto& child : object.Children()) {
      if (inactiveToo || child->IsActive()) AddTree(*child, inactiveToo);
    }
  }
  // Those that were destroyed meanwhile are left out.
  template <class Call>
  void ForEach(Call&& call) const {
    const std::size_t end = all_.size();
    for (std::size_t i = begin_; i < end; ++i) {
      if (all_[i]->IsAlive()) call(*all_[i]);
    }
  }

 private:
  std::vector<Component*>& all_;
  std::size_t begin_;
};

}  // namespace engine
