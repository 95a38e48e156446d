#pragma once

#include <concepts>
#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/core/runtime/Symbols.h"
#include "client/core/text/StringTable.h"
#include "engine/core/Bytes.h"
#include "engine/core/DateTime.h"
#include "engine/core/Math.h"

namespace engine {
class Json;
}

namespace Hux {

class Culture;

// The finest unit that a duration shows.
enum class TimeUnits : std::int32_t { LargestOnly = 0, Days = 1, Hours = 2, Minutes = 3, Seconds = 4 };

// Looks up texts in the player's language by id, such as "ID_UI_OK", and formats numbers, times and dates for that
// language. Negative times are shown as 0. Main thread, except that any thread may look up texts and load tables.
class Localizer {
 public:
  static constexpr int SecondsInMin = 60, SecondsInHour = 3600, SecondsInDay = 86400;

  // ---- Texts
  // Returns the id and logs a warning if there is no text. A leading "^" marks a literal text instead of an id. If a
  // text differs by faction, pass its id without the faction: "_" and the player's faction in upper case are then
  // appended.
  static std::string GetString(std::string_view id);
  static bool GetString(std::string_view id, std::string& value);  // returns false if there is no such text
  static bool HasString(std::string_view id);                      // this exact id, not its variants by faction
  static bool HasText(std::string_view id) { return id.starts_with('^') || HasString(id); }  // accepts literal texts
  // Returns the text for `data`: a literal text, an id, or a table of these by language code. Returns an empty string
  // for anything else.
  static std::string GetLocalization(const engine::Json& data);

  static inline bool ShowStringIds = false;    // shows ids in place of texts
  static inline bool ShowTestSymbols = false;  // puts "#" around texts from the tables

  // ---- Tables of texts
  // Adds the texts of a table. A record consists of an id and its text, in which escaped line breaks and tabs, and
  // &copy;, are replaced. Records whose id does not begin with "ID_" are ignored. Returns false if no record was added.
  // If the table cannot be read, throws and adds nothing.
  static bool LoadCSV(const std::filesystem::path& path);
  static bool LoadCSV(engine::BytesView data, std::string_view path = {});
  // Sets the current language and adds its tables that ship with the game. `loadCommon` first adds the tables shared by
  // all languages, which the language's own tables override. A broken table is logged and skipped.
  static StringTable& LoadAllFromResources(Language locale, bool loadCommon);
  static StringTable& Strings();
  static void Clear() { Strings().Clear(); }

  // ---- The language
  static Language Current();
  static void SetCurrentLanguage(Language language);  // also removes all texts
  // The listeners are called after LoadAllFromResources. Any thread may add and remove them.
  static void AddLocalizationChanged(const Action<>& listener);
  static void RemoveLocalizationChanged(const Action<>& listener);
  static const Culture& GetCultureInfo();
  static bool CurrentLanguageIsRightToLeft() { return IsLanguageRightToLeft(Current()); }
  static bool IsLanguageRightToLeft(Language lang);

  static std::string GetLanguageCode(Language locale) { return Symbols::CodeOf(locale); }
  static std::string GetZentroLanguageCode(Language locale) { return Symbols::CodeOf(locale); }
  static std::string GetDefaultCulturalizedLanguageCode(std::string_view code);
  static Language GetLanguageFromFBLocale(std::string_view fbLocale);  // English if unknown
  static Country GetCountryFromFBLocale(std::string_view fbLocale);    // two-letter code; USA if unknown

  // ---- Texts with named placeholders: "{num} ships"
  using Substitutions = std::vector<std::pair<std::string, std::string>>;
  class SubstitutionHelper {
   public:
    explicit SubstitutionHelper(std::string_view id) { Init(id); }
    void Init(std::string_view id);
    SubstitutionHelper& Param(std::string_view key, std::string_view val);  // throws if the key was given before
    std::string Build() const;

   private:
    std::string _id;
    Substitutions _params;
  };

  static std::string Substitute(std::string_view id, std::string_view replaceKey, std::string_view replaceValue);
  static std::string Substitute(std::string_view id, std::string_view replaceKey, std::integral auto replaceValue) {
    return Substitute(id, replaceKey, FormatLong(static_cast<std::int64_t>(replaceValue)));
  }
  // Substitutes one key after the other: a value may contain placeholders for later keys. The length of the result is
  // limited.
  static std::string Substitute(std::string_view id, const Substitutions& substitutions);
  static std::string Substitute(std::string_view id, const engine::Json& substitutions);
  // Localizer::Substitute("ID_SHIPS").Param("num", "3").Build()
  static SubstitutionHelper Substitute(std::string_view id) { return SubstitutionHelper(id); }

  // ---- Numbers
  static std::string FormatInteger(std::int32_t value, bool separators = true) { return FormatLong(value, separators); }
  static std::string FormatLong(std::int64_t value, bool separators = true);
  static std::string FormatDouble(double value, bool separators = true, bool floor = false);
  static std::string FormatFloat(float value, bool separators = true, bool floor = false);
  // Abbreviates values above `maxAllowedVal` to thousands or millions, except in Chinese and Korean.
  static std::string AbbreviateAndRoundInteger(std::int32_t value, bool millionsOnly = false,
                                               std::int32_t maxAllowedVal = 9999);
  // `fractionalPart` begins with the decimal separator.
  static void SplitIntegralAndFractional(float value, std::string& integralPart, std::string& fractionalPart,
                                         std::int32_t decimalPlaces);

  // ---- Times and dates
  static std::string FormatTime(std::int32_t totalSeconds, bool showSeconds, bool showDays = true);
  static std::string FormatTime(std::int32_t hours, std::int32_t minutes, std::int32_t seconds = -1);  // -1: none
  static std::string FormatMilliSecondsTime(float totalSeconds, bool showSecondsAndMilliSeconds);
  static std::string FormatTimeHundredthsSeconds(std::int32_t totalHundredthsSeconds);
  static std::string FormatDate(engine::DateTime dt);
  static std::string FormatDate(std::int32_t year, std::int32_t month, std::int32_t day);  // throws on invalid dates
  static std::string FormatTimeAgo(std::int32_t timestamp);
  static std::string FormatDuration(std::int32_t seconds, TimeUnits granularity = TimeUnits::Minutes);

  // ---- Texts
  static std::string TruncateText(std::string_view str, std::int32_t maxChars = 12);  // does nothing in English
  static std::string FormatColor(const engine::Color& color, std::string_view text, bool ignoreTint = true);
  static std::string FormatColor(std::string_view colorHex, std::string_view text, bool ignoreTint = true);
  // For text that players read. The result depends on their language: in Turkish, the capital of i is İ. For ids,
  // paths and comparisons, use `engine::ToLower` and `engine::ToUpper`.
  static std::string ToLower(std::string_view source);
  static std::string ToUpper(std::string_view source);
};

}  // namespace Hux
