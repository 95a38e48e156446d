/*
 * Builds the portrait of a commander with an optional level, and handles taps on it. Render looks
 * up the picture in the rules and fills a pooled prefab with it. OnClicked dispatches the hex from
 * the properties and leaves it to the receivers to change the selection.
 */
#include "client/world/map/CommanderIconOverlay.h"

#include "client/fx/AudioClick.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "client/world/map/SelectionActions.h"

ReactiveViewLayer::ElementPtr CommanderIconOverlay::Render() {
  // Null for an unknown id; the portrait is then built without a picture.
  const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(props->commanderId);
  const std::string picture =
      commander ? PlayerFaction::IconTexturePathForFaction(commander->faction, commander->radialSpriteName) : "";
  auto panel = GOP().SetLocalScale({props->scale, props->scale, 1});
  // While AtAvE() is true, no click handler is set, so the portrait is for display only.
  if (!ReactiveViewLayer::ViewStateTracker::Instance()->AtAvE()) {
    panel.SetOnClick(this, &CommanderIconOverlay::OnClicked).SetColliderEnabled(true);
  }
  auto root = GetComponentRoot();
  auto icon =
      root->Add(Prefab("ArmyGO", "UI/SharedComponents/Widgets/ui_armyIcon_01_pre", std::move(panel), Flags::PooledUI));
  icon->Add(Bind("CommanderIcon", GOP().SetTexturePath(picture)));
  // Level 0 still gets an indicator.
  if (props->level >= 0) {
    icon->Add(Bind("LevelContainer"))
        ->Add(Prefab("LevelIndicator", "UI/SharedComponents/UI01/LevelIndicator",
                     GOP().SetLocalScale(engine::Vector3(0.55f)), Flags::PooledUI))
        ->Add(Bind("Label", GOP().SetLabelText(WorldViewUtils::GetNumberString(props->level))));
  }
  return root;
}

void CommanderIconOverlay::OnClicked() {
  AudioClick::Play();
  ReactiveViewLayer::Dispatcher::Dispatch(SelectAndCenterOnHex{props->hexPos});
}
