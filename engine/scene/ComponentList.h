#pragma once

#include <cstddef>
#include <vector>

#include "engine/scene/World.h"

namespace engine {

// A snapshot of components, taken before callbacks begin to change the tree. All lists share one buffer of the world
// like a stack, so add components only before the first callback, and destroy lists in reverse order of their creation.
class ComponentList {
 public:
  ComponentList() : all_(World::Instance().scratch_), begin_(all_.size()) {}
  ~ComponentList() { all_.resize(begin_); }
  ComponentList(const ComponentList&) = delete;
  ComponentList& operator=(const ComponentList&) = delete;

  void Add(const SceneObject& object) {
    for (const auto& component : object.Components()) all_.push_back(component.get());
  }
  void AddTree(const SceneObject& object, Inactive inactive = Inactive::Included) {  // parents first
    Add(object);
    for (const auto& child : object.Children()) {
      if (inactive == Inactive::Included || child->IsActive()) AddTree(*child, inactive);
    }
  }
  // Calls the function with each component, except for those that were destroyed since they were added.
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
