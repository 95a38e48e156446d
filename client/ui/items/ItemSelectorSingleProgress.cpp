#include "client/ui/items/ItemSelectorSingleProgress.h"

#include "client/assets/BundleManager.h"
#include "client/fx/AudioClick.h"

REGISTER_CLASS(ItemSelectorSingleProgress, ItemSelectorHeader);

engine::SceneObject* ItemSelectorSingleProgress::GetPrefab() {
  return BundleManager::Load("UI/StackablePopups/ItemSelectorSingleProgress");
}

void ItemSelectorSingleProgress::InitUI(const std::string& infoTitle, const std::string& info,
                                        const OnProgress& onProgress) {
  SetInfo(infoTitle, info);
  m_onProgress = onProgress;
  m_progress = {};
  ValueNext->Owner().SetActive(false);
  DividerObject->SetActive(false);
}

void ItemSelectorSingleProgress::Populate() {
  if (!m_onProgress || !m_onProgress(m_progress)) return;
  Info->SetText(m_progress.Info);
  ProgressCurrent->SetValue(m_progress.CurrentPercent);
  ValueCurrent->SetText(m_progress.CurrentAmount);
  m_percentDestination = m_progress.NextPercent;
  ProgressEnd->Owner().SetActive(m_progress.EndPercent != 0);
  ProgressEnd->SetValue(m_progress.EndPercent);
}

void ItemSelectorSingleProgress::OnInfoTapped(engine::SceneObject* tapped) {
  AudioClick::Play();
  ItemSelectorHeader::OnInfoTapped(tapped);
}
