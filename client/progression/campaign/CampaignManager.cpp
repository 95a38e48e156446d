/*
 * Holds the player's campaign progress and answers questions about nodes, chapters and rewards
 * from it. Connect fills m_data from the login data or, failing that, from a fetch; later, updates
 * from the backend and finished battles change single nodes. Loading progress, recording stars and
 * marking them as shown each end in Notify. Questions about the order of nodes go through Map(),
 * which rebuilds its index when needed. Stars are read in two ways: StarsOf includes new ones,
 * while GetNodeValue leaves out those not shown yet.
 */
#include "client/progression/campaign/CampaignManager.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/progression/campaign/CampaignUtils.h"
#include "client/rules/data/GameData.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"

using Hux::Dot;
using Hux::Localizer;
using Hux::Zentro::SubSystemState;
using Goods = CampaignManager::Goods;

static CampaignManager* campaignManager = nullptr;

static const CampaignConfig* RowOf(std::string_view node) {
  return RulesFacade::Instance().rules->CampaignConfig.Find(node);
}

CampaignManager::CampaignManager() {
  // Throwing before the assignment keeps the first manager registered. The destructor does not run
  // for an object whose constructor threw, so it cannot clear the pointer either.
  if (campaignManager) throw std::logic_error("a CampaignManager already exists");
  campaignManager = this;
  ReactiveViewLayer::Dispatcher::RegisterHandler(this, &CampaignManager::HandleDoUnlockSuccess);
}
CampaignManager::~CampaignManager() {
  ReactiveViewLayer::Dispatcher::UnregisterHandler(this, &CampaignManager::HandleDoUnlockSuccess);
  campaignManager = nullptr;
}
CampaignManager* CampaignManager::Instance() { return campaignManager; }

// ---- The session

void CampaignManager::Initialize(const Hux::Zentro::Config&) {
  // Sync dereferences _api, so this must run before Connect.
  _api.emplace(*Hub().ApiEndPoint());
  On<Json>("nodeUpdate", &CampaignManager::OnNodeUpdate);
}

void CampaignManager::Connect() {
  const Hux::Zentro::LoginManager& login = *Hub().LoginManager;
  // When the same player reconnects, the ID is unchanged and these marks survive.
  if (engine::SetIfChanged(m_owner, login.LocalUserId())) {  // another player has not seen any of this
    for (std::string* name : {&HighlightNID, &FromModeName, &CombatLost, &m_activeCombatNID}) name->clear();
    m_characterTextBoxesViewed.clear();
    m_fixedDeckPopupViewed.clear();
    m_restart = {};
    m_playUnlockCelebration = false;
  }
  const Json progress = Dot::Object("campaign", login.LoginData());
  // Without progress in the login data, the state changes to Connected once the fetch has called
  // back, not before.
  if (!progress.IsTable()) return Sync([this](const CampaignData&) { SetState(SubSystemState::Connected); });
  OnFetchedData(progress);
  SetState(SubSystemState::Connected);
}

void CampaignManager::Disconnect(bool isLogout) {
  if (isLogout) TokensShown = -1;
  SetState(SubSystemState::Disconnected);
}

void CampaignManager::Sync(const Hux::Action<const CampaignData&>& callback) {
  _api->FetchCampaign(InSession([this, callback](const std::string&, const Json& result) {
    // A reply that is no table leaves m_data as it was, but the callback still runs, so Connect
    // can finish.
    if (result.IsTable()) OnFetchedData(result);
    if (callback) callback(m_data);
  }));
}

void CampaignManager::OnFetchedData(const Json& result) {
  // If reading throws, the assignment inside does not happen and m_data stays empty, instead of
  // mixing old and new progress.
  m_data = {};
  engine::Guarded("reading the campaign's progress",
                  [&] { m_data = engine::ReadRecord<CampaignData>(result, "campaign"); });
  Notify();
}

