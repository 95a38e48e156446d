#include "client/world/map/CommanderIconOverlay.h"

#include "client/fx/AudioClick.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/map/SelectionActions.h"

ReactiveViewLayer::ElementPtr CommanderIconOverlay::Render() {
  const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(props->commanderId);
  const std::string picture =
      commander ? PlayerFaction::IconTexturePathForFaction(commander->faction, commander->radialSpriteName) : "";
  auto root = GetComponentRoot();
  root->Add(Prefab("Panel", "UI/SharedComponents/Widgets/ui_armyIcon_01_pre",
                   GOP().SetOnClick(this, &CommanderIconOverlay::OnClicked).SetColliderEnabled(true), Flags::PooledUI))
      ->Add(Bind("CommanderIcon", GOP().SetTexturePath(picture)));
  return root;
}

void CommanderIconOverlay::OnClicked() {
  AudioClick::Play();
  ReactiveViewLayer::Dispatcher::Dispatch(SelectAndCenterOnHex{props->hexPos});
}
