/*
 * Shows a marker with an icon that stands for a kind of reward and passes taps on to its owner.
 * Render finds the look of the marker in a constant table by its type.
 */
#include "client/modes-extra/ave/hud/AvEGuitarPick.h"

#include "engine/core/Enum.h"
#include "engine/core/Find.h"

namespace {

// The defaults cover the background and the glow, so a table row needs only a type and an icon
// unless it differs.
struct PickDisplayInfo {
  AvEPickType type;
  const char* iconSprite;
  const char* bgSprite = "ui_01_leaf_callout_02";
  bool shouldGlow = true;
};

// A new type of pick needs a row here, or Render logs an error for it.
constexpr PickDisplayInfo sPickDisplayInfos[] = {
    {AvEPickType::ClearRewardOptions, "ui_01_icn_troops_01"},
    {AvEPickType::ClearClaimableReward, "ui_01_icn_goals"},
    {AvEPickType::ClearRewardAllUnitsBuff, "ui_01_icn_stat_troop_01"},
    {AvEPickType::ClearRewardTowerBuff, "ui_01_icn_stat_upgrade_01"},
    {AvEPickType::CrateWithActionPoints, "ui_01_icn_stat_energy_01"},
    {AvEPickType::CrateWithTroopUnlocks, "ui_01_icn_troops_01"},
    {AvEPickType::CrateRewardOptions, "ui_01_icn_troops_01"},
};

}  // namespace

ReactiveViewLayer::ElementPtr AvEGuitarPick::Render() {
  auto root = GetComponentRoot();
  auto pick = root->Add(Prefab("AvEGuitarPick", "UI/SharedComponents/AvE/AvEGuitarPick", {}, Flags::PooledUI));
  const auto* info = engine::Find(sPickDisplayInfos, props->type, &PickDisplayInfo::type);
  // The prefab has already been added at this point, but its button gets no click handler or
  // sprites.
  if (!info) {
    engine::log::Error("No display info found for: {}", engine::EnumName(props->type));
    return root;
  }
  auto button = pick->Add(Bind("Button", GOP().SetOnClick(this, &AvEGuitarPick::OnClick)));
  button->Add(Bind("PickBackground", GOP().SetSpriteName(info->bgSprite)));
  button->Add(Bind("PickIcon", GOP().SetSpriteName(info->iconSprite)));
  button->Add(Bind("GlowBorderVfx", GOP().SetIsRendering(info->shouldGlow)));
  return root;
}

void AvEGuitarPick::OnClick() {
  // The owner may leave the action empty, and a tap then does nothing.
  if (props->onClick) props->onClick();
}
