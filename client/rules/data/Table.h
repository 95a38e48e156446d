#pragma once

#include <fmt/format.h>

#include <cstddef>
#include <cstdint>
#include <functional>
#include <iterator>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/core/FieldType.h"
#include "engine/core/TypeName.h"

// The part of tables that does not depend on the type of their rows.
class TableBase {
 public:
  std::size_t size() const { return slots_.size(); }
  bool empty() const { return slots_.empty(); }
  void clear();

 protected:
  struct Slot {
    void* entry;
    void* row;             // a part of the entry
    std::string_view key;  // a part of the entry
  };

  TableBase() = default;
  TableBase(TableBase&& other) noexcept { Swap(other); }
  ~TableBase() { clear(); }
  void Swap(TableBase& other) noexcept;
  void* FindRow(std::string_view key) const;  // null if missing
  // Takes ownership of the entry, which `destroy` deletes. Throws if its key exists already.
  void AddSlot(const Slot& slot, void (*destroy)(void* entry));

  std::vector<Slot> slots_;

 private:
  friend class TableType;
  struct Bucket {
    std::uint32_t hash = 0;
    std::uint32_t slot = 0;  // index in slots_ plus 1; 0: free
  };
  Bucket& FindBucket(std::string_view key, std::uint32_t hash);  // returns the bucket of the key, or a free one for it
  void MakeRoom();

  std::vector<Bucket> buckets_;  // hash table of the keys with linear probing; at most half full
  void (*destroy_)(void* entry) = nullptr;
};

// Rows by string key, in the order in which they were added, usually the order of their file. Rows never move, so
// pointers to them stay valid as long as the table exists. Row may be an incomplete type where a table is declared.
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
  Table& operator=(Table&& other) noexcept {
    Swap(other);
    return *this;
  }

  const Row* Find(std::string_view key) const { return static_cast<const Row*>(FindRow(key)); }
  Row* Find(std::string_view key) { return static_cast<Row*>(FindRow(key)); }
  // Returns the first row for which `isWanted` is true; null if there is none.
  const Row* FindFirst(const auto& isWanted) const {
    for (const auto& [key, row] : *this) {
      if (isWanted(row)) return &row;
    }
    return nullptr;
  }
  const Row& At(std::string_view key) const {
    if (const Row* row = Find(key)) return *row;
    throw std::out_of_range(fmt::format("unknown {} \"{}\"", engine::TypeName<Row>(), key));
  }
  Row& Add(std::string key, Row row) { return AddEntry(new Entry{std::move(key), std::move(row)}); }
  Row& Add(std::string key) { return AddEntry(new Entry{std::move(key), {}}); }

  // Like std::map: returns the row of the key, and adds one if necessary.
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
    explicit Iterator(const Slot* slot) : slot_(slot) {}
    Value& operator*() const { return *static_cast<Value*>(slot_->entry); }
    Value* operator->() const { return &**this; }
    Iterator& operator++() {
      ++slot_;
      return *this;
    }
    Iterator operator++(int) { return Iterator(slot_++); }
    bool operator==(const Iterator&) const = default;

   private:
    const Slot* slot_ = nullptr;
  };
  auto begin() const { return Iterator<const Entry>(slots_.data()); }
  auto end() const { return Iterator<const Entry>(slots_.data() + slots_.size()); }
  auto begin() { return Iterator<Entry>(slots_.data()); }
  auto end() { return Iterator<Entry>(slots_.data() + slots_.size()); }

 private:
  Row& AddEntry(Entry* entry) {
    AddSlot({entry, &entry->row, entry->key}, [](void* added) { delete static_cast<Entry*>(added); });
    return entry->row;
  }
};

// Reads and writes tables as JSON tables of their rows, in the same order.
class TableType : public engine::FieldType {
 public:
  virtual const engine::FieldType& Rows() const = 0;  // the type of the rows
  std::size_t CountRows(void* table) const { return At(table).size(); }
  // Adds a row under a new key and initializes it with `fill`. If `fill` throws, no row is added. Returns false if the
  // key exists already.
  bool AddRow(void* table, std::string_view key, const std::function<void(void* row)>& fill) const;

  engine::Json Write(const void* table) const override;
  bool Read(void* table, const engine::Json& data, engine::RefResolver* refs) const override;
  void Fill(void* table, const engine::Json& data, engine::RecordReader& reader) const override;
  void Copy(const void* from, void* to) const override;

 protected:
  ~TableType() = default;
  using Slot = TableBase::Slot;
  virtual TableBase& At(void* table) const = 0;
  virtual void* AddEmptyRow(void* table, std::string_view key) const = 0;
};

template <class Row>
struct engine::FieldTypeFor<Table<Row>> final : TableType {
  const std::type_info& Type() const override { return typeid(Table<Row>); }
  std::shared_ptr<void> Make() const override {
    return OwnValue(new Table<Row>, [](void* table) { delete static_cast<Table<Row>*>(table); });
  }
  const FieldType& Rows() const override { return *FieldTypeOf<Row>(); }

 protected:
  TableBase& At(void* table) const override { return *static_cast<Table<Row>*>(table); }
  void* AddEmptyRow(void* table, std::string_view key) const override {
    return &static_cast<Table<Row>*>(table)->Add(std::string(key));
  }
};
