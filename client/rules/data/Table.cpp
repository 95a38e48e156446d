#include "client/rules/data/Table.h"

#include "engine/core/Json.h"

using engine::Json;

namespace {

std::uint32_t HashOfKey(std::string_view key) { return static_cast<std::uint32_t>(std::hash<std::string_view>()(key)); }

}  // namespace

void TableBase::clear() {
  places_.clear();
  for (const Slot& slot : slots_) destroy_(slot.entry);
  slots_.clear();
}

void TableBase::Swap(TableBase& other) noexcept {
  slots_.swap(other.slots_);
  places_.swap(other.places_);
  std::swap(destroy_, other.destroy_);
}

void* TableBase::FindRow(std::string_view key) const {
  if (slots_.empty()) return nullptr;
  const Place& place = const_cast<TableBase*>(this)->PlaceOf(key, HashOfKey(key));
  return place.slot ? slots_[place.slot - 1].row : nullptr;
}

TableBase::Place& TableBase::PlaceOf(std::string_view key, std::uint32_t hash) {
  const std::size_t mask = places_.size() - 1;
  for (std::size_t at = hash & mask;; at = (at + 1) & mask) {
    Place& place = places_[at];
    if (!place.slot || (place.hash == hash && slots_[place.slot - 1].key == key)) return place;
  }
}

void TableBase::MakeRoom() {
  if (slots_.size() * 2 < places_.size()) return;
  places_.assign(std::max<std::size_t>(places_.size() * 2, 8), {});
  for (std::uint32_t i = 0; i < slots_.size(); ++i) {
    const std::uint32_t hash = HashOfKey(slots_[i].key);
    PlaceOf(slots_[i].key, hash) = {hash, i + 1};
  }
}

void TableBase::AddSlot(const Slot& slot, void (*destroy)(void* entry)) {
  MakeRoom();
  const std::uint32_t hash = HashOfKey(slot.key);
  Place& place = PlaceOf(slot.key, hash);
  if (place.slot) {
    const std::string fault = fmt::format("duplicate key \"{}\"", slot.key);
    destroy(slot.entry);
    throw std::invalid_argument(fault);
  }
  destroy_ = destroy;
  slots_.push_back(slot);
  place = {hash, static_cast<std::uint32_t>(slots_.size())};
}

bool TableType::AddRow(void* table, std::string_view key, const std::function<void(void* row)>& fill) const {
  TableBase& rows = At(table);
  if (rows.FindRow(key)) return false;
  void* row = AddEmptyRow(table, key);
  try {
    fill(row);
  } catch (...) {
    const Slot last = rows.slots_.back();
    rows.PlaceOf(last.key, HashOfKey(last.key)) = {};  // only possible because no key was added after this one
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
  const std::shared_ptr<void> newTable = Make();
  for (const auto& [key, row] : data.Members()) {
    if (!Rows().Read(AddEmptyRow(newTable.get(), key), row, refs)) return false;
  }
  At(table).Swap(At(newTable.get()));
  return true;
}

void TableType::Fill(void* table, const Json& data, engine::RecordReader& reader) const {
  At(table).clear();
  for (const auto& [key, row] : reader.MembersOf(data)) {
    const engine::RecordReader::Place place(reader, key);
    AddRow(table, key, [&, &row = row](void* added) { Rows().Fill(added, row, reader); });
  }
}

void TableType::Copy(const void* from, void* to) const {
  if (from == to) return;
  At(to).clear();
  for (const Slot& slot : At(const_cast<void*>(from)).slots_) Rows().Copy(slot.row, AddEmptyRow(to, slot.key));
}
