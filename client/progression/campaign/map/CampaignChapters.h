#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Component.h"
#include "toolkit/layout/Grid.h"

class CampaignChapter;
class CampaignPopup;

// Shows the selected chapter of the campaign, with arrows to the previous and the next one.
class CampaignChapters : public engine::Component {
 public:
  engine::Ref<toolkit::Grid> ChapterGrid;

  void CreateChapters(CampaignPopup& window);  // `window` moves the map on request, and may refuse while busy
  void SetChaptersToNode(std::string_view nid);
  void SetChaptersToChapter(std::string_view cid);
  std::string GetSelectedChapter() const;  // empty: none

  static void describe(auto& type) { Fields<&CampaignChapters::ChapterGrid>(type); }

 private:
  void AddArrow(int step);
  void OnChapterClicked(engine::SceneObject* chapter);
  void scroll(int step);

  engine::Ref<CampaignPopup> m_popup;
  engine::Ref<CampaignChapter> m_currentChapter;
};
