/*
 * Creates one download client per asset type on first use and tracks how the downloads end.
 * Cog_Prepare attaches to NetZentroFusionCog, whose report that the hub is ready leads to
 * SetupDownloaders, which hands four of the clients to their managers. StartAllDownloads requests
 * the lists for kAssetTypes, and HandleDownloadFinished counts the answers. Creating a client
 * needs the hub, so it must exist before any of this runs.
 */
#include "client/session/AssetClientCog.h"

#include "client/kernel/CogGooeyTree.h"
#include "client/kernel/CogManager.h"
#include "client/rules/BalanceDataManager.h"
#include "client/rules/PyxLocalizationManager.h"
#include "client/rules/RulesManager.h"
#include "client/rules/WorldRulesManager.h"
#include "client/sdk/hub/HttpEndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "engine/core/Enum.h"

namespace WylApp {

static constexpr std::string_view GOOEY_NAME_PREFIX_RemoteAssetClient = "Network:Zentro:RemoteAssetClient_";

void AssetClientCog::Cog_Prepare(WylCommon::CogManager& mgrCogs) {
  mgrCogs.CogMgr_GetCog<NetZentroFusionCog>()->AttachEarlobe(*this);
}

void AssetClientCog::Cog_Finish(WylCommon::CogManager& mgrCogs) {
  CleanupDownloaders();
  mgrCogs.CogMgr_GetCog<NetZentroFusionCog>()->DetachEarlobe(*this);
}

void AssetClientCog::SetupDownloaders() {
  // Only creates the client; no manager takes this one, as StartAllDownloads uses it directly.
  GetClientForType(AssetType::combat);
  RulesManager::Instance()->SetRemoteAssetClient(&GetClientForType(AssetType::rules));
  PyxLocalizationManager::Instance()->SetRemoteAssetClient(&GetClientForType(AssetType::pyxlocalization));
  WorldRulesManager::Instance()->SetRemoteAssetClient(&GetClientForType(AssetType::world));
  BalanceDataManager::Instance()->SetRemoteAssetClient(&GetClientForType(AssetType::balancedata));
}

void AssetClientCog::CleanupDownloaders() {
  // Empties the map before calling Done, so the loop is unaffected if a call changes the map, and
  // a later GetClientForType creates new clients.
  for (const auto& [type, client] : std::exchange(mapRacWorkers, {})) {
    if (client) client->Done();
  }
}

RemoteAssetClient& AssetClientCog::GetClientForType(AssetType type) {
  // Adds an empty entry for a new type, which stays behind if the cast below throws. This is why
  // loops over the map check for null, and why the next call tries again.
  engine::Ref<RemoteAssetClient>& client = mapRacWorkers[type];
  if (!client) {
    auto& endPoint = dynamic_cast<Hux::Zentro::HttpEndPoint&>(*Hux::Zentro::Hub::Instance()->ApiEndPoint());
    const std::string path = fmt::format("{}{}", GOOEY_NAME_PREFIX_RemoteAssetClient, engine::EnumName(type));
    RemoteAssetClient& newClient = CogGooeyTree::GetInstance()->CreateGooey(path)->GetOrAdd<RemoteAssetClient>();
    newClient.Init(endPoint, type);
    client = &newClient;
  }
  return *client;
}

void AssetClientCog::StartAllDownloads() {
  downloadedCount = 0;
  hasFailed = false;
  ++latestStart;
  for (const AssetType type : kAssetTypes) {
    GetClientForType(type).RequestList(
        [this, start = latestStart](bool hasList) { HandleDownloadFinished(start, hasList); });
  }
}

int AssetClientCog::FetchCount() const {
  int count = 0;
  for (const auto& [type, client] : mapRacWorkers) count += client ? client->FetchCount() : 0;
  return count;
}

void AssetClientCog::HandleDownloadFinished(int start, bool hasList) {
  // Drops answers to earlier starts: if a second call raises latestStart to 2 while the first is
  // pending, the answer carrying 1 changes neither the count nor the failure flag.
  if (start != latestStart) return;
  if (hasList) {
    ++downloadedCount;
  } else {
    hasFailed = true;
  }
}

}  // namespace WylApp
