/*
 * Draws a sacred site's owner on the strategy map as a badge with the alliance's tag below it.
 * Render builds both from the entity, and ComponentDidMount shrinks the result and creates the
 * position helper. From then on Tick moves the whole object to the site's current position in
 * every late update and after each change of properties.
 */
#include "client/world/sacred-sites/StrategySacredSitePipOverlay.h"

#include "client/social/alliance/AllianceBadgeView.h"
#include "client/ui/view/Updaters.h"
#include "client/world/map/PathUtils.h"

using engine::Vector3;
using ReactiveViewLayer::ElementPtr;

ElementPtr StrategySacredSitePipOverlay::Render() {
  constexpr int kBadgeWidth = 64;
  const auto& site = *props->entityData;
  auto root = GetComponentRoot();
  root->Add(AllianceBadgeView::Element({.badgeId = site.allianceBadge, .width = kBadgeWidth}));
  const auto name =
      root->Add(Group("NameGroup"))
          ->Add(Prefab(
              "NameOverlay", "UI/SharedComponents/Widgets/ui_nameOverlay_01_pre",
              GOP().SetActive(!site.allianceTag.empty()).SetLocalScale(Vector3(2)).SetLocalPosition({0, -80, 0})));
  // The badge added above already shows the alliance, so the icon inside the name's prefab is
  // turned off.
  name->Add(Bind("AllianceIcon", GOP().SetActive(false)));
  // An empty tag still produces "[]", but the plate around it is inactive then.
  name->Add(Bind("Name", GOP().SetLocalPosition({0, 0, 0}).SetLabelText("[" + site.allianceTag + "]")));
  return root;
}

void StrategySacredSitePipOverlay::ComponentDidMount() {
  // Halves everything in the overlay: the badge's width of 64 counts as 32, the plate's scale of 2
  // as 1, and its offset of -80 as -40.
  refGameObject->SetLocalScale(Vector3(0.5f));
  uiHelper.emplace(*worldCamera, *uiCamera, Hux::Function<Vector3>([] { return Vector3(0); }), refGameObject->Parent());
  refGameObject->GetOrAdd<ReactiveViewLayer::GenericUpdater>().onLateUpdate = {this,
                                                                               &StrategySacredSitePipOverlay::Tick};
  // Needs the helper created above, and places the badge before the first late update.
  Tick();
}

void StrategySacredSitePipOverlay::Tick() {
  if (!uiHelper || !refGameObject) return;
  uiHelper->SetPosition(*refGameObject, PathUtils::CalcCurrentWorldPosition(**continentContext, *props->entityData));
}
