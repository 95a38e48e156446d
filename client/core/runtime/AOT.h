#pragma once

#include <optional>
#include <span>

#include "client/core/runtime/Debug.h"
#include "engine/core/Enum.h"
#include "engine/core/Json.h"

namespace Hux {

// Returns the items of a list or the members of a table, and nullopt for any other value. The span is valid as long as
// the tree exists.
struct AOT {
  static std::optional<std::span<const engine::Json>> GetEnumerator(const engine::Json& obj) {
    if (obj.IsList()) return obj.Items();
    if (!obj.IsNull())
      Debug::LogError("Object does not implement IEnumerable interface: {0}", engine::EnumName(obj.GetKind()));
    return {};
  }
  static std::optional<std::span<const engine::Json::Member>> GetDictionaryEnumerator(const engine::Json& obj) {
    if (obj.IsTable()) return obj.Members();
    if (!obj.IsNull())
      Debug::LogError("Object does not implement IDictionary interface: {0}", engine::EnumName(obj.GetKind()));
    return {};
  }
  static void GetEnumerator(const engine::Json&&) = delete;  // the items would outlive the tree
  static void GetDictionaryEnumerator(const engine::Json&&) = delete;
};

}  // namespace Hux
