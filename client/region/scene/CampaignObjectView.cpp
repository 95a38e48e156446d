/*
 * Chooses the ship's prefab from the unlock state and switches its screens when the unlock happens
 * during the visit. The constructor fixes `unlocked`, which TemplateOf and ComponentDidMount read,
 * so a later unlock changes the screens but not the prefab.
 */
#include "client/region/scene/CampaignObjectView.h"

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Util.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Text.h"

using ReactiveViewLayer::Dispatcher;

static bool IsBoatUnlocked(const std::string& id) {
  const RegionObjects* row = RulesFacade::Instance().GetRegionObjectsConfig(id);
  // An unknown id counts as locked.
  if (!row) return false;
  engine::log::Info("{}", row->prefab);
  return LocalPlayerUtils::IsUnlocked(row->unlockId);
}

CampaignObjectView::CampaignObjectView(const RegionObjectProps& properties)
    : unlocked(IsBoatUnlocked(properties.regionObjectId)) {}

std::string CampaignObjectView::TemplateOf(const RegionObjects& row) const {
  std::string path = row.prefab;
  // "Boat_01_pre" would become "Boat_02_pre". Each "01" in the path is replaced, so it must not
  // occur elsewhere in it.
  if (unlocked) engine::ReplaceAll(path, "01", "02");
  return path;
}

using Screen = engine::Ref<engine::MeshRenderer>;

static void Show(const Screen& locked, const Screen& unlocked, bool isUnlocked) {
  if (locked) locked->SetEnabled(!isUnlocked);
  if (unlocked) unlocked->SetEnabled(isUnlocked);
}

void CampaignObjectView::ComponentDidMount() {
  RegionObjectView::ComponentDidMount();
  // Registered before the early return, so that the removal in ComponentWillUnmount has a
  // counterpart in each case. After that return both screens stay null, and Show skips them.
  Dispatcher::RegisterHandler(this, &CampaignObjectView::HandleUnlockCampaignObject);
  if (unlocked || !LocalPlayerUtils::IsKovant() || !regionObj) return;
  const auto rendererIn = [this](std::string_view container) {
    engine::SceneObject* found = Hux::Util::GetObjectExactMatch(regionObj.Get(), container);
    return found ? found->GetInChildren<engine::MeshRenderer>(engine::Inactive::Included) : nullptr;
  };
  unlockedScreen = rendererIn("ActiveContainer");
  lockedScreen = rendererIn("InactiveContainer");
  Show(lockedScreen, unlockedScreen, /*isUnlocked=*/false);
}

void CampaignObjectView::ComponentWillUnmount() {
  Dispatcher::UnregisterHandler(this, &CampaignObjectView::HandleUnlockCampaignObject);
  RegionObjectView::ComponentWillUnmount();
}

void CampaignObjectView::HandleUnlockCampaignObject(const UnlockCampaignObject&) {
  constexpr int kFramesOfCelebration = 25;
  // The lambda copies the two references instead of capturing `this`, because the view may be gone
  // when the frames have passed.
  Hux::Coroutines::WaitFrames(kFramesOfCelebration,
                              [a = lockedScreen, b = unlockedScreen] { Show(a, b, /*isUnlocked=*/true); });
}
