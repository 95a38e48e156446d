#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {
class Json;
}

// Localized texts for rules that are shared with the world server, and thus cannot use the localizer directly. Without
// a localizer, returns the keys themselves, and an empty faction.
class LocalizerFacade {
 public:
  class ILocalizer {
   public:
    virtual ~ILocalizer() = default;
    virtual std::string GetString(std::string_view key) const = 0;
    // Returns the text with the values of `args` in place of their names in braces.
    virtual std::string Substitute(std::string_view key, const engine::Json& args) const = 0;
    virtual std::string Substitute(std::string_view key, std::string_view argName, std::string_view arg) const = 0;
    virtual std::string Substitute(std::string_view key, std::string_view argName, std::int32_t arg) const = 0;
    virtual std::string GetFaction() const = 0;  // "Kovant" or "Tehlani"; empty before the player has one
    virtual bool HasString(std::string_view key) const = 0;
  };

  // Called once during start-up. `localizer` must outlive all use of texts; null removes it.
  static void Init(const ILocalizer* localizer);

  static std::string GetString(std::string_view key);
  static std::string Substitute(std::string_view key, const engine::Json& args);
  static std::string Substitute(std::string_view key, std::string_view argName, std::string_view arg);
  static std::string Substitute(std::string_view key, std::string_view argName, std::int32_t arg);
  static std::string GetFaction();
  static bool HasString(std::string_view key);
  // Returns the text for the player's faction, whose key ends with "_KOVANT" or "_TEHLANI". If there is none, returns
  // the text of `key` itself.
  static std::string GetFactionString(const std::string& key);
};
