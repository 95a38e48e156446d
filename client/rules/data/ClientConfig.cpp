#include "client/rules/data/ClientConfig.h"

#include <algorithm>

namespace ClientConfig {

int BookmarkSet::SortCategories(const Bookmark& a, const Bookmark& b) {
  return (a.SortPriority > b.SortPriority) - (a.SortPriority < b.SortPriority);
}

void BookmarkSet::OnRead() {
  std::ranges::stable_sort(Categories, [](const Bookmark& a, const Bookmark& b) { return SortCategories(a, b) < 0; });
}

const Bookmark* BookmarkConfig::GetById(int id) const {
  for (const BookmarkSet* set : {&Personal, &Alliance, &AvE}) {
    const auto found = std::ranges::find(set->Categories, id, &Bookmark::Id);
    if (found != set->Categories.end()) return &*found;
  }
  return nullptr;
}

}  // namespace ClientConfig
