/*
 * Works out which categories a new bookmark can have and which one is preselected. The two
 * registered actions replace the stored state, and views then ask that state for its category set
 * and selection. The selection is worked out anew at each call, so it follows the owner's current
 * bookmarks.
 */
#include "client/social/bookmarks/BookmarkCreateStore.h"

#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/BookmarkManager.h"
#include "client/social/bookmarks/BookmarkUtils.h"
#include "engine/core/Find.h"

BookmarkCreateStore::BookmarkCreateStore() {
  RegisterHandler(&BookmarkCreateStore::OnSelectBookmarkMode);
  RegisterHandler(&BookmarkCreateStore::OnSelectBookmarkId);
}

const ClientConfig::BookmarkSet& BookmarkCreateState::Set() const {
  const auto& config = BookmarkUtils::Config();
  switch (Type) {
    case BookmarkStateType::Alliance: return config.Alliance;
    case BookmarkStateType::AvE: return config.AvE;
    default: return config.Personal;
  }
}

bool BookmarkCreateState::CanBeSelected(const ClientConfig::Bookmark& category, std::int64_t owner) {
  const auto* bookmarks = Hux::Zentro::Hub::Find<Hux::Zentro::BookmarkManager>();
  return !category.IsUnique || !bookmarks || !bookmarks->HasBookmarkFromId(owner, category.Id);
}

std::int32_t BookmarkCreateState::SelectedId(std::int64_t owner) const {
  const auto& categories = Set().Categories;
  const auto isAvailable = [&](const ClientConfig::Bookmark& category) { return CanBeSelected(category, owner); };
  // An empty Chosen equals no id, so it finds nothing and the first available category is taken.
  // The same happens if the chosen category is unique and the owner has meanwhile used it.
  const auto* chosenCategory = engine::Find(categories, Chosen, &ClientConfig::Bookmark::Id);
  if (chosenCategory && isAvailable(*chosenCategory)) return chosenCategory->Id;
  const auto* firstAvailable = engine::FindIf(categories, isAvailable);
  return firstAvailable ? firstAvailable->Id : 0;
}
