/*
 * Fills the client's private folder with the files that the simulation library reads, and then
 * starts the library. ComSimMember_Prepare copies the files named in the seed list out of the
 * package, tries to read the boot config, and finally hands the bridge the config folder and a
 * JSON text with folders, app and locale. The copying must come first, because the library is
 * given paths to its results. A failure in a guarded step is reported and the startup goes on,
 * possibly with files missing.
 */
#include "client/combat/sim/SimChassis.h"

#include <cstdlib>

#include "client/core/data/JSON.h"
#include "client/core/runtime/DeviceBridge.h"
#include "client/core/runtime/Version.h"
#include "client/kernel/WylPlatformUtils.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "engine/platform/Directories.h"

namespace WylCombatSim {

namespace fs = std::filesystem;
using WylCommon::WylPlatformUtils;

static WylCommon::WylLogger& ChassisLog() { return WylCommon::WylLogger::GetLogger<SimChassis>(); }

// Reports an exception instead of passing it on, so that the client starts anyway.
static void GuardedStartupStep(const std::string& message, const auto& step) {
  try {
    step();
  } catch (...) {
    ChassisLog().ReportException(std::current_exception(), /*suppressed=*/true, message);
  }
}

std::string SimChassis::GetPathToBootConfig() {
  // This is the folder, not the file. BASENAME_BOOT_CONFIG starts with a slash, so appending it
  // gives a path that ends in "Baseline/SimBootstrap.json".
  return WylPlatformUtils::GetPerisistentSaveDir_Private() + WylPlatformUtils::PATH_SEP + RELPATH_RES_BOOTCONFIGS;
}

// Returns the file path in a line of the seed list. The file has the same path in the package and in the client's own
// folder. Returns an empty string for two developer files, which never ship.
static std::string_view SeedFilePath(std::string_view line) {
  // A line such as "Baseline/Some.json  # note" gives "Baseline/Some.json"; a blank line or a pure
  // comment gives an empty string, which the caller skips. The result is a view into the line, so
  // the list's text must outlive it.
  const std::string_view seed = engine::Trim(engine::TakeUntil('#', line));
  const bool isDevelopers =
      engine::ContainsText(seed, "SimDeveloper.json") || engine::ContainsText(seed, "SimDebugDeployDecks.json");
  return isDevelopers ? std::string_view() : seed;
}

static const engine::TextAsset& LoadShippedAsset(std::string_view address) {
  const auto* text = engine::resources::Load<engine::TextAsset>(address);
  // The null result becomes an exception so that GuardedStartupStep can report it with the
  // address.
  if (!text) throw std::runtime_error(fmt::format("the package has no \"{}\"", address));
  return *text;
}

void SimChassis::SeedBaselineFiles() {
  // Stays empty if the list cannot be loaded, and then no file is written. It also owns the text
  // that the views in the loop point into.
  std::string list;
  GuardedStartupStep("Seed list failure", [&] { list = LoadShippedAsset("Baseline/SeedList").Text(); });
  for (const std::string_view line : engine::Split(list, '\n')) {
    const std::string_view seed = SeedFilePath(line);
    if (seed.empty()) continue;
    const fs::path target = fs::path(WylPlatformUtils::GetPerisistentSaveDir_Private()) / seed;
    // Each file has its own guard, so one that is missing or cannot be written does not stop the
    // others.
    GuardedStartupStep("Seed asset failure: " + target.native(), [&] {
      // Package addresses have no extension: "Baseline/Some.json" is loaded as "Baseline/Some" but
      // written under its full name. Only the part after the last dot is cut, and a name without a
      // dot is used whole.
      engine::WriteFile(target, LoadShippedAsset(seed.substr(0, seed.rfind('.'))).GetBytes());
    });
  }
}

// Returns a string such as "-03:30:00".
static std::string TimeSpan(int seconds) {
  // The sign is printed once, in front, so the parts are computed from the absolute value: -12600
  // gives 12600, then 3 hours, 30 minutes and 0 seconds. Positive offsets get no plus sign.
  const int total = std::abs(seconds);
  return fmt::format("{}{:02}:{:02}:{:02}", seconds < 0 ? "-" : "", total / 3600, total / 60 % 60, total % 60);
}

void SimChassis::GetAndroidPackageDataPoints(int& versionCode, std::string& versionName) {
  versionCode = Hux::DeviceBridge::Instance().GetVersionCode();
  versionName = Hux::Version::GetVersion();
}

std::string SimChassis::GenerateStartupParamsJson() {
  // These values remain in the JSON if the lookup fails. The code is fetched before the name, so
  // it may be set even when the name is not.
  int versionCode = -1;
  std::string versionName;
  GuardedStartupStep("Badness during AOS version retrievel",
                     [&] { GetAndroidPackageDataPoints(versionCode, versionName); });
  const auto table = engine::Json::Table;
  return Hux::JSON::Stringify(table(
      {{"RuntimePathRoots", table({{"DirGameRuleConfig", WylPlatformUtils::GetGameRulesConfigDir()},
                                   {"DirBaselineConfig", WylPlatformUtils::GetBaselineBootstrapConfigDir()},
                                   {"WritablePrivateSaveDir", WylPlatformUtils::GetPerisistentSaveDir_Private()},
                                   {"WritableSystemCacheDir", engine::directories::TemporaryCache()}})},
       {"AppBundleInfo", table({{"AosPackageName", Hux::DeviceBridge::Instance().GetPackageName()},
                                {"AosProcessId", 0},
                                {"AosManifestVerCode", versionCode},
                                {"AosManifestVerName", versionName}})},
       {"LocaleInfo", table({{"LanguageHuman", engine::EnumName(Hux::Version::GetDefaultLanguageFromLanguageCode())},
                             {"UtcOffset", TimeSpan(Hux::Version::GetTimeZoneOffset())}})}}));
}

std::string SimChassis::LoadBootConfigJson() {
  return std::string(engine::AsText(engine::ReadFile(GetPathToBootConfig() + BASENAME_BOOT_CONFIG)));
}

void SimChassis::ComSimMember_Prepare(MemberManager&) {
  SeedBaselineFiles();
  // The text is discarded; the read only makes an unreadable file show up in the log before the
  // library starts.
  GuardedStartupStep("Failed to locate boot config", [] { LoadBootConfigJson(); });
  bridgeChassis.LibChassisStartup(GetPathToBootConfig(), GenerateStartupParamsJson());
}

}  // namespace WylCombatSim
