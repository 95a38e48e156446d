#include "client/core/text/StringTable.h"

#include "engine/core/Find.h"

namespace Hux {

std::optional<std::string> StringTable::Find(std::string_view id) const {
  std::lock_guard lock(mutex_);
  const std::string* text = engine::FindByKey(texts_, id);
  return text ? std::optional(*text) : std::nullopt;
}

bool StringTable::Has(std::string_view id) const {
  std::lock_guard lock(mutex_);
  return texts_.contains(id);
}

void StringTable::Set(std::string_view id, std::string text) {
  std::lock_guard lock(mutex_);
  texts_.insert_or_assign(std::string(id), std::move(text));
}

void StringTable::Merge(Texts texts) {
  std::lock_guard lock(mutex_);
  for (auto& [id, text] : texts) texts_.insert_or_assign(id, std::move(text));
}

void StringTable::Clear() {
  std::lock_guard lock(mutex_);
  texts_.clear();
}

}  // namespace Hux
