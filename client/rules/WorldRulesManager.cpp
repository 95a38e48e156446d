/*
 * Has the base class parse its data as `WorldRules` and keeps the result for the facades.
 */
#include "client/rules/WorldRulesManager.h"

#include "client/rules/data/WorldRules.h"
#include "client/sdk/hub/Hub.h"

WorldRulesManager::WorldRulesManager()
    : RACRefreshingManager("world", AssetType::world, WylCommon::WylLogger::GetLogger<WorldRulesManager>(),
                           [](Reading& reading) {
                             reading.ReadRoot<WorldRules>("WorldRulesManager.", "Failed parsing world rules file: ");
                           }) {}

WorldRulesManager* WorldRulesManager::Instance() { return Hux::Zentro::Hub::Find<WorldRulesManager>(); }

// Replaces only this reference: whoever copied the old pointer keeps the old rules alive. `data`
// must really be a `WorldRules`, because the cast is unchecked.
void WorldRulesManager::FinalizeLoadData(const std::shared_ptr<const void>& data) {
  worldRules = std::static_pointer_cast<const WorldRules>(data);
}