void CampaignManager::OnNodeUpdate(const Json& payload) {
  const std::string node = Dot::String("nid", payload);
  const std::int32_t score = Dot::Integer("state", payload);
  // Other code tests for exactly kAllStars, for example to give the mastery reward, so a score
  // above it must not get in.
  if (!node.empty() && score >= 0 && score <= CampaignRules::kAllStars) setLocalState(node, score);
}

void CampaignManager::HandleDoUnlockSuccess(const DoUnlockSuccess& unlock) {
  if (unlock.unlockId == "CampaignTehlani" || unlock.unlockId == "CampaignKovant") m_playUnlockCelebration = true;
}

// ---- Progress

void CampaignManager::Notify() { engine::NotifyAll("CampaignManager.OnChanged", OnChanged); }

void CampaignManager::setLocalState(std::string_view node, std::int32_t score) {
  CampaignRules::RecordStars(m_data, node, score);
  Notify();
}

void CampaignManager::UpdatePending(std::string_view node) {
  if (!CampaignRules::MarkStarsShown(m_data, node)) {
    engine::log::Error("UpdatePending trying to update pending on non-existent data");
  }
  // Listeners are told even if there was nothing to mark.
  Notify();
}

void CampaignManager::DebugSetState(const std::string& nid, std::int32_t score) {
  CampaignRules::RemoveStars(m_data, nid);
  // A score of 0 writes no entry, because GetCurrentNid for a chapter counts any entry in `state`,
  // whatever its value.
  if (score != 0) m_data.state[nid] = score;
}

void CampaignManager::DebugGetState(std::string_view id, std::int32_t& ostate, std::int32_t& state) const {
  if (const std::int32_t* stars = m_data.ostate.Find(id)) ostate = *stars;
  if (const std::int32_t* stars = m_data.state.Find(id)) state = *stars;
}

CampaignManager::NodeState CampaignManager::GetNodeState(std::string_view node) {
  return CampaignRules::GetNodeState(m_data, Map(), node, LocalPlayer());
}

Table<std::int32_t> CampaignManager::GetCompletedNodes() const {
  Table<std::int32_t> completed;
  for (const auto& [id, row] : RulesFacade::Instance().rules->CampaignConfig) {
    // Covers the rows of every faction, and leaves out nodes without stars.
    if (const std::int32_t stars = CampaignRules::StarsOf(m_data, id); stars > 0) completed.Add(id, stars);
  }
  return completed;
}

bool CampaignManager::Complete() {
  // A third star that has not been shown yet keeps this false. With no nodes, as before a faction
  // is known, all_of returns true.
  return std::ranges::all_of(
      GetAllConfigs(), [&](const CampaignConfig* node) { return GetNodeValue(node->id) >= CampaignRules::kAllStars; });
}

// ---- Chapters and nodes

void CampaignManager::IndexRules() {
  // The faction and the rules are stored beside the index because Map() compares them to notice
  // that it is out of date. Without a faction the index is empty until one is chosen.
  m_mapFaction = LocalPlayerUtils::Faction();
  m_mapRules = &GameData::Current();
  m_map = m_mapFaction.empty() ? CampaignMap() : CampaignMap(m_mapFaction);
}

const CampaignMap& CampaignManager::Map() {
  // The rules are compared by address, not by content. A rebuild replaces m_map, so don't keep
  // pointers to its chapters from one call to a later one.
  if (m_mapRules != &GameData::Current() || m_mapFaction != LocalPlayerUtils::Faction()) IndexRules();
  return m_map;
}

std::string CampaignManager::GetChapterContaining(std::string_view node) {
  const CampaignMap::Chapter* chapter = Map().ChapterOf(node);
  if (!chapter) engine::log::Info("GetChapterContaining not found={}", node);
  return chapter ? std::string(chapter->id) : "";
}

