/*
 * Keeps a label with the hex at the center of the view. The tick handler stores that hex in
 * lastHexPos and requests a new rendering only if it has changed, so a resting camera costs no
 * redraw. Render reads just the stored value.
 */
#include "client/social/bookmarks/BookmarkWorldUI.h"

#include "client/fx/AudioClick.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/world/map/BehindSelection.h"
#include "client/world/map/JumpToWorldPositionView.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/Format.h"
#include "engine/core/SetIfChanged.h"

ReactiveViewLayer::ElementPtr BookmarkWorldUI::Render() {
  constexpr float kAboveEdge = 124;
  // Until a tick has delivered a valid hex, the label stays empty.
  const bool isKnown = lastHexPos != HexPos::Invalid;
  auto root = GetComponentRoot();
  auto widget = root->Add(Prefab(
      "BookmarkWorldUIWidget", "UI/SharedComponents/Widgets/BookmarkWorldUI",
      GOP().SetActive(props->visible).SetLocalPosition({0, ScreenRatioManager::Instance().Bottom() + kAboveEdge, 0})));
  widget->Add(
      Bind("HexPosLabel", GOP()
                              .SetLabelText(isKnown ? engine::Format("{0},{1}", lastHexPos.q, lastHexPos.r) : "")
                              .SetOnClick(this, &BookmarkWorldUI::OnTapped)));
  return root;
}

void BookmarkWorldUI::ComponentDidMount() {
  Listen(NoxTimeManager::Instance().OnHuxTick, &BookmarkWorldUI::OncePerSecond);
  // Called by hand so that the panel gets its depth at mounting too, not just after the first
  // update.
  ComponentDidUpdate();
}

void BookmarkWorldUI::ComponentDidUpdate() {
  if (panel) PutBehindSelection(*panel);
}

void BookmarkWorldUI::OncePerSecond() {
  const HexPos center = WorldViewUtils::GetViewedHexPosition();
  if (engine::SetIfChanged(lastHexPos, center)) MarkDirty();
}

void BookmarkWorldUI::OnTapped() {
  // Read anew because lastHexPos can be one tick old while the map is moving.
  const HexPos center = WorldViewUtils::GetViewedHexPosition();
  if (FeatureBlockerManager::Instance().IsElementDisabled(GameElement::BOOKMARKS) || center == HexPos::Invalid) return;
  AudioClick::Play();
  JumpToWorldPositionView::Open({.InitX = center.q, .InitY = center.r});
}
