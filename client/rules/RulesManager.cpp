/*
 * Has the base class parse its data as `Rules` and keeps the result.
 */
#include "client/rules/RulesManager.h"

#include "client/rules/data/Rules.h"
#include "client/sdk/hub/Hub.h"

RulesManager::RulesManager()
    : RACRefreshingManager(
          "rules", AssetType::rules, WylCommon::WylLogger::GetLogger<RulesManager>(),
          [](Reading& reading) { reading.ReadRoot<Rules>("RulesManager.", "Failed parsing rules file: "); }) {}

RulesManager* RulesManager::Instance() { return Hux::Zentro::Hub::Find<RulesManager>(); }

// The cast is unchecked: `data` must be the `Rules` that the constructor's callback read.
void RulesManager::FinalizeLoadData(const std::shared_ptr<const void>& data) {
  rules = std::static_pointer_cast<const Rules>(data);
}
