/*
 * Keeps rows in insertion order in slots_ and finds them by key through buckets_, a hash table
 * that holds slot numbers counted from 1. AddSlot makes room, rejects a duplicate and then fills
 * both. The TableType methods build on this to load, write and copy tables whose row type they
 * know only through Rows().
 */
#include "client/rules/data/Table.h"

#include "engine/core/Json.h"

using engine::Json;

namespace {

std::uint32_t HashOfKey(std::string_view key) { return static_cast<std::uint32_t>(std::hash<std::string_view>()(key)); }

}  // namespace

void TableBase::clear() {
  buckets_.clear();
  for (const Slot& slot : slots_) destroy_(slot.entry);
  slots_.clear();
}

void TableBase::Swap(TableBase& other) noexcept {
  slots_.swap(other.slots_);
  buckets_.swap(other.buckets_);
  std::swap(destroy_, other.destroy_);
}

void* TableBase::FindRow(std::string_view key) const {
  // A new or cleared table has no buckets, and FindBucket would index an empty vector.
  if (slots_.empty()) return nullptr;
  const Bucket& bucket = const_cast<TableBase*>(this)->FindBucket(key, HashOfKey(key));
  return bucket.slot ? slots_[bucket.slot - 1].row : nullptr;
}

TableBase::Bucket& TableBase::FindBucket(std::string_view key, std::uint32_t hash) {
  const std::size_t mask = buckets_.size() - 1;
  for (std::size_t index = hash & mask;; index = (index + 1) & mask) {
    Bucket& bucket = buckets_[index];
    if (!bucket.slot || (bucket.hash == hash && slots_[bucket.slot - 1].key == key)) return bucket;
  }
}

// Doubles the buckets before they get more than half full: with 8 buckets, the fifth key brings
// 16. The size stays a power of two, which the mask in FindBucket needs, and the free buckets end
// its search.
void TableBase::MakeRoom() {
  if (slots_.size() * 2 < buckets_.size()) return;
  buckets_.assign(std::max<std::size_t>(buckets_.size() * 2, 8), {});
  for (std::uint32_t i = 0; i < slots_.size(); ++i) {
    const std::uint32_t hash = HashOfKey(slots_[i].key);
    FindBucket(slots_[i].key, hash) = {hash, i + 1};
  }
}

void TableBase::AddSlot(const Slot& slot, void (*destroy)(void* entry)) {
  MakeRoom();
  const std::uint32_t hash = HashOfKey(slot.key);
  Bucket& bucket = FindBucket(slot.key, hash);
  if (bucket.slot) {
    // The key lies inside the entry, so the message must be built before the entry is destroyed.
    const std::string error = fmt::format("duplicate key \"{}\"", slot.key);
    destroy(slot.entry);
    throw std::invalid_argument(error);
  }
  destroy_ = destroy;
  slots_.push_back(slot);
  bucket = {hash, static_cast<std::uint32_t>(slots_.size())};
}

bool TableType::AddRow(void* table, std::string_view key, const std::function<void(void* row)>& fill) const {
  TableBase& rows = At(table);
  if (rows.FindRow(key)) return false;
  void* row = AddEmptyRow(table, key);
  try {
    fill(row);
  } catch (...) {
    // `fill` must not add rows to this table, or back() would be another row. The bucket is freed
    // first, because FindBucket compares keys through the slot and its entry.
    const Slot last = rows.slots_.back();
    rows.FindBucket(last.key, HashOfKey(last.key)) = {};  // only safe because no key was added after this one
    rows.slots_.pop_back();
    rows.destroy_(last.entry);
    throw;
  }
  return true;
}

Json TableType::Write(const void* table) const {
  Json json = Json::Table();
  for (const Slot& slot : At(const_cast<void*>(table)).slots_) json.Set(slot.key, Rows().Write(slot.row));
  return json;
}

bool TableType::Read(void* table, const Json& data, engine::RefResolver* refs) const {
  if (!data.IsTable()) return false;
  // Filled apart and swapped in at the end, so a failed read leaves the old rows in place.
  const std::shared_ptr<void> newTable = Make();
  for (const auto& [key, row] : data.Members()) {
    if (!Rows().Read(AddEmptyRow(newTable.get(), key), row, refs)) return false;
  }
  At(table).Swap(At(newTable.get()));
  return true;
}

void TableType::Fill(void* table, const Json& data, engine::RecordReader& reader) const {
  At(table).clear();
  for (const auto& [key, row] : reader.ReadMembers(data)) {
    const engine::RecordReader::PathScope scope(reader, key);
    // If a key is repeated, its first row stays, because AddRow then returns false without calling
    // the function.
    AddRow(table, key, [&, &row = row](void* added) { Rows().Fill(added, row, reader); });
  }
}

void TableType::Copy(const void* from, void* to) const {
  if (from == to) return;
  At(to).clear();
  for (const Slot& slot : At(const_cast<void*>(from)).slots_) Rows().Copy(slot.row, AddEmptyRow(to, slot.key));
}
