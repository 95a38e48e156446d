/*
 * Gives shader inputs small integer ids and stores their values sorted by these ids. Names live in
 * one table for the whole program, where an id is the position at which the name was added. A
 * PropertyBlock keeps its vectors back to back in one array, with a sorted list of ranges that
 * says which part belongs to which property; textures have a sorted list of their own. The setters
 * take a new version number when the content changes, so users can compare versions instead of
 * values.
 */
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
  std::vector<int> scaleAndOffset;  // for each property, the id of its "_ST" property; -1: not looked up yet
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

// Returns a version number that no other content has. Any thread may call this.
std::uint32_t NextVersion() {
  // The first number is 1, so 0 remains for blocks that were never modified.
  static std::atomic<std::uint32_t> latest = 0;
  return latest.fetch_add(1, std::memory_order_relaxed) + 1;
}

}  // namespace

// ---- Names

int Property::FindOrAdd(std::string_view name) {
  Names& names = TheNames();
  if (const int* existingId = FindByKey(names.ids, name)) return *existingId;
  const int id = static_cast<int>(names.byId.size());
  names.byId.push_back(Intern(name));
  names.scaleAndOffset.push_back(-1);
  // The key is the interned text and not `name`, which may point into a temporary string, as in
  // ScaleAndOffset.
  names.ids.emplace(names.byId.back(), id);
  return id;
}

std::string_view Property::Name() const { return TheNames().byId.at(id_); }

Property Property::ScaleAndOffset() const {
  const auto index = static_cast<std::size_t>(id_);
  if (TheNames().scaleAndOffset.at(index) < 0) {
    // FindOrAdd may append to scaleAndOffset and move its elements, so the result is kept in a
    // local variable and the vector is indexed again afterwards.
    const int found = FindOrAdd(std::string(Name()) + "_ST");
    TheNames().scaleAndOffset[index] = found;
  }
  return TheNames().scaleAndOffset[index];
}

// ---- Values

void PropertyBlock::SetVectors(Property property, std::span<const Vector4> values) {
  auto range = LowerBound(ranges_, property.Id());
  const bool isKnown = range != ranges_.end() && range->id == property.Id() && range->count == values.size();
  // Setting equal values again keeps the version.
  if (!isKnown || !std::ranges::equal(values, std::span(values_).subspan(range->start, range->count))) {
    version_ = NextVersion();
  }
  if (range == ranges_.end() || range->id != property.Id()) {
    // A new range begins where its successor begins, or at the end, so that values_ stays in the
    // order of the ids. It starts with no vectors and grows below. With empty `values` it stays
    // that way, and Has still returns true.
    const std::uint32_t start = range == ranges_.end() ? static_cast<std::uint32_t>(values_.size()) : range->start;
    range = ranges_.insert(range, {property.Id(), start, 0});
  }
  const auto count = static_cast<std::uint32_t>(values.size());
  if (range->count != count) {
    const auto first = values_.begin() + range->start;
    if (count < range->count) {
      values_.erase(first + count, first + range->count);
    } else {
      values_.insert(first + range->count, count - range->count, Vector4(0));
    }
    const std::uint32_t change = count - range->count;  // wraps around if the range shrinks; adding it wraps back
    range->count = count;
    // Example: of ranges that start at 0, 1 and 5, the middle one shrinks from 4 vectors to 1. The
    // change is 2^32 - 3, and the last start becomes 2.
    for (auto next = range + 1; next != ranges_.end(); ++next) next->start += change;
  }
  std::ranges::copy(values, values_.begin() + range->start);
}

void PropertyBlock::SetTexture(Property property, const Ref<Texture>& texture) {
  const auto entry = LowerBound(textures_, property.Id());
  const bool isKnown = entry != textures_.end() && entry->id == property.Id();
  // A null texture is stored like any other, so Has returns true for it.
  if (!isKnown || entry->texture != texture) version_ = NextVersion();
  if (isKnown) {
    entry->texture = texture;
  } else {
    textures_.insert(entry, {property.Id(), texture});
  }
}

// The result points into values_, so it is valid only until the block is next modified.
std::span<const Vector4> PropertyBlock::GetVectors(Property property) const {
  const ValueRange* range = FindEntry(ranges_, property.Id());
  return range ? std::span(values_).subspan(range->start, range->count) : std::span<const Vector4>();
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
  const TextureEntry* entry = FindEntry(textures_, property.Id());
  return entry ? entry->texture.Get() : nullptr;
}

bool PropertyBlock::Has(Property property) const {
  return FindEntry(ranges_, property.Id()) || FindEntry(textures_, property.Id());
}

void PropertyBlock::Clear() {
  version_ = NextVersion();
  ranges_.clear();
  values_.clear();
  textures_.clear();
}

}  // namespace engine
