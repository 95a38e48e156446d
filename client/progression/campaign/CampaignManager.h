#pragma once

#include <cstdint>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "client/army/select/TargetInfo.h"
#include "client/core/data/Id.h"
#include "client/core/runtime/Action.h"
#include "client/progression/unlocks/UnlockActions.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/progression/CampaignRules.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/session/PlayerDataAPI.h"

class GameData;
class KeptResults;
struct SimContextUserData;

// The single-player campaign: the player's progress and rewards, and the start and end of its battles. `node` is always
// the ID of a battle, and `chapter` the ID of a series of battles. The rules that the server shares are in
// client/rules/progression/.
class CampaignManager : public Hux::Zentro::SubSystem {
 public:
  using NodeState = CampaignRules::NodeState;
  using Goods = std::vector<RedeemerObject>;

  CampaignManager();
  ~CampaignManager() override;
  static CampaignManager* Instance();  // null while there is no hub

  Hux::Action<> OnChanged;
  std::string HighlightNID;  // the node to show at the next visit
  std::string FromModeName;  // the mode to return to; never a battle
  std::string CombatLost;    // the node of the last battle, if it was lost

  // ---- Progress
  CampaignData& Data() { return m_data; }
  const CampaignData& Data() const { return m_data; }
  // Returns the node's stars, without new ones that have not been shown yet.
  std::int32_t GetNodeValue(std::string_view node) const { return CampaignRules::ShownStarsOf(m_data, node); }
  NodeState GetNodeState(std::string_view node);
  Table<std::int32_t> GetCompletedNodes() const;  // maps nodes to their stars, including stars not shown yet
  bool Complete();                                // whether all nodes have all stars
  void setLocalState(std::string_view node, std::int32_t score);
  void UpdatePending(std::string_view node);  // marks the node's new stars as shown
  // For developers: DebugSetState sets a node's stars without a notification; DebugGetState reads its previous and
  // current stars, and leaves unchanged what is not recorded.
  void DebugSetState(const std::string& nid, std::int32_t score);
  void DebugGetState(std::string_view id, std::int32_t& ostate, std::int32_t& state) const;
  void Notify();
  void Sync(const Hux::Action<const CampaignData&>& callback = {});  // fetches the progress from the backend

  // What the player has seen since the game started.
  std::int64_t TokensShown = -1;  // the count in the HUD at the last visit to the map; -1: no visit yet
  void SeenCharacterBox(const std::string& node) { m_characterTextBoxesViewed.insert(node); }
  bool HaveSeenCharacterBox(const std::string& node) const { return m_characterTextBoxesViewed.contains(node); }
  void SeenFixedDeckPopup(const std::string& node) { m_fixedDeckPopupViewed.insert(node); }
  bool HaveSeenFixedDeckPopup(const std::string& node) const { return m_fixedDeckPopupViewed.contains(node); }

  // ---- Chapters and nodes, for the player's faction
  void IndexRules();
  const CampaignMap& Map();
  std::string GetChapterContaining(std::string_view node);  // empty: none
  std::vector<const CampaignConfig*> GetAllConfigs();
  bool IsChapterStart(std::string_view node) { return Map().IsChapterStart(node); }
  bool IsChapterEnd(std::string_view node);
  std::string GetLastChapterNid(std::string_view node);  // last node of the chapter that contains `node`
  bool IsChapterFinished(std::string_view chapter);
  bool IsChapterComplete(std::string_view node);  // whether all other nodes of the node's chapter are won
  std::string GetCurrentNid();                    // the furthest node won; if there is none, the first node
  std::string GetCurrentNid(std::string_view chapter);
  std::string GetFirstUnstarted();  // empty: all are won
  static std::string GetNext(std::string_view node);
  std::string getTitle(std::string_view node);
  std::string GetNidForHash(std::int32_t hash);  // empty: none
  std::int32_t GetDataIndexForNid(std::string_view node);
  static std::int32_t configIndex(std::string_view node);  // row index of the node in the rules; also 0 if unknown
  static std::int32_t GetScore(std::string_view node);     // row number; the first node of the player's faction has 1

  // ---- Rewards
  Goods GetRewards(std::string_view node, std::int32_t currentScore, std::int32_t newScore) const;
  // Returns only the rewards for the first victory and for the third star.
  void GetRewards(std::string_view node, std::int32_t currentScore, std::int32_t newScore, Goods& firstTime,
                  Goods& mastery, bool displayableOnly) const;
  static void addRewards(Goods& goods, const std::string& rewards);  // `rewards`: from the node's row
  static void RemoveNonDisplayableRewards(Goods& goods);
  std::string getMarchRewardsHeader(std::string_view node) const;  // empty: all rewards are claimed
  std::int32_t GetMaxCollectAmount() const { return CampaignRules::DailyAmount(m_data); }
  std::int32_t GetAvailableCollectAmount() const;
  std::int64_t TimeUntilCollect() const;  // in seconds; below 1: ready
  bool CanCollectByTime() const { return TimeUntilCollect() <= 0; }
  bool CanCollectByAmount() const { return GetAvailableCollectAmount() > 0; }
  bool CanCollect() const { return GetMaxCollectAmount() > 0 && (CanCollectByTime() || CanCollectByAmount()); }
  void Collected(std::int64_t time, std::int32_t amount);  // `time` in seconds, `amount`: the full daily amount
  void CollectedChapterReward(const std::string& chapter) { m_data.cr[chapter] = true; }
  bool HasClaimedChapterReward(std::string_view chapter) const { return m_data.cr.Find(chapter) != nullptr; }

  // ---- Battles
  const std::string& ActiveNID() const { return m_activeCombatNID; }  // empty: none is under way
  ArmySelect::TargetInfo CreateTargetInfo(std::string_view node);
  static std::int32_t GetArmyPower(const CampaignConfig& node);
  static std::vector<std::string> GetPlayerDeck(std::string_view node);  // the prescribed deck; empty: the player's own
  void StartCombat(const std::string& commanderId, const std::string& armyId, const std::string& node);
  void RestartCombat();
  void EnterMode();  // call when the map opens
  // Counts the active battle, and reports its result. The device stores the result until the backend has answered.
  void EndCombat(std::string_view battleKnobId, const SimContextUserData& userData, bool won, bool tie);
  static KeptResults StoredResults();  // returns the stored results, as commands

  // Opens the campaign. `fromMode` is the current mode.
  static void OpenCampaign(const std::string& highlightNid = {}, std::string_view fromMode = {});

  // ---- For the hub
  void Initialize(const Hux::Zentro::Config&) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void OnLoggedIn() override { SendStoredResults(); }

 private:
  struct Restart {
    std::string commander, army, nid;
  };

  void OnNodeUpdate(const Json& payload);
  void OnFetchedData(const Json& result);
  void HandleDoUnlockSuccess(const DoUnlockSuccess& unlock);
  void Enter(const std::string& highlightNid, std::string_view fromMode);
  std::string GetCombatStateConfig(const CampaignConfig& node) const;
  void ProcessOfferTriggers(const CampaignConfig& node, bool won) const;
  void SendStoredResults();

  CampaignData m_data;
  Hux::Zentro::Id m_owner;  // the player whose progress this is
  std::string m_activeCombatNID;
  Restart m_restart;
  std::set<std::string> m_characterTextBoxesViewed, m_fixedDeckPopupViewed;
  std::optional<PlayerDataAPI> _api;
  bool m_playUnlockCelebration = false, m_isEntering = false;

  CampaignMap m_map;
  std::string m_mapFaction;
  const GameData* m_mapRules = nullptr;  // the rules that m_map was made from
};
