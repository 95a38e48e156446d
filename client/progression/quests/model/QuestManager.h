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

// Somebody who gives quests.
struct QuestGiverData {
  std::string giverId;
  std::string questId;          // that he offers, or empty
  bool questFulfilled = false;  // as it was last seen
  bool bNudgeToMe = false;      // the player is to be shown to him
};

// Sees that everybody who gives quests has one, as long as there are any, and that the player hears how they get on: by
// a toast with each step, and once one is done by a look at who waits for him. Main thread.
class QuestManager : public WylCommon::Cog<QuestManager>, public Hux::Listening {
 public:
  QuestManager() { instance_ = this; }
  ~QuestManager() override;
  static QuestManager* Instance() { return instance_; }  // null while no client runs

  std::vector<QuestGiverData> QuestGivers;  // of the player's faction, in the order of their rows
  bool ShowQuestGivers = true;

  // The events outlive it, since what stands in the town ends after it.
  static inline Hux::Action<> onQuestsUpdated;
  static inline Hux::Action<bool> onToggleQuestGivers;
  // Whoever gives that quest, or none in particular, is to be seen from near; or no longer.
  static inline Hux::Action<const std::string&, const std::string&, const std::string&> OnQuestGiverCameraFocus;
  static inline Hux::Action<const std::string&> OnQuestGiverReleaseFocus;

  void Init();  // with each session that begins, and once the player has chosen his side
  void RebuildQuestGivers();
  void RefreshQuests();
  void UpdateQuestTimer();  // RefreshQuests, once the commands of this frame have gone
  std::string GetQuestIdForGiver(std::string_view giverId) const;
  QuestGiverData* GetQuestGiverEntityData(std::string_view questId);  // or null
  std::int32_t GetNumFulfilledQuests() const;
  void ToggleQuestGivers();
  void GiveQuestGiverCameraFocus(const std::string& questId, const std::string& giverId,
                                 const std::string& subgiverId = {});
  void ReleaseQuestGiverCameraFocus(const std::string& giverId);

  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;

 private:
  static constexpr std::int64_t kQuestRefreshDelay = 9;  // in milliseconds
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
  void OncePerSecond() { isJudged_ = false; }

  void CheckInventoryQuests();
  void JudgeQuests();
  void LeadToGivers();

  static inline QuestManager* instance_ = nullptr;
  std::int64_t questUpdateTimestamp = 0;
  bool bWantsQuestUpdate = false, bWantsInventoryUpdate = false;
  bool bIsInitialized = false, bConnected = false;
  bool isJudged_ = false;  // nothing has changed since that could end a quest
};
