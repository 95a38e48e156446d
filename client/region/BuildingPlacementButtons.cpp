/*
 * Places the confirm and cancel buttons over the ghost of a building and passes their clicks to
 * the RegionManager. The ghost's position comes from the BuildingStore and its config id from the
 * props. Mounting finds the widgets and connects them; after that, UpdateFollowTarget runs from
 * the updater and after each change of the view, moving the buttons and refreshing which of them
 * are enabled.
 */
#include "client/region/BuildingPlacementButtons.h"

#include "client/core/runtime/Util.h"
#include "client/fx/AudioClick.h"
#include "client/region/BuildingStore.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/RegionManager.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIFollowTarget.h"
#include "client/ui/view/Updaters.h"
#include "client/world/camera/MainGameCamera.h"
#include "toolkit/controls/Button.h"
#include "toolkit/input/Listener.h"
#include "toolkit/motion/Tweens.h"

static bool CanCancelPlacement() {
  return FeatureBlockerManager::Instance().IsElementEnabled(GameElement::CANCEL_BUILDING_PLACEMENT);
}

// Returns null if the rules no longer have the building.
static const BuildingConfig* ConfigOf(const BuildingPlacementProps& props) {
  return RulesFacade::Instance().GetBuildingConfig(props.buildingConfigId, /*allowInvalid=*/true);
}

static void ShowEnabled(const engine::Ref<toolkit::Widget>& button, const engine::Ref<toolkit::Widget>& sprite,
                        bool enabled) {
  // Button and sprite are handled separately, so a layout that lacks one of them still gets the
  // other updated.
  if (auto* component = button ? button->Owner().Get<toolkit::Button>() : nullptr) component->SetEnabled(enabled);
  if (sprite) sprite->SetColor(enabled ? StyleGuide::buttonContentEnabled() : StyleGuide::buttonContentDisabled());
}

void BuildingPlacementButtons::ComponentDidMount() {
  using Hux::Util::FindComponentUnder;
  okButton = FindComponentUnder<toolkit::Widget>(refGameObject, "OKButton");
  okSprite = FindComponentUnder<toolkit::Widget>(refGameObject, "OKSprite");
  cancelButton = FindComponentUnder<toolkit::Widget>(refGameObject, "CancelButton");
  // Searches only below the cancel button, since a name as plain as "Sprite" could match another
  // widget under the root.
  cancelSprite = cancelButton ? FindComponentUnder<toolkit::Widget>(&cancelButton->Owner(), "Sprite") : nullptr;
  const auto listen = [&](const auto& button, auto method) {
    if (button) toolkit::Listener::Get(button->Owner()).onClick = AudioClick::Add({this, method});
  };
  listen(okButton, &BuildingPlacementButtons::OnPlacement);
  listen(cancelButton, &BuildingPlacementButtons::CancelPlacement);
  // Must agree with the initial bEncroaching, which is false: UpdateFollowTarget touches this
  // button only when that value changes.
  ShowEnabled(okButton, okSprite, /*enabled=*/true);

  if (auto* widget = refGameObject->Get<toolkit::Widget>()) {
    widget->SetAlpha(0);
    toolkit::AlphaTween::Begin(*refGameObject, StyleGuide::QUICK_FADE_DURATION, 1);
  }
  auto& follower = refGameObject->GetOrAdd<UIFollowWorldTarget>();
  const auto* camera = MainGameCamera::Instance();
  follower.mainCamera = camera ? camera->Camera() : nullptr;
  if (auto* region = RegionManager::Instance()) follower.uiCamera = region->GUICamera();
  refGameObject->GetOrAdd<ReactiveViewLayer::GenericUpdater>().onUpdate = {
      this, &BuildingPlacementButtons::UpdateFollowTarget};
  // Sets the target at once rather than waiting for the first update.
  UpdateFollowTarget();
}

void BuildingPlacementButtons::UpdateFollowTarget() {
  constexpr float kHeight = 9;
  const BuildingConfig* config = ConfigOf(*props);
  if (!config || !refGameObject) return;
  const RegionPos pos = BuildingStore::Instance().GetState()->ghostedBuildingPos;
  refGameObject->GetOrAdd<UIFollowWorldTarget>().targetPosition =
      RegionViewUtils::MapPositionForBuilding(*config, pos) + engine::Vector3(0, kHeight, 0);
  // Checks the ground only after the ghost has moved. The start value {-1, -1} differs from any
  // other position, so the first call normally runs the check.
  if (prevGhostPos != pos) {
    prevGhostPos = pos;
    // Stores the new result and yields the old one. If it goes from false to true, the button is
    // disabled; from true to true, nothing is touched.
    const bool wasEncroaching = std::exchange(bEncroaching, IsEncroaching());
    if (bEncroaching != wasEncroaching) ShowEnabled(okButton, okSprite, !bEncroaching);
  }
  // Refreshed on every call, because the tutorial can block or release cancelling while the ghost
  // stands still.
  ShowEnabled(cancelButton, cancelSprite, CanCancelPlacement());
}

bool BuildingPlacementButtons::IsEncroaching() const {
  const BuildingConfig* config = ConfigOf(*props);
  // A building without a row counts as encroaching, so it can't be placed.
  return !config ||
         RegionViewUtils::IsBuildingEncroaching(*config, BuildingStore::Instance().GetState()->ghostedBuildingPos);
}

void BuildingPlacementButtons::OnPlacement(engine::SceneObject*) {
  auto* region = RegionManager::Instance();
  // Checks again instead of reading bEncroaching, which dates from the ghost's last move; the
  // surroundings may have changed since then.
  if (region && !IsEncroaching()) region->ConfirmBuildingMove();
}

void BuildingPlacementButtons::CancelPlacement(engine::SceneObject*) {
  auto* region = RegionManager::Instance();
  if (region && CanCancelPlacement()) region->CancelBuildingMode();
}
