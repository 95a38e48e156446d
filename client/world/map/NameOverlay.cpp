/*
 * Pins a label to a map position, with the name and badge of an alliance, or a player's name if
 * there is no alliance. CreateElement covers alliance homes and leaves the player's name unset,
 * while Render picks the text and adds no panel as long as there is none.
 */
#include "client/world/map/NameOverlay.h"

#include "client/social/alliance/AllianceBadgeView.h"
#include "client/world/data/HexGrid.h"

using ReactiveViewLayer::ElementPtr;

ElementPtr NameOverlay::CreateElement(const WorldShared::EntityData& home) {
  NameOverlayProperties props;
  // The position is computed once and captured by value, so the callback does not depend on the
  // entity afterwards.
  props.getWorldPos = [position = HexGrid::HexToWorld(home.pos.next) + engine::Vector3(4, 20, 0)] { return position; };
  props.aid = home.aid;
  return Element<NameOverlay>(home.eid, std::move(props));
}

ElementPtr NameOverlay::Render() {
  ElementPtr root = GetComponentRoot();
  const bool hasAlliance = props->aid != 0;
  const std::string name =
      hasAlliance ? AllianceStore::Instance().GetAllianceName(props->aid, props->playerName) : props->playerName;
  if (name.empty()) return root;
  const ElementPtr panel =
      root->Add(Prefab("Panel", "UI/SharedComponents/Widgets/ui_nameOverlay_01_pre", {}, Flags::PooledUI));
  panel->Add(Bind("Name", GOP().SetLabelText(name)));
  const ElementPtr icon = panel->Add(Bind("AllianceIcon", GOP().SetActive(hasAlliance)));
  if (hasAlliance) icon->Add(AllianceBadgeView::Element({.aid = props->aid}));
  return root;
}
