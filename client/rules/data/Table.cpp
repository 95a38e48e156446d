#include "client/rules/data/Table.h"

#include "engine/core/Json.h"

using engine::Json;

void TableBase::clear() {
  rows_.clear();
  for (const Slot& slot : slots_) destroy_(slot.entry);
  slots_.clear();
}

void TableBase::Swap(TableBase& other) noexcept {
  slots_.swap(other.slots_);
  rows_.swap(other.rows_);
  std::swap(destroy_, other.destroy_);
}

void* TableBase::FindRow(std::string_view key) const {
  const auto found = rows_.find(key);
  return found == rows_.end() ? nullptr : found->second;
}

void TableBase::AddSlot(const Slot& slot, void (*destroy)(void* entry)) {
  if (!rows_.emplace(slot.key, slot.row).second) {
    const std::string fault = fmt::format("\"{}\" is there twice", slot.key);
    destroy(slot.entry);
    throw std::invalid_argument(fault);
  }
  destroy_ = destroy;
  slots_.push_back(slot);
}

bool TableType::AddRow(void* table, std::string_view key, const std::function<void(void* row)>& fill) const {
  TableBase& rows = At(table);
  if (rows.FindRow(key)) return false;
  void* row = AddEmptyRow(table, key);
  try {
    fill(row);
  } catch (...) {
    const Slot last = rows.slots_.back();
    rows.rows_.erase(last.key);
    rows.slots_.pop_back();
    rows.destroy_(last.entry);
    throw;
  }
  return true;
}

Json TableType::Write(const void* table) const {
  Json written = Json::Table();
  for (const Slot& slot : At(const_cast<void*>(table)).slots_) written.Set(slot.key, Rows().Write(slot.row));
  return written;
}

bool TableType::Read(void* table, const Json& data, engine::RefResolver* refs) const {
  if (!data.IsTable()) return false;
  const std::shared_ptr<void> read = Make();
  for (const auto& [key, row] : data.Members()) {
    if (!Rows().Read(AddEmptyRow(read.get(), key), row, refs)) return false;
  }
  At(table).Swap(At(read.get()));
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
