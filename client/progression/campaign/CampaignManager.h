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
struct SimContextUserData;

// The battles that the player fights alone, against the computer: how far he has come, what they pay, and how they
// begin and end. Node means a battle's id, and chapter that of a row of them. See client/rules/progression/ for what
// the server decides alike.
class CampaignManager : public Hux::Zentro::SubSystem {
 public:
  using NodeState = CampaignRules::NodeState;
  using Goods = std::vector<RedeemerObject>;

  CampaignManager();
  ~CampaignManager() override;
  static CampaignManager* Instance();  // null while there is no hub

  Hux::Action<> OnChanged;
  std::string HighlightNID;  // the node that the player is to see when he comes there next
  std::string FromModeName;  // where he came from, and goes back to; battles do not count
  std::string CombatLost;    // the node of the last battle, if it was lost

  // ---- How far he has come. While new stars wait to be seen, a node shows what it had before.
  CampaignData& Data() { return m_data; }
  const CampaignData& Data() const { return m_data; }
  std::int32_t GetNodeValue(std::string_view node) const { return CampaignRules::ShownStarsOf(m_data, node); }
  NodeState GetNodeState(std::string_view node);
  Table<std::int32_t> GetCompletedNodes() const;  // with their stars, whether or not they were seen
  bool Complete();                                // nothing is left to win
  void setLocalState(std::string_view node, std::int32_t score);
  void UpdatePending(std::string_view node);  // its new stars were seen
  void Notify();
  void Sync(const Hux::Action<const CampaignData&>& callback = {});  // asks the backend

  // What was shown to him since the game began.
  std::int64_t TokensShown = -1;  // by the HUD, at the map; -1: he has not been there
  void SeenCharacterBox(const std::string& node) { m_characterTextBoxesViewed.insert(node); }
  bool HaveSeenCharacterBox(const std::string& node) const { return m_characterTextBoxesViewed.contains(node); }
  void SeenFixedDeckPopup(const std::string& node) { m_fixedDeckPopupViewed.insert(node); }
  bool HaveSeenFixedDeckPopup(const std::string& node) const { return m_fixedDeckPopupViewed.contains(node); }

  // ---- The way, for the player's faction
  void IndexRules();
  const CampaignMap& Map();
  std::string GetChapterContaining(std::string_view node);  // empty where there is none
  std::vector<const CampaignConfig*> GetAllConfigs();
  bool IsChapterStart(std::string_view node) { return Map().IsChapterStart(node); }
  bool IsChapterEnd(std::string_view node);
  std::string GetLastChapterNid(std::string_view node);  // of the node's chapter
  bool IsChapterFinished(std::string_view chapter);
  bool IsChapterComplete(std::string_view node);  // all others of its chapter are won
  std::string GetCurrentNid();                    // the last one that he has won, or else the first of all
  std::string GetCurrentNid(std::string_view chapter);
  std::string GetFirstUnstarted();  // empty: he has won them all
  static std::string GetNext(std::string_view node);
  std::string getTitle(std::string_view node);
  std::string GetNidForHash(std::int32_t hash);  // empty for none
  std::int32_t GetDataIndexForNid(std::string_view node);

  // ---- What it pays
  Goods GetRewards(std::string_view node, std::int32_t currentScore, std::int32_t newScore) const;
  // Only what the first victory and the third star bring.
  void GetRewards(std::string_view node, std::int32_t currentScore, std::int32_t newScore, Goods& firstTime,
                  Goods& mastery, bool displayableOnly) const;
  std::string getMarchRewardsHeader(std::string_view node) const;  // empty: he has it all
  std::int32_t GetMaxCollectAmount() const { return CampaignRules::DailyAmount(m_data); }
  std::int32_t GetAvailableCollectAmount() const;
  std::int64_t TimeUntilCollect() const;  // in seconds; below 1: it is time
  bool CanCollectByTime() const { return TimeUntilCollect() <= 0; }
  bool CanCollectByAmount() const { return GetAvailableCollectAmount() > 0; }
  bool CanCollect() const { return GetMaxCollectAmount() > 0 && (CanCollectByTime() || CanCollectByAmount()); }
  bool HasClaimedChapterReward(std::string_view chapter) const { return m_data.cr.Find(chapter) != nullptr; }

  // ---- Battles
  const std::string& ActiveNID() const { return m_activeCombatNID; }  // empty: none is under way
  ArmySelect::TargetInfo CreateTargetInfo(std::string_view node);
  static std::int32_t GetArmyPower(const CampaignConfig& node);
  static std::vector<std::string> GetPlayerDeck(std::string_view node);  // that he must take; empty: his own
  void StartCombat(const std::string& commanderId, const std::string& armyId, const std::string& node);
  void RestartCombat();
  void EnterMode();  // he is at the map
  void EndCombat(std::string_view battleKnobId, const SimContextUserData& userData, bool won, bool tie);

  static constexpr std::string_view kSeenKey = "campaign";  // what the player has seen once he was there
  // The way into the campaign. `fromMode` names the mode that he comes from.
  static void OpenCampaign(const std::string& highlightNid = {}, std::string_view fromMode = {});

  // ---- For the hub
  void Initialize(const Hux::Zentro::Config&) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;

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

  CampaignData m_data;
  Hux::Zentro::Id m_owner;  // whose all this is
  std::string m_activeCombatNID;
  Restart m_restart;
  std::set<std::string> m_characterTextBoxesViewed, m_fixedDeckPopupViewed;
  std::optional<PlayerDataAPI> _api;
  bool m_playUnlockCelebration = false, m_isEntering = false;

  CampaignMap m_map;
  std::string m_mapFaction;
  const GameData* m_mapRules = nullptr;  // by which it was made
};
