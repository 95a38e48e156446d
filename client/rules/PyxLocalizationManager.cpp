#include "client/rules/PyxLocalizationManager.h"

#include "client/core/text/Localizer.h"
#include "client/sdk/hub/Hub.h"

PyxLocalizationManager::PyxLocalizationManager()
    : RACRefreshingManager("pyxlocalization", AssetType::pyxlocalization,
                           WylCommon::WylLogger::GetLogger<PyxLocalizationManager>(), [](Reading& reading) {
                             reading.ReadFiles("PyxLocalizationManager.", "Failed parsing localization file: ",
                                               [](std::string_view text, const std::string& name) {
                                                 Hux::Localizer::LoadCSV(engine::AsBytes(text), name);
                                               });
                             // A change of language discards the texts, so they must be read again.
                             reading.isComplete = false;
                           }) {}

PyxLocalizationManager* PyxLocalizationManager::Instance() { return Hux::Zentro::Hub::Find<PyxLocalizationManager>(); }
