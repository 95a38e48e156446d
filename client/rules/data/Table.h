#pragma once

#include <fmt/format.h>

#include <cstdint>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/FieldType.h"
#include "engine/core/TypeName.h"

// What all tables share, whatever their rows are.
class TableBase {
 public:
  std::size_t size() const { return slots_.size(); }
  bool empty() const { return slots_.empty(); }
  void clear();

 protected:
  struct Slot {
    void* entry;
    void* row;             // a part of the entry
    std::string_view key;  // likewise
  };

  TableBase() = default;
  TableBase(TableBase&& other) noexcept { Swap(other); }
  ~TableBase() { clear(); }
  void Swap(TableBase& other) noexcept;
  void* FindRow(std::string_view key) const;  // null on a miss
  // Takes the entry, which `destroy` ends. Throws where its key is there already.
  void AddSlot(const Slot& slot, void (*destroy)(void* entry));

  std::vector<Slot> slots_;

 private:
  friend class TableType;
  struct Place {
    std::uint32_t hash = 0;
    std::uint32_t slot = 0;  // its number from 1; 0 where the place is free
  };
  Place& PlaceOf(std::string_view key, std::uint32_t hash);  // where the key is, or belongs
  void MakeRoom();

  std::vector<Place> places_;  // by the hashes of keys, each as near behind its own as was free; at most half are taken
  void (*destroy_)(void* entry) = nullptr;
};

// Rows by a text key, in the order in which they were added, which is that of their file. Rows never move, so pointers
// to them live as long as the table. Row may be incomplete where a table is declared.
template <class Row>
class Table : public TableBase {
 public:
  struct Entry {
    std::string key;
    Row row;
  };

  Table() {}
  Table(const Table& other) : TableBase() { *this = other; }
  Table(Table&& other) noexcept : TableBase(std::move(other)) {}
  Table& operator=(const Table& other) {
    if (this == &other) return *this;
    clear();
    for (const auto& [key, row] : other) Add(key, row);
    return *this;
  }
  Table& operator=(Table&& other) noexcept { return Swap(other), *this; }

  const Row* Find(std::string_view key) const { return static_cast<const Row*>(FindRow(key)); }
  Row* Find(std::string_view key) { return static_cast<Row*>(FindRow(key)); }
  // The first row of which `isWanted` is true; null when there is none.
  const Row* FindFirst(const auto& isWanted) const {
    for (const auto& [key, row] : *this) {
      if (isWanted(row)) return &row;
    }
    return nullptr;
  }
  const Row& At(std::string_view key) const {
    if (const Row* row = Find(key)) return *row;
    throw std::out_of_range(fmt::format("there is no {} \"{}\"", engine::TypeName<Row>(), key));
  }
  Row& Add(std::string key, Row row = {}) {
    auto* entry = new Entry{std::move(key), std::move(row)};
    AddSlot({entry, &entry->row, entry->key}, [](void* added) { delete static_cast<Entry*>(added); });
    return entry->row;
  }

  // As the standard's maps: the row of the key, a new one where there is none.
  using key_type = std::string;
  using mapped_type = Row;
  Row& operator[](std::string key) {
    Row* row = Find(key);
    return row ? *row : Add(std::move(key));
  }

  template <class Value>
  class Iterator {
   public:
    using iterator_category = std::forward_iterator_tag;
    using value_type = Entry;
    using difference_type = std::ptrdiff_t;
    using pointer = Value*;
    using reference = Value&;
    Iterator() = default;
    explicit Iterator(const Slot* at) : at_(at) {}
    Value& operator*() const { return *static_cast<Value*>(at_->entry); }
    Value* operator->() const { return &**this; }
    Iterator& operator++() { return ++at_, *this; }
    Iterator operator++(int) { return Iterator(at_++); }
    bool operator==(const Iterator&) const = default;

   private:
    const Slot* at_ = nullptr;
  };
  auto begin() const { return Iterator<const Entry>(slots_.data()); }
  auto end() const { return Iterator<const Entry>(slots_.data() + slots_.size()); }
  auto begin() { return Iterator<Entry>(slots_.data()); }
  auto end() { return Iterator<Entry>(slots_.data() + slots_.size()); }
};

// How tables are read and written: as JSON tables of their rows, whose order they keep.
class TableType : public engine::FieldType {
 public:
  virtual const engine::FieldType& Rows() const = 0;  // the type of the rows
  std::size_t CountRows(void* table) const { return At(table).size(); }
  // Adds a row under a new key as `fill` makes it, or none when that throws. False when the key is there already.
  bool AddRow(void* table, std::string_view key, const std::function<void(void* row)>& fill) const;

  engine::Json Write(const void* table) const override;
  bool Read(void* table, const engine::Json& data, engine::RefResolver* refs) const override;
  void Fill(void* table, const engine::Json& data, engine::RecordReader& reader) const override;
  void Copy(const void* from, void* to) const override;

 protected:
  using Slot = TableBase::Slot;
  virtual TableBase& At(void* table) const = 0;
  virtual void* AddEmptyRow(void* table, std::string_view key) const = 0;
};

template <class Row>
struct engine::FieldTypeFor<Table<Row>> : TableType {
  const std::type_info& Type() const override { return typeid(Table<Row>); }
  std::shared_ptr<void> Make() const override { return std::make_shared<Table<Row>>(); }
  const FieldType& Rows() const override { return *FieldTypeOf<Row>(); }

 protected:
  TableBase& At(void* table) const override { return *static_cast<Table<Row>*>(table); }
  void* AddEmptyRow(void* table, std::string_view key) const override {
    return &static_cast<Table<Row>*>(table)->Add(std::string(key));
  }
};
