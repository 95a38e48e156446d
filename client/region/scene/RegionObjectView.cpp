/*
 * Places one object of the home base at its locator and opens an unlock popup when it is tapped
 * while still locked. The rules row named by the props drives both: rendering takes the template
 * and the locator from it, and the tap handler, registered between mount and unmount, compares its
 * unlock id with that of the action.
 */
#include "client/region/scene/RegionObjectView.h"

#include "client/fx/AudioManager.h"
#include "client/progression/unlocks/UnlockPopup.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/view/Dispatcher.h"

using ReactiveViewLayer::Dispatcher;

ReactiveViewLayer::ElementPtr RegionObjectView::Render() {
  auto root = GetComponentRoot();
  const RegionObjects* row = RulesFacade::Instance().GetRegionObjectsConfig(props->regionObjectId);
  if (!row) return root;
  const std::string& locator = LocatorOf(*row);
  const auto position = LocalBuildingUtils::GetLocatorPosition(locator);
  if (!position) {
    engine::log::Error("Failed to find region locator: {}", props->regionObjectId);
    return root;
  }
  // The name must equal the one given to `regionObj`, because that member finds the created object
  // by it.
  root->Add(
      Prefab("RegionObj", TemplateOf(*row),
             GOP().SetGlobalPosition(*position).SetGlobalRotation(LocalBuildingUtils::GetLocatorRotation(locator))));
  return root;
}

const std::string& RegionObjectView::LocatorOf(const RegionObjects& row) {
  return row.prefabLocatorId.empty() ? row.id : row.prefabLocatorId;
}

std::string RegionObjectView::TemplateOf(const RegionObjects& row) const { return row.prefab; }

void RegionObjectView::ComponentDidMount() {
  Dispatcher::RegisterHandler(this, &RegionObjectView::HandleUnlockObjectTapped);
  // Render adds no prefab when the row or its locator is missing, so there may be nothing to
  // store.
  if (regionObj) RegionGameObjectStore::Instance().Set(props->regionObjectId, regionObj.Get());
}

void RegionObjectView::ComponentWillUnmount() {
  Dispatcher::UnregisterHandler(this, &RegionObjectView::HandleUnlockObjectTapped);
}

void RegionObjectView::HandleUnlockObjectTapped(const UnlockObjectTapped& action) {
  if (!regionObj || FeatureBlockerManager::Instance().IsElementDisabled(GameElement::UNLOCKABLE)) return;
  const RegionObjects* row = RulesFacade::Instance().GetRegionObjectsConfig(props->regionObjectId);
  // The action carries only an unlock id, so each view must drop ids other than its own. A row
  // without an unlock id never reacts.
  if (!row || row->unlockId.empty() || row->unlockId != action.unlockId) return;
  if (LocalPlayerUtils::IsUnlocked(row->unlockId)) return;
  WylGameplay::AudioManager::Play("ui_generic_locked");
  UnlockPopup::Open(row->unlockId, {}, regionObj.Get());
}
