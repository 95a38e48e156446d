/*
 * Sorts each set of bookmark categories after it is read, and finds a category by id across the
 * sets.
 */
#include "client/rules/data/ClientConfig.h"

#include <algorithm>

#include "engine/core/Find.h"
#include "engine/core/Saturate.h"

namespace ClientConfig {

// Subtracting as double and saturating keeps the sign right where int would overflow, as in
// 2147483647 - (-1).
int BookmarkSet::SortCategories(const Bookmark& a, const Bookmark& b) {
  return engine::Saturate<int>(static_cast<double>(a.SortPriority) - b.SortPriority);
}

void BookmarkSet::OnRead() {
  // Categories of equal priority keep their order from the data.
  std::ranges::stable_sort(Categories, [](const Bookmark& a, const Bookmark& b) { return SortCategories(a, b) < 0; });
}

const Bookmark* BookmarkConfig::GetById(int id) const {
  for (const BookmarkSet* set : {&Personal, &Alliance, &AvE}) {
    if (const Bookmark* found = engine::Find(set->Categories, id, &Bookmark::Id)) return found;
  }
  return nullptr;
}

}  // namespace ClientConfig
