/*
 * Forwards each request for a text to one localizer shared by the whole process. Until Init() sets
 * another, that is an object which answers with the keys themselves.
 */
#include "client/rules/data/LocalizerFacade.h"

#include "engine/core/Json.h"
#include "engine/core/Text.h"

namespace {

// Drops the arguments, so a substituted text is just its key. Since HasString() is always false
// here, GetFactionString() falls back to the plain key.
struct KeysAsTexts : LocalizerFacade::ILocalizer {
  std::string GetString(std::string_view key) const override { return std::string(key); }
  std::string Substitute(std::string_view key, const engine::Json&) const override { return std::string(key); }
  std::string Substitute(std::string_view key, std::string_view, std::string_view) const override {
    return std::string(key);
  }
  std::string Substitute(std::string_view key, std::string_view, std::int32_t) const override {
    return std::string(key);
  }
  std::string GetFaction() const override { return {}; }
  bool HasString(std::string_view) const override { return false; }
};

const KeysAsTexts keysAsTexts;
// Never null, which is why the functions below call through it without a check.
const LocalizerFacade::ILocalizer* rowsLocalizer = &keysAsTexts;

}  // namespace

// Null selects the default object again instead of being stored.
void LocalizerFacade::Init(const ILocalizer* localizer) { rowsLocalizer = localizer ? localizer : &keysAsTexts; }

std::string LocalizerFacade::GetString(std::string_view key) { return rowsLocalizer->GetString(key); }
std::string LocalizerFacade::Substitute(std::string_view key, const engine::Json& args) {
  return rowsLocalizer->Substitute(key, args);
}
std::string LocalizerFacade::Substitute(std::string_view key, std::string_view argName, std::string_view arg) {
  return rowsLocalizer->Substitute(key, argName, arg);
}
std::string LocalizerFacade::Substitute(std::string_view key, std::string_view argName, std::int32_t arg) {
  return rowsLocalizer->Substitute(key, argName, arg);
}
std::string LocalizerFacade::GetFaction() { return rowsLocalizer->GetFaction(); }
bool LocalizerFacade::HasString(std::string_view key) { return rowsLocalizer->HasString(key); }
std::string LocalizerFacade::GetFactionString(const std::string& key) {
  // For the key "greeting" and the faction "Kovant", this looks for "greeting_KOVANT". Without a
  // faction the candidate is "greeting_", and unless such a text exists, the plain key is used.
  const std::string ofFaction = key + "_" + engine::ToUpper(GetFaction());
  return GetString(HasString(ofFaction) ? ofFaction : key);
}
