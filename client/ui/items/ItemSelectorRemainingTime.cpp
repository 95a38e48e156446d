/*
 * Fills a header with one or two lines of remaining time. Populate passes the callback's result to
 * Show, which a derived class can also call with its own extended data.
 */
#include "client/ui/items/ItemSelectorRemainingTime.h"

#include "client/assets/BundleManager.h"

REGISTER_CLASS(ItemSelectorRemainingTime, ItemSelectorHeader);

engine::SceneObject* ItemSelectorRemainingTime::GetPrefab() {
  return BundleManager::Load("UI/StackablePopups/ItemSelectorRemainingTime");
}

void ItemSelectorRemainingTime::InitUI(const std::string& title, const std::string& infoTitle, const std::string& info,
                                       const OnRemainingTime& onRemainingTime) {
  SetInfo(infoTitle, info);
  Title->SetText(title);
  m_onRemainingTime = onRemainingTime;
  m_remainingTime = {};
}

void ItemSelectorRemainingTime::Populate() {
  Show(m_onRemainingTime && m_onRemainingTime(m_remainingTime), m_remainingTime);
}

void ItemSelectorRemainingTime::Show(bool isActive, RemainingTime& time) {
  // Dropping the alternative time also hides the second line, since its visibility depends only on
  // that text.
  if (!isActive) time.AltTime.clear();
  Main.Time->SetText(isActive ? time.MainTime : "");
  Main.Desc->SetText(isActive ? time.MainTimeDesc : "ID_NOT_ACTIVE");
  const bool hasAlt = !time.AltTime.empty();
  // Read before SetActive, so that the grid is laid out again only when the second line appears or
  // disappears.
  const bool hadAlt = Alt.Root->IsActive();
  Alt.Root->SetActive(hasAlt);
  Alt.Desc->SetText(time.AltTimeDesc);
  Alt.Time->SetText(time.AltTime);
  if (hasAlt != hadAlt) Grid->Reposition();
}
