#pragma once

#include <cstddef>
#include <functional>
#include <utility>
#include <vector>

#include "client/kernel/TopoSort.h"

namespace WylCommon {

// Sorts every element after its dependees by swapping pairs. An order that is already valid does not change. Two
// elements that depend on each other are never swapped.
template <class T, class Compare = std::equal_to<T>>
class TopoSortStable : public DependencyMap<T, Compare> {
 public:
  using DependencyMap<T, Compare>::DependencyMap;

  // Appends every registered element once. Returns false if an element depends on one that was never registered.
  bool SortDepends(std::vector<T>& result) {
    std::vector<T> list;
    for (const Entry& entry : this->mapDepends) list.push_back(entry.element);
    while (!StableSortAmap(list)) {
    }
    result.insert(result.end(), list.begin(), list.end());
    return !AnyDependee([this](const Entry&, const T& dependee) { return !this->Find(dependee); });
  }

  // Whether every dependee is registered and no element depends on itself.
  bool ValidateInput() {
    return !AnyDependee([this](const Entry& entry, const T& dependee) {
      return !this->Find(dependee) || this->cbCompare(entry.element, dependee);
    });
  }

  // Swaps the first pair that is in the wrong order. Returns true if there was none.
  bool StableSortAmap(std::vector<T>& list) {
    for (std::size_t i = 0; i < list.size(); ++i) {
      for (std::size_t j = 0; j < i; ++j) {
        if (!DoesXDirectlyDependOnY(list[j], list[i])) continue;
        if (!DoesXRelyOnY(list[i], list[j])) {
          std::swap(list[i], list[j]);
          return false;
        }
        flagNotedCircularity = true;
      }
    }
    return true;
  }

  bool DoesXDirectlyDependOnY(const T& x, const T& y) {
    const Entry* entry = this->Find(x);
    return entry && std::any_of(entry->dependees.begin(), entry->dependees.end(),
                                [&](const T& dependee) { return this->cbCompare(dependee, y); });
  }
  bool DoesXRelyOnY(const T& x, const T& y) {
    this->FalsifyScannedFlags();
    return DoesXRelyOnYRecurse(x, y);
  }

  bool flagNotedCircularity = false;  // true once a circular dependency was found; never reset

 private:
  using Entry = typename DependencyMap<T, Compare>::Entry;

  bool DoesXRelyOnYRecurse(const T& x, const T& y) {
    Entry* entry = this->Find(x);
    if (!entry || entry->visitedDuringScan) return false;
    entry->visitedDuringScan = true;
    for (const T& dependee : entry->dependees) {
      if (this->cbCompare(dependee, x)) continue;
      if (this->cbCompare(dependee, y) || DoesXRelyOnYRecurse(dependee, y)) return true;
    }
    return false;
  }

  template <class Test>
  bool AnyDependee(Test test) const {
    for (const Entry& entry : this->mapDepends) {
      for (const T& dependee : entry.dependees) {
        if (test(entry, dependee)) return true;
      }
    }
    return false;
  }
};

}  // namespace WylCommon
