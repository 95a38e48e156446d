/*
 * Installs itself as the shared localizer on construction and removes itself on destruction, so
 * that tests can see which key and arguments a row asked for without loading real texts.
 */
#pragma once

#include <fmt/format.h>

#include <cstdint>
#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <utility>

#include "client/rules/data/LocalizerFacade.h"
#include "engine/core/Json.h"

// For tests of rows. While a LocalizerForTest exists, each localized text is its key, followed by its arguments.
struct LocalizerForTest : LocalizerFacade::ILocalizer {
  std::string faction;
  // Affects only HasString(), and thereby the choice in GetFactionString(); GetString() answers
  // for any key. The transparent comparison lets `contains` take a string_view.
  std::set<std::string, std::less<>> keys;  // keys for which HasString() returns true

  explicit LocalizerForTest(std::string faction = "Tehlani") : faction(std::move(faction)) {
    LocalizerFacade::Init(this);
  }
  // Brings back the default, not a localizer that was set before, so the lifetimes of two such
  // objects should not overlap.
  ~LocalizerForTest() override { LocalizerFacade::Init(nullptr); }
  // A copy's destructor would remove the localizer while the original is still in use.
  LocalizerForTest(const LocalizerForTest&) = delete;

  std::string GetString(std::string_view key) const override { return std::string(key); }
  std::string Substitute(std::string_view key, const engine::Json& args) const override {
    return fmt::format("{}{}", key, args.ToText());
  }
  std::string Substitute(std::string_view key, std::string_view argName, std::string_view arg) const override {
    return fmt::format("{}({}={})", key, argName, arg);
  }
  // The key "cost" with the argument "amount" and the value 5 gives "cost(amount=5)".
  std::string Substitute(std::string_view key, std::string_view argName, std::int32_t arg) const override {
    return fmt::format("{}({}={})", key, argName, arg);
  }
  std::string GetFaction() const override { return faction; }
  bool HasString(std::string_view key) const override { return keys.contains(key); }
};
