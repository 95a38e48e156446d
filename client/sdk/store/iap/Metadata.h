#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <utility>
#include <vector>

#include "engine/core/Json.h"

namespace Hux::IAP {

// The game's own types of records that come with items for sale. Each record is built from the JSON table of its name:
//
//   MetadataTypes types;
//   types.Add<PaymentPayoutSplitMapping>("splits");
class MetadataTypes {
 public:
  using Record = std::shared_ptr<const void>;
  struct Type {
    std::string name;
    std::type_index type;
    std::function<Record(std::string_view cdn, const engine::Json& table)> make;
  };

  // T needs a constructor that takes (cdn, table) or (table).
  template <class T>
  void Add(std::string name) {
    all_.push_back({std::move(name), typeid(T), [](std::string_view cdn, const engine::Json& table) -> Record {
                      if constexpr (std::is_constructible_v<T, std::string_view, const engine::Json&>) {
                        return std::make_shared<const T>(cdn, table);
                      } else {
                        return std::make_shared<const T>(table);
                      }
                    }});
  }
  const std::vector<Type>& All() const { return all_; }

 private:
  std::vector<Type> all_;
};

// The records that came with one item, or with the whole catalog.
class Metadata {
 public:
  Metadata() = default;
  Metadata(const MetadataTypes& types, std::string_view cdn, const engine::Json& tables) {
    for (const auto& [name, type, make] : types.All()) {
      const engine::Json& table = tables[name];
      records_.push_back({name, type, table.IsTable() ? make(cdn, table) : nullptr});
    }
  }
  // Returns null if there is no such record. Without a name, returns the first record of type T.
  template <class T>
  std::shared_ptr<const T> Get(std::string_view name = {}) const {
    for (const Entry& entry : records_) {
      if (entry.type == typeid(T) && (name.empty() || entry.name == name)) {
        return std::static_pointer_cast<const T>(entry.record);
      }
    }
    return nullptr;
  }

 private:
  struct Entry {
    std::string name;
    std::type_index type;
    MetadataTypes::Record record;
  };
  std::vector<Entry> records_;
};

}  // namespace Hux::IAP
