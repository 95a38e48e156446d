/*
 * Forwards the rules' requests for texts to the static functions of Localizer, and takes the
 * faction from LocalPlayerUtils. It holds no state, so each answer reflects the language and
 * player of the moment.
 */
#include "client/session/ClientLocalizer.h"

#include "client/core/text/Localizer.h"
#include "client/session/LocalPlayerUtils.h"

using Hux::Localizer;

std::string ClientLocalizer::GetString(std::string_view key) const { return Localizer::GetString(key); }

std::string ClientLocalizer::Substitute(std::string_view key, const engine::Json& args) const {
  return Localizer::Substitute(key, args);
}

std::string ClientLocalizer::Substitute(std::string_view key, std::string_view argName, std::string_view arg) const {
  return Localizer::Substitute(key, argName, arg);
}

std::string ClientLocalizer::Substitute(std::string_view key, std::string_view argName, std::int32_t arg) const {
  // Passes the number on as an integer, which leaves turning it into text to Localizer.
  return Localizer::Substitute(key, argName, arg);
}

std::string ClientLocalizer::GetFaction() const { return LocalPlayerUtils::Faction(); }

bool ClientLocalizer::HasString(std::string_view key) const { return Localizer::HasString(key); }
