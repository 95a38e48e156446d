/*
 * Shows current progress together with a preview of where the selected item would take it. A
 * callback fills in Progress, for which Progress::Show can convert durations to bar lengths and
 * texts. Populate sets the current bar directly, but only stores the preview as a destination that
 * OnUpdate eases toward.
 */
#include "client/ui/items/ItemSelectorSingleProgress.h"

#include <algorithm>

#include "client/assets/BundleManager.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/session/TimeUtils.h"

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

void ItemSelectorSingleProgress::Progress::Show(const Times& times) {
  const auto progress = [&](std::int64_t left) {
    const float fractionLeft = times.total > 0 ? static_cast<float>(left) / static_cast<float>(times.total) : 0;
    // Maps the time left onto the range from start to 1: with start 0.2 and half of the total
    // left, 1 - 0.8 * 0.5 = 0.6. Clamping keeps the result in that range, and a total of 0 counts
    // as finished.
    return 1 - (1 - times.start) * engine::Clamp01(fractionLeft);
  };
  const auto clock = [](std::int64_t left) { return TimeUtils::GameFormatMS(std::max<std::int64_t>(0, left)); };
  CurrentPercent = progress(times.left);
  CurrentAmount = clock(times.left);
  if (times.free > 0) Info = Hux::Localizer::Substitute("ID_BUILD_FREE_TIME", "time", clock(times.free));
  if (times.skipped == 0) return;
  const std::int64_t timeAfter = times.left - times.skipped;
  // Reaching the free part already fills the bar: with 10 minutes left, 7 skipped and 5 free, the
  // remaining 3 show as free. If nothing remains, the text says complete.
  const bool needsMore = timeAfter > times.free;
  NextPercent = needsMore ? progress(timeAfter) : 1;
  NextAmount = needsMore ? clock(timeAfter) : timeAfter > 0 ? "ID_BUILDQUEUE_ACTIVE_FREE" : "ID_COMPLETE_LOWER";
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