std::vector<const CampaignConfig*> CampaignManager::GetAllConfigs() {
  std::vector<const CampaignConfig*> configs;
  // Keeps the order of the map, chapter after chapter, on which GetCurrentNid and
  // GetFirstUnstarted rely.
  for (const CampaignMap::Chapter& chapter : Map().Chapters()) {
    configs.insert(configs.end(), chapter.nodes.begin(), chapter.nodes.end());
  }
  return configs;
}

bool CampaignManager::IsChapterEnd(std::string_view node) {
  const CampaignConfig* row = RowOf(node);
  // A node without a successor gives false here, even if it is the last of its chapter.
  // GetLastChapterNid reads the chapter's row instead.
  return row &&
         std::ranges::any_of(CampaignMap::NextNodeIds(*row), [&](std::string_view id) { return IsChapterStart(id); });
}

std::string CampaignManager::GetLastChapterNid(std::string_view node) {
  const CampaignMap::Chapter* chapter = Map().ChapterOf(node);
  return chapter ? chapter->config->last : "";
}

bool CampaignManager::IsChapterFinished(std::string_view chapter) {
  const auto* row = RulesFacade::Instance().rules->CampaignChapterConfig.Find(chapter);
  return row && CampaignRules::IsChapterFinished(m_data, *row);
}

bool CampaignManager::IsChapterComplete(std::string_view node) {
  const CampaignMap::Chapter* chapter = Map().ChapterOf(node);
  if (!chapter) {
    engine::log::Info("IsChapterComplete did not find nid in chapterNodeMap. Nid: {}", node);
    return false;
  }
  // The node itself is not checked, so EndCombat can ask before it records the victory. If A and B
  // of the nodes A, B and C are won, the answer is true for C and false for A.
  return std::ranges::all_of(
      chapter->nodes, [&](const CampaignConfig* other) { return other->id == node || GetNodeValue(other->id) >= 1; });
}

std::string CampaignManager::GetCurrentNid() {
  const auto configs = GetAllConfigs();
  // Searches from the end, so gaps do not matter: if the first, second and fourth nodes are won,
  // it returns the fourth. Stars not shown yet count too.
  for (auto node = configs.rbegin(); node != configs.rend(); ++node) {
    if (CampaignRules::StarsOf(m_data, (*node)->id) > 0) return (*node)->id;
  }
  return configs.empty() ? "" : configs.front()->id;
}

std::string CampaignManager::GetCurrentNid(std::string_view chapterId) {
  const CampaignMap::Chapter* chapter = Map().FindChapter(chapterId);
  if (!chapter) return "";
  for (auto node = chapter->nodes.rbegin(); node != chapter->nodes.rend(); ++node) {
    // Here any entry counts, even one with 0 stars, whereas the overload without a chapter needs
    // at least one star.
    if (m_data.state.Find((*node)->id)) return (*node)->id;
  }
  return chapter->config->first;
}

std::string CampaignManager::GetFirstUnstarted() {
  for (const CampaignConfig* node : GetAllConfigs()) {
    if (CampaignRules::StarsOf(m_data, node->id) == 0) return node->id;
  }
  return "";
}

std::string CampaignManager::GetNext(std::string_view node) {
  const CampaignConfig* row = RowOf(node);
  const auto next = row ? CampaignMap::NextNodeIds(*row) : std::vector<std::string_view>();
  // Where the path branches, the successor listed first is taken.
  return next.empty() ? "" : std::string(next.front());
}

std::string CampaignManager::getTitle(std::string_view node) {
  const CampaignMap::Chapter* chapter = Map().ChapterOf(node);
  if (!chapter) return "";
  // The title numbers nodes from 1 within their chapter, so the third node has index 2 and shows
  // 3.
  const auto found =
      std::ranges::find_if(chapter->nodes, [&](const CampaignConfig* other) { return other->id == node; });
  return Localizer::Substitute("ID_CAMPAIGN_TITLE")
      .Param("chapter", Localizer::GetString(fmt::format("ID_{}", chapter->id)))
      .Param("node", std::to_string(found - chapter->nodes.begin() + 1))
      .Build();
}

