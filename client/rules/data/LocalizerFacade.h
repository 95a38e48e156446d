#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {
class Json;
}

// The texts of the player's language, for rules that the world server shares and which thus know no localizer. Until
// one is installed, texts read as their keys, and there is no faction.
class LocalizerFacade {
 public:
  class ILocalizer {
   public:
    virtual ~ILocalizer() = default;
    virtual std::string GetString(std::string_view key) const = 0;
    // Each name of `args` in braces gives way to its value.
    virtual std::string Substitute(std::string_view key, const engine::Json& args) const = 0;
    virtual std::string Substitute(std::string_view key, std::string_view argName, std::string_view arg) const = 0;
    virtual std::string Substitute(std::string_view key, std::string_view argName, std::int32_t arg) const = 0;
    virtual std::string GetFaction() const = 0;  // "Kovant" or "Tehlani"; empty before the player has one
    virtual bool HasString(std::string_view key) const = 0;
  };

  // Once, while the game starts. `localizer` must live as long as anybody reads texts; null takes it away.
  static void Init(const ILocalizer* localizer);

  static std::string GetString(std::string_view key);
  static std::string Substitute(std::string_view key, const engine::Json& args);
  static std::string Substitute(std::string_view key, std::string_view argName, std::string_view arg);
  static std::string Substitute(std::string_view key, std::string_view argName, std::int32_t arg);
  static std::string GetFaction();
  static bool HasString(std::string_view key);
  // The text for the player's faction, under the key with "_KOVANT" or "_TEHLANI" behind, or else that for both.
  static std::string GetFactionString(const std::string& key);
};
