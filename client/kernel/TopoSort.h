#pragma once

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

namespace WylCommon {

// Elements and what each depends on, in the order in which they were first registered. Naming something as a dependee
// does not register it. `Compare` says which elements are equal.
template <class T, class Compare = std::equal_to<T>>
class DependencyMap {
 public:
  explicit DependencyMap(Compare compare = {}) : cbCompare(std::move(compare)) {}

  void AddElement(const T& element) { AddDepend(element, {}); }
  void AddDepend(const T& element, const std::vector<T>& dependees) {
    Entry* entry = Find(element);
    if (!entry) entry = &mapDepends.emplace_back(Entry{element});
    entry->dependees.insert(entry->dependees.end(), dependees.begin(), dependees.end());
  }

 protected:
  struct Entry {
    T element;
    std::vector<T> dependees{};
    bool visitedSorted = false;
    bool visitedDuringScan = false;
  };

  Entry* Find(const T& element) {
    for (Entry& entry : mapDepends) {
      if (cbCompare(entry.element, element)) return &entry;
    }
    return nullptr;
  }
  void FalsifyScannedFlags() {
    for (Entry& entry : mapDepends) entry.visitedDuringScan = false;
  }

  std::vector<Entry> mapDepends;
  Compare cbCompare;
};

// Sorts every element after its dependees, depth first.
template <class T, class Compare = std::equal_to<T>>
class TopoSort : public DependencyMap<T, Compare> {
 public:
  using DependencyMap<T, Compare>::DependencyMap;

  // Appends every registered element once. Returns false if elements depend on each other, on themselves, or on an
  // element that was never registered.
  bool SortDepends(std::vector<T>& result) {
    for (Entry& entry : this->mapDepends) entry.visitedSorted = entry.visitedDuringScan = false;
    bool ok = true;
    for (Entry& entry : this->mapDepends) {
      if (!entry.visitedSorted) ok = TopoSortRecurse(entry, result) && ok;
    }
    return ok;
  }

 private:
  using Entry = typename DependencyMap<T, Compare>::Entry;

  bool TopoSortRecurse(Entry& node, std::vector<T>& result) {
    if (node.visitedDuringScan) return false;
    node.visitedDuringScan = true;
    bool ok = true;
    for (const T& dependee : node.dependees) {
      Entry* entry = this->Find(dependee);
      if (!entry) {
        ok = false;
      } else if (!entry->visitedSorted) {
        ok = TopoSortRecurse(*entry, result) && ok;
      }
    }
    node.visitedDuringScan = false;
    node.visitedSorted = true;
    result.push_back(node.element);
    return ok;
  }
};

}  // namespace WylCommon
