#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Bytes.h"
#include "engine/core/Json.h"

namespace Hux {

// Preferences that the game believes only if it wrote them itself: a value that somebody changed reads as absent. Each
// key keeps to one type. Every change is written at once, in the background. Main thread.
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
  static engine::Json GetJSON(std::string_view key);                           // null when there is none
  static std::string SetJSON(std::string_view key, const engine::Json& json);  // returns the text it stored

  static void DeleteKey(std::initializer_list<std::string_view> keys);
  static void Save();
  static std::string_view GetKey(std::string_view key) { return key; }  // under which a value is stored
};

}  // namespace Hux
