#pragma once

#include <string>

#include "engine/scene/Component.h"

class CampaignPopup;

// Gives rewards on the campaign's map: for finished chapters, and daily for mastered nodes. A component of the map's
// window.
class CampaignRewards : public engine::Component {
 public:
  // Opens the reward of the first finished chapter that is still unclaimed; false: there is none. When the player
  // closes it, the map moves on to the next chapter.
  bool showChapterEndModal();
  void OpenChapterEnd(const std::string& cid);  // opens the reward of this chapter

  // Collects the daily rewards, which fly from `from` to the HUD. False: there is nothing to collect yet.
  static bool OnCollectAll(const engine::Vector3& from);
  // Makes tokens fly from `from` to the HUD, whose count rises after `hudDelay` seconds.
  static void SpawnRewardDoobers(const engine::Vector3& from, float hudDelay);

 protected:
  void OnDestroy() override;

 private:
  void OnChapterEndModalClosed(const std::string& cid);
  engine::Routine GoToNextChapter();

  int m_chapterFinishedQueueId = 0;  // ID of the pause that holds back other popups; 0: none
};
