#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/rules/data/LocalizerFacade.h"

// Provides the rules with texts in the client's language, for the local player's faction.
class ClientLocalizer : public LocalizerFacade::ILocalizer {
 public:
  std::string GetString(std::string_view key) const override;
  std::string Substitute(std::string_view key, const engine::Json& args) const override;
  std::string Substitute(std::string_view key, std::string_view argName, std::string_view arg) const override;
  std::string Substitute(std::string_view key, std::string_view argName, std::int32_t arg) const override;
  std::string GetFaction() const override;
  bool HasString(std::string_view key) const override;
};
