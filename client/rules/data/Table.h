#pragma once

#include <fmt/format.h>

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/FieldType.h"
#include "engine/core/TypeName.h"

// Rows by a text key, in the order in which they were added, which is that of their file. Rows never move, so pointers
// to them live as long as the table. Row may be incomplete where a table is declared.
template <class Row>
class Table {
 public:
  struct Entry {
    std::string key;
    Row row;
  };

  Table() = default;
  Table(const Table& other) { *this = other; }
  Table(Table&&) = default;
  Table& operator=(const Table& other) {
    if (this == &other) return *this;
    clear();
    for (const auto& [key, row] : other) Add(key, row);
    return *this;
  }
  Table& operator=(Table&&) = default;

  const Row* Find(std::string_view key) const {
    const auto found = byKey_.find(key);
    return found == byKey_.end() ? nullptr : &found->second->row;
  }
  Row* Find(std::string_view key) { return const_cast<Row*>(std::as_const(*this).Find(key)); }
  const Row& At(std::string_view key) const {
    if (const Row* row = Find(key)) return *row;
    throw std::out_of_range(fmt::format("there is no {} \"{}\"", engine::TypeName<Row>(), key));
  }
  Row& Add(std::string key, Row row = {}) {
    if (Find(key)) throw std::invalid_argument(fmt::format("\"{}\" is there twice", key));
    Entry& entry = *entries_.emplace_back(new Entry{std::move(key), std::move(row)});
    byKey_.emplace(entry.key, &entry);
    return entry.row;
  }

  // As the standard's maps, so that records are read into one: the row of the key, a new one where there is none.
  using key_type = std::string;
  using mapped_type = Row;
  Row& operator[](std::string key) {
    Row* row = Find(key);
    return row ? *row : Add(std::move(key));
  }
  void clear() {
    byKey_.clear();
    entries_.clear();
  }
  std::size_t size() const { return entries_.size(); }
  bool empty() const { return entries_.empty(); }

  template <class Value, class Inner>
  class Iterator {
   public:
    using iterator_category = std::forward_iterator_tag;
    using value_type = Entry;
    using difference_type = std::ptrdiff_t;
    using pointer = Value*;
    using reference = Value&;
    Iterator() = default;
    explicit Iterator(Inner at) : at_(at) {}
    Value& operator*() const { return **at_; }
    Value* operator->() const { return at_->get(); }
    Iterator& operator++() { return ++at_, *this; }
    Iterator operator++(int) { return Iterator(at_++); }
    bool operator==(const Iterator&) const = default;

   private:
    Inner at_{};
  };
  auto begin() const { return Iterator<const Entry, typename Entries::const_iterator>(entries_.begin()); }
  auto end() const { return Iterator<const Entry, typename Entries::const_iterator>(entries_.end()); }
  auto begin() { return Iterator<Entry, typename Entries::iterator>(entries_.begin()); }
  auto end() { return Iterator<Entry, typename Entries::iterator>(entries_.end()); }

 private:
  using Entries = std::vector<std::unique_ptr<Entry>>;
  Entries entries_;
  std::unordered_map<std::string_view, Entry*> byKey_;
};

template <class Row>
struct engine::FieldTypeFor<Table<Row>> : engine::MapField<Table<Row>> {};
