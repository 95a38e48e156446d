#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Bytes.h"
#include "engine/core/Json.h"

namespace Hux {

// Signed preferences: a value that was changed outside the game reads as missing. Use only one type for each key. Every
// change is saved immediately, in the background. Main thread only.
class SecurePrefs {
 public:
  static std::optional<engine::Bytes> Get(std::string_view key);
  static void Set(std::string_view key, const std::optional<engine::Bytes>& data);  // nullopt deletes the key

  static std::int32_t GetInt(std::string_view key, std::int32_t defaultValue = 0);
  static void SetInt(std::string_view key, std::int32_t value);
  static float GetFloat(std::string_view key, float defaultValue = 0);
  static void SetFloat(std::string_view key, float value);
  static std::string GetString(std::string_view key, std::string_view defaultValue = {});
  static void SetString(std::string_view key, std::string_view value);
  static engine::Json GetJSON(std::string_view key);                           // null if missing
  static std::string SetJSON(std::string_view key, const engine::Json& json);  // returns the stored string

  static void DeleteKey(std::initializer_list<std::string_view> keys);
  static void Save();
  static std::string_view GetKey(std::string_view key) { return key; }  // the key under which a value is stored
};

}  // namespace Hux
