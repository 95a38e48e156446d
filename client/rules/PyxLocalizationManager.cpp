/*
 * Feeds downloaded localization files straight into the Localizer while they are being read, which
 * leaves nothing to install afterwards. Missing files are dropped first and the rest are read in
 * the order of the list. The reading always counts as incomplete, so the base class does not
 * remember the list and a later notice with the same list reads the files again.
 */
#include "client/rules/PyxLocalizationManager.h"

#include <filesystem>

#include "client/core/text/Localizer.h"
#include "client/rules/data/RulesFileLoader.h"
#include "client/sdk/hub/Hub.h"
#include "engine/core/PathInside.h"

// Whether the file is missing. If so, logs it.
static bool IsMissing(const RemoteAssetClientEntry& file) {
  const std::filesystem::path path = *engine::PathInside(RulesFileLoader::GetRootConfigPath(), file.id);
  // With an error code, exists does not throw; a file that cannot be checked counts as missing.
  std::error_code ignored;
  if (std::filesystem::exists(path, ignored)) return false;
  PyxLocalizationManager::InjectCSV(path);  // logs that the file is missing
  return true;
}

PyxLocalizationManager::PyxLocalizationManager()
    : RACRefreshingManager("pyxlocalization", AssetType::pyxlocalization,
                           WylCommon::WylLogger::GetLogger<PyxLocalizationManager>(), [](Reading& reading) {
                             // Otherwise ReadFiles would fail on the missing file and log it a
                             // second time.
                             std::erase_if(reading.files, IsMissing);
                             reading.ReadFiles("PyxLocalizationManager.", "Failed parsing localization file: ",
                                               [](std::string_view text, const std::string& name) {
                                                 Hux::Localizer::LoadCSV(engine::AsBytes(text), name);
                                               });
                             // A change of language discards the texts, so they must be read again.
                             reading.isComplete = false;
                           }) {}

PyxLocalizationManager* PyxLocalizationManager::Instance() { return Hux::Zentro::Hub::Find<PyxLocalizationManager>(); }
void PyxLocalizationManager::InjectCSV(const std::string& path) { Hux::Localizer::LoadCSV(path); }
