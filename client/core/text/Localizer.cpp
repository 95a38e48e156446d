/*
 * Holds the current language, its culture and the loaded texts, and resolves ids to texts.
 * LoadAllFromResources sets language and culture, merges the tables into the shared StringTable
 * through LoadCSV and calls the listeners last, so that they find the new texts in place.
 * GetString reads that table and falls back to the variant for the player's faction. The language
 * and the culture have no lock of their own; the mutex here covers just the listeners.
 */
#include "client/core/text/Localizer.h"

#include <algorithm>
#include <optional>

#include "client/core/runtime/Debug.h"
#include "client/core/runtime/HubLink.h"
#include "client/core/text/Culture.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/CsvReader.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/Stream.h"
#include "engine/core/Text.h"
#include "engine/scene/World.h"

namespace Hux {
namespace {

Language currentLanguage = Language::Unknown;
std::optional<Culture> culture;  // formats of currentLanguage; empty until one is set or needed

std::mutex listenersMutex;
Action<> OnLocalizationChanged;

std::optional<Culture> FindCulture(const std::string& code) {
  try {
    return Culture(code);
  } catch (const std::exception& error) {
    engine::log::Error("Failed to find culture information for language code {}, exception: {}", code, error.what());
    return {};
  }
}

// Prefers a culture with a region, since formats can differ between regions. "sv" becomes "sv-SE"
// and is returned as it is. Another code without a region is looked up again with its default
// region, and the neutral culture remains if that fails. A language without a culture gets
// "en-US".
Culture GetDefaultCulture() {
  std::string code = Localizer::GetLanguageCode(currentLanguage);
  if (code == "sv") code = "sv-SE";
  const auto found = FindCulture(code);
  if (!found) return Culture("en-US");
  if (!found->IsNeutral()) return *found;
  return FindCulture(Localizer::GetDefaultCulturalizedLanguageCode(code)).value_or(*found);
}

// Returns the folder of a language's tables.
std::string FolderOf(Language locale) {
  const std::string code = Localizer::GetZentroLanguageCode(locale);
  if (code == "zh-Hans") return "zhs";
  if (code == "zh-Hant") return "zht";
  return code;
}

void LoadFolder(const std::string& folder) {
  Debug::Log("Loading {0}", folder);
  for (engine::TextAsset* table : engine::resources::LoadAll<engine::TextAsset>(folder)) {
    const std::string path = folder + "/" + table->Name();
    engine::Guarded(path, [&] { Localizer::LoadCSV(table->GetBytes(), path); });
    // LoadCSV has copied the texts by now, so nothing refers to the bytes of the asset.
    engine::DestroyNow(table);
  }
}

// Works in one pass, jumping to the next backslash or ampersand. A character that begins no known
// escape is copied alone and the search goes on behind it: in "R&D\n", the ampersand stays and the
// \n becomes a line break.
std::string Unescape(std::string_view text) {
  constexpr std::pair<std::string_view, std::string_view> escapes[] = {
      {"\\n", "\n"}, {"\\t", "\t"}, {"&copy;", "\u00A9"}};
  std::string out;
  out.reserve(text.size());
  while (true) {
    const auto plainLength = text.find_first_of("\\&");
    out += text.substr(0, plainLength);
    // With npos, the line above has already appended the whole rest.
    if (plainLength == std::string_view::npos) return out;
    text.remove_prefix(plainLength);
    const auto* found = engine::FindIf(escapes, [&](const auto& escape) { return text.starts_with(escape.first); });
    out += found ? found->second : text.substr(0, 1);
    text.remove_prefix(found ? found->first.size() : 1);
  }
}

}  // namespace

// ---- Texts

StringTable& Localizer::Strings() {
  static engine::NeverDestroyed<StringTable> strings;
  return *strings;
}

std::string Localizer::GetString(std::string_view id) {
  std::string value;
  GetString(id, value);
  return value;
}

// Sets `value` in every case, so callers may show it even after false: "MS_NULL" for an empty id,
// the id itself for a missing text.
bool Localizer::GetString(std::string_view id, std::string& value) {
  if (id.empty()) {
    engine::log::Error("empty or null string id");
    value = "MS_NULL";
    return false;
  }
  if (ShowStringIds || id.starts_with('^')) {
    // "^OK" gives "OK", but stays "^OK" while ids are shown.
    value = id.substr(ShowStringIds ? 0 : 1);
    return true;
  }
  auto found = Strings().Find(id);
  // The exact id wins; the faction is asked for only if that id is missing. For the faction "red",
  // ID_X then becomes ID_X_RED.
  if (const HubLink* hub = found ? nullptr : HubLink::Instance()) {
    const std::string faction = hub->LocalUserFaction();
    if (!faction.empty()) found = Strings().Find(std::string(id) + "_" + engine::ToUpper(faction));
  }
  if (!found) {
    const std::string quoted = fmt::format("{:?}", id);  // escaped, so that an id from outside cannot break up the log
    // The format {:?} also puts quotes around the id, which are cut off here.
    engine::log::Warning("Missing String ({}) ", std::string_view(quoted).substr(1, quoted.size() - 2));
    value = id;
    return false;
  }
  value = ShowTestSymbols ? "#" + *found + "#" : std::move(*found);
  return true;
}

bool Localizer::HasString(std::string_view id) { return Strings().Has(id); }

std::string Localizer::GetLocalization(const engine::Json& data) {
  const engine::Json* text = &data;
  if (data.IsTable()) {
    const std::string code = GetZentroLanguageCode(currentLanguage);
    text = &data[data.Has(code) ? std::string_view(code) : "en"];
  }
  const std::string candidate = data.IsText() || data.IsTable() ? engine::Printable(*text).ToText() : "";
  // Checking HasString first returns an unknown id as plain text without the warning of GetString.
  return candidate.starts_with(Symbols::LocIdPrefix) && HasString(candidate) ? GetString(candidate) : candidate;
}

// ---- Tables

bool Localizer::LoadCSV(const std::filesystem::path& path) {
  // This overload of exists does not throw; a path that cannot be examined counts as missing.
  std::error_code ignored;
  if (!std::filesystem::exists(path, ignored)) {
    engine::log::Error("LoadCSV. Path not found: {}", path.string());
    return false;
  }
  return LoadCSV(engine::ReadFile(path), path.string());
}

bool Localizer::LoadCSV(engine::BytesView data, std::string_view path) {
  const std::string text = engine::DecodeText(engine::AsText(data));
  engine::CsvReader records(text);
  // Records are collected here and merged at the end, so an exception in between leaves the shared
  // table untouched. If an id occurs twice in a table, the later record wins.
  StringTable::Texts texts;
  std::string previous;
  for (std::vector<std::string> fields; records.Next(fields);) {
    if (fields.size() < 2 || (fields[0].empty() && fields[1].empty())) continue;
    if (fields[0].empty()) {
      engine::log::Error("Empty loc key found. Prev key: {} path:{} next row:{}", previous, path, fields[1]);
      continue;
    }
    // Remembers the last key that had a text, to help find a record without a key in the table.
    if (!fields[1].empty()) previous = fields[0];
    if (fields[0].starts_with(Symbols::LocIdPrefix)) texts.insert_or_assign(fields[0], Unescape(fields[1]));
  }
  // Must be read before the move, which leaves `texts` in an unspecified state.
  const bool hasAny = !texts.empty();
  Strings().Merge(std::move(texts));
  return hasAny;
}

StringTable& Localizer::LoadAllFromResources(Language locale, bool loadCommon) {
  const std::string lang = FolderOf(locale);
  Debug::Log("[Localizer.LoadAllFromResources] locale={0} lang={1}", engine::EnumName(locale), lang);
  // The language comes first because GetDefaultCulture reads it. Unlike SetCurrentLanguage, this
  // does not clear the texts loaded before.
  currentLanguage = locale;
  culture = GetDefaultCulture();
  if (loadCommon) LoadFolder("Languages/common");
  LoadFolder("Languages/" + lang);

  std::unique_lock lock(listenersMutex);
  const Action<> listeners = OnLocalizationChanged;
  // The listeners run without the lock: one that adds or removes a listener would otherwise lock
  // the same mutex twice and hang.
  lock.unlock();
  if (listeners) listeners();
  return Strings();
}

// ---- The language

Language Localizer::Current() { return currentLanguage; }

// Loads no tables and calls no listeners; until tables are loaded, GetString finds no texts.
void Localizer::SetCurrentLanguage(Language language) {
  Clear();
  currentLanguage = language;
  culture = GetDefaultCulture();
}

void Localizer::AddLocalizationChanged(const Action<>& listener) {
  std::lock_guard lock(listenersMutex);
  OnLocalizationChanged += listener;
}

void Localizer::RemoveLocalizationChanged(const Action<>& listener) {
  std::lock_guard lock(listenersMutex);
  OnLocalizationChanged -= listener;
}

// The reference is to the shared object, whose content changes with the language, so don't keep it
// across a change.
const Culture& Localizer::GetCultureInfo() {
  if (!culture) culture = Culture("en-US");  // no language has been set yet
  return *culture;
}

bool Localizer::IsLanguageRightToLeft(Language lang) { return engine::Contains(Symbols::RightToLeftLanguages, lang); }

std::string Localizer::GetDefaultCulturalizedLanguageCode(std::string_view code) {
  return std::string(Symbols::Find(Symbols::DefaultCultureLanguageCode, code, code));
}

Language Localizer::GetLanguageFromFBLocale(std::string_view fbLocale) {
  return Symbols::Find(Symbols::FacebookLocaleCode, fbLocale, Language::English);
}

Country Localizer::GetCountryFromFBLocale(std::string_view fbLocale) {
  return Symbols::Find(Symbols::CountryCode, fbLocale, Country::USA);
}

}  // namespace Hux
