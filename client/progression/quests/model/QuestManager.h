#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/kernel/Cog.h"
#include "client/ui/view/Listening.h"
#include "engine/core/Value.h"

struct BuildingData;
struct RegionManagerInit;
struct RequestItemHelp;

// A quest giver of the player's faction.
struct QuestGiverData {
  std::string giverId;
  std::string questId;          // the giver's latest quest; may be empty
  bool questFulfilled = false;  // whether the quest was fulfilled at the last check
  bool bNudgeToMe = false;      // the player should be led to the giver
};

// Starts the next available quest for every quest giver, shows a toast for each step of progress, and leads the player
// to the giver of a completed quest. Main thread.
class QuestManager : public WylCommon::Cog<QuestManager>, public Hux::Listening {
 public:
  QuestManager() { instance_ = this; }
  ~QuestManager() override;
  static QuestManager* Instance() { return instance_; }  // null while no client runs

  std::vector<QuestGiverData> QuestGivers;  // in the order of their rows in the rules
  bool ShowQuestGivers = true;

  // The events are static, since listeners in the town outlive the manager.
  static inline Hux::Action<> onQuestsUpdated;
  static inline Hux::Action<bool> onToggleQuestGivers;
  // Asks the camera to zoom in on a quest giver. Receives the ids of the quest (may be empty), the giver and an
  // alternative giver.
  static inline Hux::Action<const std::string&, const std::string&, const std::string&> OnQuestGiverCameraFocus;
  // Asks the camera to zoom out again. Receives the giver's id.
  static inline Hux::Action<const std::string&> OnQuestGiverReleaseFocus;

  void Init();  // called for each session, and again after the player has chosen a faction
  void RebuildQuestGivers();
  void RefreshQuests();
  void UpdateQuestTimer();  // calls RefreshQuests, a moment later if the quest log has just changed
  std::string GetQuestIdForGiver(std::string_view giverId) const;
  QuestGiverData* GetQuestGiverEntityData(std::string_view questId);  // or null
  std::int32_t GetNumFulfilledQuests() const;
  void ToggleQuestGivers();
  void GiveQuestGiverCameraFocus(const std::string& questId, const std::string& giverId,
                                 const std::string& subgiverId = {});
  void ReleaseQuestGiverCameraFocus(const std::string& giverId);

  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;

 private:
  static constexpr std::int64_t kQuestRefreshDelay = 9;  // in milliseconds, after a change of the quest log
  struct SpawnQuestData {
    std::string questId, reqName;
    std::int32_t requirementVal, delta;
  };

  void OnInventoryChanged(std::string_view item, std::int32_t quantity);
  void OnQuestCompleted(const std::string&) { UpdateQuestTimer(); }
  void OnBuildingFinalizedComplete(const std::shared_ptr<BuildingData>&);
  void OnRegionInit(const RegionManagerInit&) { UpdateQuestTimer(); }
  void OnRequestItem(const RequestItemHelp&);
  void OnDisconnected(const std::string&) { bConnected = false; }
  void OnQuestProgress(const std::string& questId, const std::string& reqName, std::int32_t requirementVal,
                       std::int32_t delta);
  void SpawnQuestProgress(const engine::Value& data, const engine::Action<>& finished);
  void OncePerSecond() { areQuestsChecked_ = false; }

  void CheckInventoryQuests();
  void CheckFulfilledQuests();
  void LeadToGivers();

  static inline QuestManager* instance_ = nullptr;
  std::int64_t questUpdateTimestamp = 0;
  bool bWantsQuestUpdate = false, bWantsInventoryUpdate = false;
  bool bIsInitialized = false, bConnected = false;
  bool areQuestsChecked_ = false;  // false after any change that could fulfill a quest
};