std::string CampaignManager::GetNidForHash(std::int32_t hash) { return std::string(Map().FindByHash(hash)); }

std::int32_t CampaignManager::GetDataIndexForNid(std::string_view node) {
  const CampaignMap::Node* found = Map().Find(node);
  return found ? found->index : 0;
}

std::int32_t CampaignManager::configIndex(std::string_view node) {
  std::int32_t index = 0;
  for (const auto& [id, row] : RulesFacade::Instance().rules->CampaignConfig) {
    if (id == node) return index;
    ++index;
  }
  return 0;
}

std::int32_t CampaignManager::GetScore(std::string_view node) {
  const CampaignChapterConfig* start = CampaignMap::FirstChapterOf(LocalPlayerUtils::Faction());
  // If the faction's first node is in row 40, the node in row 42 scores 42 - 40 + 1 = 3. A node in
  // an earlier row would score below 1.
  return start ? configIndex(node) - configIndex(start->first) + 1 : 0;
}

// ---- Rewards

Goods CampaignManager::GetRewards(std::string_view node, std::int32_t currentScore, std::int32_t newScore) const {
  const CampaignConfig* row = RowOf(node);
  return row ? CampaignRules::RewardsForStars(*row, currentScore, newScore, LocalPlayerUtils::Faction()) : Goods();
}

void CampaignManager::GetRewards(std::string_view node, std::int32_t currentScore, std::int32_t newScore,
                                 Goods& firstTime, Goods& mastery, bool displayableOnly) const {
  // Cleared before the lookup, so an unknown node yields two empty lists and not the caller's old
  // contents.
  firstTime.clear();
  mastery.clear();
  const CampaignConfig* row = RowOf(node);
  if (!row) return;
  const auto read = [&](const std::string& rewards) {
    Goods goods = CampaignRules::ParseRewards(rewards, LocalPlayerUtils::Faction());
    if (displayableOnly) RemoveNonDisplayableRewards(goods);
    return goods;
  };
  // Going from 0 to 3 stars fills both lists, from 0 to 2 just the first, from 1 to 3 just the
  // second, and from 3 to 3 neither.
  if (currentScore == 0 && newScore >= 1) firstTime = read(row->rewardFirstTime);
  if (currentScore < CampaignRules::kAllStars && newScore == CampaignRules::kAllStars) mastery = read(row->reward3Star);
}

void CampaignManager::addRewards(Goods& goods, const std::string& rewards) {
  std::ranges::move(CampaignRules::ReadRewards(rewards), std::back_inserter(goods));
}

void CampaignManager::RemoveNonDisplayableRewards(Goods& goods) {
  std::erase_if(goods, [](const RedeemerObject& entry) { return !CampaignUtils::ShouldDisplayReward(entry.type); });
}

std::string CampaignManager::getMarchRewardsHeader(std::string_view node) const {
  const std::int32_t stars = GetNodeValue(node);
  if (stars == 0) return "ID_CAMPAIGN_MARCH_REWARD_FIRSTTIME_MASTERY";
  return stars < CampaignRules::kAllStars ? "ID_CAMPAIGN_MARCH_REWARD_MASTERY" : "";
}

void CampaignManager::Collected(std::int64_t time, std::int32_t amount) {
  // Changes the local copy without a call to Notify, so listeners do not hear of it from here.
  m_data.collectTime = time;
  m_data.collectAmount = amount;
}

std::int32_t CampaignManager::GetAvailableCollectAmount() const {
  return CampaignRules::AvailableAmount(m_data, LocalPlayer(), Hux::Time::Now());
}

std::int64_t CampaignManager::TimeUntilCollect() const {
  // Goes negative once the refresh has passed: a refresh at 1000 seen at 1060 gives -60, which
  // CanCollectByTime accepts.
  return CampaignRules::NextRefresh(m_data, LocalPlayer()) - Hux::Time::Now();
}
