/*
 * Collects stateless helpers for the campaign: asset paths, the guide of the player's faction, the
 * position of a chapter, and named conditions for the tutorial and quests. The helpers read the
 * current campaign, rules and player data at each call and keep nothing themselves. Only the
 * guide's model is loaded asynchronously, so its result arrives through a callback.
 */
#include "client/progression/campaign/CampaignUtils.h"

#include <fmt/format.h>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "engine/core/Log.h"
#include "engine/scene/Layers.h"

using engine::SceneObject;

// The name "a" gives "Prefabs/Campaign/Backgrounds/a"; the two functions below differ only in the
// folder.
std::string CampaignUtils::GetBackgroundPath(std::string_view name) {
  return fmt::format("{}Backgrounds/{}", kBasePath, name);
}
std::string CampaignUtils::GetWallpaintingPath(std::string_view name) {
  return fmt::format("{}Wallpaintings/{}", kBasePath, name);
}
std::string CampaignUtils::GetChapterSeparatorPath(std::string_view name) {
  return fmt::format("{}ChapterBreaks/{}", kBasePath, name);
}

// BySide takes the Tehlani value first and the Kovant value second; swapping them would show the
// other faction's guide.
std::string_view CampaignUtils::CharacterURL() { return BySide("nue_tl_trialsGuide_01", "nue_kovant_trialsGuide_01"); }
std::string_view CampaignUtils::Character3DURL() {
  return BySide("chr_tl_campaign_01_pre", "chr_kovant_campaign_01_pre");
}

void CampaignUtils::Add3DCharacter(engine::Ref<SceneObject> parent, const engine::Vector3& position,
                                   const engine::Quaternion& rotation, float scale, const OnCharacter& callback) {
  // The load can finish after the caller has returned, so the lambda copies all arguments.
  BundleManager::LoadAsync<SceneObject>(Character3DURL(), [=](SceneObject* character) {
    if (!character) engine::log::Warning("Add3DCharacter character == null");
    // The parent may have been destroyed during the load. The callback then gets null, just as
    // after a failed load, so the caller hears back in either case.
    if (!character || !parent) return callback({});
    SceneObject* guide = character->Instantiate(parent.Get());
    // Applied to all children too, since each object has a layer of its own.
    Hux::Util::SetLayerRecursive(guide, engine::layers::Find("GUI"));
    guide->SetLocalScale(engine::Vector3(scale));
    guide->SetLocalPosition(position);
    guide->SetLocalRotation(rotation);
    // The model has separate parts for two zoom levels, and here the close one is wanted. Either
    // part may be absent.
    if (SceneObject* zoomedOutPart = guide->Find("ZoomOutOnly")) zoomedOutPart->SetActive(false);
    if (SceneObject* zoomedInPart = guide->Find("ZoomInOnly")) zoomedInPart->SetActive(true);
    callback(guide);
  });
}

int CampaignUtils::GetChapterIndex(std::string_view id) {
  const auto& chapters = CampaignManager::Instance()->Map().Chapters();
  // An unknown ID gives the number of chapters, not -1: with two chapters the result is 2. Check
  // it before using it as an index.
  return static_cast<int>(std::ranges::find(chapters, id, &CampaignMap::Chapter::id) - chapters.begin());
}

// ---- Conditions for the tutorial and quests

static std::int32_t CompletedNodes() {
  // Without a campaign the count is 0, so a condition that requires exactly 0 nodes holds then as
  // well.
  const auto* campaign = Hux::Zentro::Hub::Find<CampaignManager>();
  return campaign ? static_cast<std::int32_t>(campaign->GetCompletedNodes().size()) : 0;
}

static bool IsDeckFree() {
  const auto* node = RulesFacade::Instance().rules->CampaignConfig.Find(NUEStore::Instance().GetState()->selectedCID);
  // Having no selected battle also counts as free; only a battle with its own loadout locks the
  // deck.
  return !node || node->playerLoadout.empty();
}

// The first two entries differ in strictness: with 3 completed nodes and a requirement of 2, the
// exact one fails and the minimum one holds.
static const NUEStatus campaignStatus[] = {
    {"CampaignNodesCompleted",
     [](NUEStatus::Requirement requirement) { return CompletedNodes() == requirement.Number(); }},
    {"MinCampaignNodesCompleted",
     [](NUEStatus::Requirement requirement) { return CompletedNodes() >= requirement.Number(); }},
    {"CampaignCurrencyOver",
     [](NUEStatus::Requirement requirement) {
       // Reaching the amount is enough, so 10 of 10 holds. The first check makes a requirement of
       // 0 fail while the player has nothing.
       return LocalPlayerUtils::camp() > 0 && LocalPlayerUtils::camp() >= requirement.Number();
     }},
    {"NotCampaignLockedDeck", &IsDeckFree}};
