#pragma once

#include <string>

#include "engine/scene/Component.h"

class CampaignPopup;

// What the player gets at the campaign's map: the reward at the end of a chapter, and what the nodes that he has mastered
// bring each day. It belongs to the window.
class CampaignRewards : public engine::Component {
 public:
  // Of the first chapter that he has finished, and whose reward he has not. False: there is none. Once he has closed it,
  // the map goes on to the next chapter.
  bool showChapterEndModal();
  void OpenChapterEnd(const std::string& cid);  // of that one, whatever else waits to be seen

  // Takes what has come together, which flies from there to the counter. False: it is too early.
  static bool OnCollectAll(const engine::Vector3& from);
  // Tokens fly from there to the counter, which counts them after so many seconds.
  static void SpawnRewardDoobers(const engine::Vector3& from, float hudDelay);

 protected:
  void OnDestroy() override;

 private:
  void OnChapterEndModalClosed(const std::string& cid);
  engine::Routine GoToNextChapter();

  int m_chapterFinishedQueueId = 0;  // of the pause that other surfaces have meanwhile; 0: none
};
