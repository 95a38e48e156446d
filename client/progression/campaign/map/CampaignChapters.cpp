/*
 * Builds a strip of three parts, an arrow back, the current chapter and an arrow forward, and
 * connects their taps to the popup. The selection is not stored here: it is the name of the
 * chapter's object, which CampaignChapter::setState sets to the chapter's id. An arrow works out
 * the neighbouring chapter from that name and asks the popup to go there. CreateChapters must run
 * first, as it sets the popup and the chapter that the other methods use.
 */
#include "client/progression/campaign/map/CampaignChapters.h"

#include <algorithm>

#include "client/core/runtime/Util.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/campaign/CampaignPopup.h"
#include "client/progression/campaign/CampaignUtils.h"
#include "client/progression/campaign/map/CampaignMapParts.h"
#include "engine/assets/Resources.h"
#include "toolkit/input/Listener.h"
#include "toolkit/sprites/Sprite.h"

REGISTER_CLASS(CampaignChapters, engine::Component);

using engine::SceneObject;

static SceneObject& AddToStrip(const toolkit::Grid& strip, const std::string& part,
                               const engine::Action<SceneObject*>& onClick) {
  SceneObject* object =
      Hux::Util::AddChild(&strip.Owner(), engine::resources::LoadTemplate("UI/SharedComponents/Campaign/" + part));
  toolkit::Listener::Get(*object).onClick = onClick;
  return *object;
}

void CampaignChapters::CreateChapters(CampaignPopup& window) {
  m_popup = &window;
  // The parts are added in the order in which they appear in the grid, and Reposition follows once
  // all three exist.
  AddArrow(-1);
  m_currentChapter =
      AddToStrip(*ChapterGrid, "CampaignChapter", {this, &CampaignChapters::OnChapterClicked}).Get<CampaignChapter>();
  AddArrow(1);
  ChapterGrid->Reposition();
  const auto& chapters = CampaignManager::Instance()->Map().Chapters();
  if (!chapters.empty()) SetChaptersToChapter(chapters.front().id);
}

void CampaignChapters::AddArrow(int step) {
  SceneObject& arrow = AddToStrip(*ChapterGrid, "CampaignChapterScroll",
                                  [strip = engine::Ref(this), step](SceneObject*) { strip->scroll(step); });
  // Both arrows come from the same template; the forward one is its mirror image.
  if (step > 0) Hux::Util::FindComponent<toolkit::Sprite>(&arrow, "Icon")->SetFlip(toolkit::Flip::Horizontally);
}

void CampaignChapters::SetChaptersToNode(std::string_view nid) {
  SetChaptersToChapter(CampaignManager::Instance()->GetChapterContaining(nid));
}

void CampaignChapters::SetChaptersToChapter(std::string_view cid) {
  const auto* chapter = CampaignManager::Instance()->Map().FindChapter(cid);
  // An unknown chapter, or a call before CreateChapters, leaves the display as it is.
  if (chapter && m_currentChapter)
    m_currentChapter->setState(*chapter->config, CampaignUtils::GetChapterIndex(cid), /*active=*/true);
}

std::string CampaignChapters::GetSelectedChapter() const {
  // Until the first setState, the object still has a name that is not a chapter's id. Config shows
  // whether that call has happened.
  return m_currentChapter && m_currentChapter->Config ? m_currentChapter->ObjectName() : std::string();
}

void CampaignChapters::OnChapterClicked(SceneObject* chapter) { m_popup->OnChapterClicked(chapter->Name()); }

void CampaignChapters::scroll(int step) {
  auto& campaign = *CampaignManager::Instance();
  const int lastIndex = static_cast<int>(campaign.Map().Chapters().size()) - 1;
  // With no chapters, the upper limit of the clamp would be below the lower one, which std::clamp
  // doesn't allow.
  if (lastIndex < 0) return;
  // At either end the index stays put: with five chapters, a step forward from index 4 gives 5,
  // which is clamped to 4.
  const int index = std::clamp(CampaignUtils::GetChapterIndex(GetSelectedChapter()) + step, 0, lastIndex);
  const std::string cid(campaign.Map().Chapters()[index].id);
  // If the popup refuses, the strip keeps showing the old chapter and so still agrees with the
  // map.
  if (m_popup->OnChapterClicked(cid)) SetChaptersToNode(campaign.GetCurrentNid(cid));
}
