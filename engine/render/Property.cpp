#include "engine/render/Property.h"

#include <algorithm>
#include <atomic>
#include <string>
#include <unordered_map>

#include "engine/core/Find.h"
#include "engine/core/Intern.h"
#include "engine/core/NeverDestroyed.h"

namespace engine {
namespace {

struct Names {
  std::vector<std::string_view> byId;
  std::vector<int> scaleAndOffset;  // by id; -1: not looked up yet
  std::unordered_map<std::string_view, int> ids;
};
Names& TheNames() {
  static NeverDestroyed<Names> names;
  return *names;
}

// Returns the position of the entry for `id`, or where it would be inserted.
template <class Entries>
auto LowerBound(Entries& entries, int id) {
  return std::ranges::lower_bound(entries, id, {}, [](const auto& entry) { return entry.id; });
}

template <class Entries>
auto* FindEntry(Entries& entries, int id) {
  const auto entry = LowerBound(entries, id);
  return entry != entries.end() && entry->id == id ? &*entry : nullptr;
}

// Returns a version that no other content has. Any thread may call this.
std::uint32_t NextVersion() {
  static std::atomic<std::uint32_t> latest = 0;
  return latest.fetch_add(1, std::memory_order_relaxed) + 1;
}

}  // namespace

// ---- Names

int Property::Find(std::string_view name) {
  Names& names = TheNames();
  if (const int* existingId = FindByKey(names.ids, name)) return *existingId;
  const int id = static_cast<int>(names.byId.size());
  names.byId.push_back(Intern(name));
  names.scaleAndOffset.push_back(-1);
  names.ids.emplace(names.byId.back(), id);
  return id;
}

std::string_view Property::Name() const { return TheNames().byId.at(static_cast<std::size_t>(id_)); }

Property Property::ScaleAndOffset() const {
  const auto index = static_cast<std::size_t>(id_);
  if (TheNames().scaleAndOffset.at(index) < 0) {
    const int found = Find(std::string(Name()) + "_ST");
    TheNames().scaleAndOffset[index] = found;
  }
  return TheNames().scaleAndOffset[index];
}

// ---- Values

void PropertyBlock::SetVectors(Property property, std::span<const Vector4> values) {
  auto row = LowerBound(rows_, property.Id());
  const bool isKnown = row != rows_.end() && row->id == property.Id() && row->count == values.size();
  if (!isKnown || !std::ranges::equal(values, std::span(values_).subspan(row->start, row->count))) {
    version_ = NextVersion();
  }
  if (row == rows_.end() || row->id != property.Id()) {
    const std::uint32_t start = row == rows_.end() ? static_cast<std::uint32_t>(values_.size()) : row->start;
    row = rows_.insert(row, {property.Id(), start, 0});
  }
  const auto count = static_cast<std::uint32_t>(values.size());
  if (row->count != count) {
    const auto first = values_.begin() + row->start;
    if (count < row->count) {
      values_.erase(first + count, first + row->count);
    } else {
      values_.insert(first + row->count, count - row->count, Vector4(0));
    }
    const std::uint32_t change = count - row->count;  // wraps around if the row shrinks, and so does the sum
    row->count = count;
    for (auto next = row + 1; next != rows_.end(); ++next) next->start += change;
  }
  std::ranges::copy(values, values_.begin() + row->start);
}

void PropertyBlock::SetTexture(Property property, const Ref<Texture>& texture) {
  const auto entry = LowerBound(textures_, property.Id());
  const bool isKnown = entry != textures_.end() && entry->id == property.Id();
  if (!isKnown || entry->texture != texture) version_ = NextVersion();
  if (isKnown) {
    entry->texture = texture;
  } else {
    textures_.insert(entry, {property.Id(), texture});
  }
}

std::span<const Vector4> PropertyBlock::GetVectors(Property property) const {
  const Row* row = FindEntry(rows_, property.Id());
  return row ? std::span(values_).subspan(row->start, row->count) : std::span<const Vector4>();
}

Vector4 PropertyBlock::GetVector(Property property) const {
  const auto values = GetVectors(property);
  return values.empty() ? Vector4(0) : values.front();
}

Color PropertyBlock::GetColor(Property property) const {
  const Vector4 value = GetVector(property);
  return {value.x, value.y, value.z, value.w};
}

Texture* PropertyBlock::GetTexture(Property property) const {
  const Picture* picture = FindEntry(textures_, property.Id());
  return picture ? picture->texture.Get() : nullptr;
}

bool PropertyBlock::Has(Property property) const {
  return FindEntry(rows_, property.Id()) || FindEntry(textures_, property.Id());
}

void PropertyBlock::Clear() {
  version_ = NextVersion();
  rows_.clear();
  values_.clear();
  textures_.clear();
}

}  // namespace engine
