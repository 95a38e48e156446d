// content_check [CONTENT] [--map PICTURE]: reads the rules and related content as the game does, and prints a line for
// each error. Exits with 1 if there are any. With --map, it also draws the continent on which new players settle.

#include <filesystem>
#include <string_view>

#include "client/core/text/Localizer.h"
#include "engine/core/Log.h"
#include "engine/platform/Directories.h"
#include "tools/content_check/Checks.h"

namespace {

// Goes from raw content to rules: the checks up to CheckSequences need no working game, so they
// report even if the rules cannot be loaded.
void Check(const std::string& folder, const std::string& picture, Report& report) {
  engine::directories::SetPackageData(folder);
  engine::log::SetConsoleOutput(false);
  // Listens before anything is loaded, so that problems logged while loading count as errors too.
  // The console output is off, because the report takes over those lines.
  const auto logged = engine::log::Listen([&](const engine::log::Line& line) {
    if (line.level != engine::log::Level::Log) report.Error("log: {}", line.text);
  });
  Hux::Localizer::LoadAllFromResources(Hux::Language::English, /*loadCommon=*/true);
  const engine::Folder content(folder);
  const Sets sets = ReadSets(content, report);
  CheckReferences(sets, report);
  report.Try("the rewards", [&] { CheckRewards(sets, content, report); });
  CheckLanguages(content, report);
  CheckStyle(content, report);
  CheckPictures(sets, content, report);
  CheckModels(sets, content, report);
  CheckSounds(sets, report);
  CheckMeshes(content, report);
  CheckSequences(content, report);
  // The checks below need the rules, and `use` has to exist while they run.
  if (!sets.game) return;
  const GameData::Use use(*sets.game);
  const RulesFacade& rules = sets.game->GetRules();
  CheckRules(rules, report);
  CheckQuests(rules, report);
  CheckTutorial(rules, report);
  CheckTexts(rules, report);
  report.Try("the shards", [&] { CheckShards(rules, content, report); });
  for (const char* town : {"town", "kovant_town", "city", "kovant_city", "island", "kovant_island"}) {
    report.Try(town, [&] { CheckTown(rules, content, fmt::format("text/standins/{}.json", town), report); });
  }
  // The picture's path is empty unless --map was given.
  report.Try("the continent", [&] { CheckContinent(rules, content, picture, report); });
  report.Try("the island", [&] { CheckIsland(rules, content, report); });
}

}  // namespace

int main(int argc, char** argv) {
  std::string folder = "content", picture;
  for (int i = 1; i < argc; ++i) {
    const std::string_view argument = argv[i];
    // Takes the next argument as well, so that the loop does not mistake the picture for a folder.
    // A --map at the end has no value and leads to the usage line.
    if (argument == "--map" && i + 1 < argc) {
      picture = argv[++i];
    } else if (!argument.starts_with("-") && std::filesystem::is_directory(argument)) {
      folder = argument;
    } else {
      std::fputs("content_check [CONTENT] [--map PICTURE]\n", stderr);
      return 2;
    }
  }
  Report report;
  Check(folder, picture, report);
  std::puts(fmt::format("{} errors", report.ErrorCount()).c_str());
  // Wrong arguments exit with 2, so scripts can tell them from errors in the content.
  return report.ErrorCount() ? 1 : 0;
}
