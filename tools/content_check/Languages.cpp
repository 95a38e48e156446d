/*
 * Compares the texts of each language folder with the English ones in the folder common. All CSV
 * files are first read into one map per folder; then common is taken out, and each of its ids is
 * looked up in every other language. A missing id gives a note, and differing placeholders give an
 * error.
 */
#include <map>
#include <regex>
#include <set>
#include <vector>

#include "engine/core/CsvReader.h"
#include "engine/core/Find.h"
#include "tools/content_check/Checks.h"

namespace {

struct Text {
  std::string file, text;
};
using Texts = std::map<std::string, Text>;  // by their identifiers

constexpr std::string_view kFolder = "text/Languages/";

// Returns a set, so a translation may reorder or repeat placeholders: "{0} {1}" and "{1} {0}" are
// equal.
std::set<std::string> PlaceholdersOf(const std::string& text) {
  static const std::regex placeholder("\\{[^}]*\\}");
  return {std::sregex_token_iterator(text.begin(), text.end(), placeholder), std::sregex_token_iterator()};
}

}  // namespace

void CheckLanguages(const engine::FileSet& content, Report& report) {
  std::map<std::string, Texts> languages;  // by the names of their folders
  for (const std::string& file : content.List()) {
    if (!file.starts_with(kFolder) || !file.ends_with(".csv")) continue;
    const std::string path = file.substr(kFolder.size());
    const std::string folder = path.substr(0, path.find('/'));
    const std::string text(engine::AsText(content.Read(file)));
    engine::CsvReader rows(text);
    std::size_t columns = 0;
    for (std::vector<std::string> row; rows.Next(row);) {
      // The first row sets the width. With two columns, an unquoted comma in a text makes a third
      // cell, which the next line reports.
      if (columns == 0) columns = row.size();
      if (row.size() > columns) report.Error("{}: the text of {} contains a comma and must be in quotes", path, row[0]);
      if (row.size() > 1 && row[0].starts_with("ID_")) languages[folder][row[0]] = {path, row[1]};
    }
  }
  // Taken out so that English is not compared with itself.
  const Texts common = std::move(languages["common"]);
  languages.erase("common");
  for (const auto& [language, texts] : languages) {
    for (const auto& [id, english] : common) {
      if (english.file.ends_with("/formats.csv") || english.file.ends_with("/samples.csv")) continue;
      const auto* translation = engine::FindByKey(texts, id);
      if (!translation) {
        report.Note("{}: {} of {} is English only", language, id, english.file);
      } else if (PlaceholdersOf(translation->text) != PlaceholdersOf(english.text)) {
        report.Error("{}: the placeholders of {} differ from those of the English text", translation->file, id);
      }
    }
  }
}
