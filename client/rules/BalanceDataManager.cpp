/*
 * Reads the downloaded balance files into one BalanceData through the base class's loading routine
 * and publishes the result as a shared, read-only object.
 */
#include "client/rules/BalanceDataManager.h"

#include "client/rules/data/BalanceData.h"
#include "client/sdk/hub/Hub.h"

BalanceDataManager::BalanceDataManager()
    : RACRefreshingManager("balancedata", AssetType::balancedata, WylCommon::WylLogger::GetLogger<BalanceDataManager>(),
                           [](Reading& reading) {
                             reading.ReadRoot<BalanceData>("BalanceDataManager.", "Failed parsing balance data file: ");
                           }) {}

BalanceDataManager* BalanceDataManager::Instance() { return Hux::Zentro::Hub::Find<BalanceDataManager>(); }

// The cast is unchecked, so the reader given to the constructor must produce a BalanceData.
void BalanceDataManager::FinalizeLoadData(const std::shared_ptr<const void>& data) {
  balanceData = std::static_pointer_cast<const BalanceData>(data);
}
