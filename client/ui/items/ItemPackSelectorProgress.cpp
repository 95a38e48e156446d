/*
 * A selector header that pulls its content from a callback instead of storing amounts itself.
 * Populate() asks the callback, writes the texts and the current bar at once, and leaves the next
 * value as a destination toward which OnUpdate() eases the second bar.
 */
#include "client/ui/items/ItemPackSelectorProgress.h"

#include "client/assets/BundleManager.h"
#include "client/rules/data/GameData.h"
#include "client/ui/items/CostItemFactory.h"

REGISTER_CLASS(ItemPackSelectorProgress, ItemSelectorHeader);

engine::SceneObject* ItemPackSelectorProgress::GetPrefab() {
  return BundleManager::Load("UI/StackablePopups/ItemPackSelectorProgress");
}

void ItemPackSelectorProgress::InitUI(const std::string& infoTitle, const std::string& info, std::string_view itemId,
                                      const OnProgress& onProgress) {
  SetInfo(infoTitle, info);
  m_onProgress = onProgress;
  m_progress = {};
  CostButton::InitData data;
  data.labelStyle = CostButton::LabelStyle::Custom;
  data.item = WorldRulesFacade::Instance().GetItemConfig(itemId);
  // An id without a config leaves the header without an icon.
  if (data.item) CostItemFactory::AddCostItem(IconContainer->Owner(), std::move(data));
}

void ItemPackSelectorProgress::Populate() {
  // Without a callback, or when it returns false, the values shown last remain.
  if (!m_onProgress || !m_onProgress(m_progress)) return;
  ProgressCurrent->SetValue(m_progress.CurrentPercent);
  Info->SetText(m_progress.Info);
  ValueCurrent->SetText(m_progress.CurrentAmount);
  ValueMax->SetText(m_progress.CurrentMax);
  m_percentDestination = m_progress.NextPercent;
}
