/*
 * Shows a scrolling list of animation names beside the selected model and turns a tap on one into
 * an action that carries the matching entity state. ZooEntityHUD renders the menu while a model is
 * selected, and ComponentDidMount then fills it through AddItem. AddItem stores each item's name
 * as the name of the clickable background object. OnClickItem reads it back from there and lets
 * InfoFor translate it, so the names in both places must match exactly.
 */
#include "client/devtools/zoo/ZooAnimationMenu.h"

#include <map>
#include <stdexcept>

#include "client/assets/Assets.h"
#include "client/core/runtime/Util.h"
#include "client/devtools/zoo/ZooEntity.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Find.h"
#include "engine/core/Screen.h"
#include "toolkit/input/Listener.h"
#include "toolkit/sprites/Sprite.h"

using engine::SceneObject;
using engine::Vector3;
using ReactiveViewLayer::ElementPtr;

REGISTER_CLASS(ZooAnimationMenuItem, engine::Component);

ElementPtr ZooEntityHUD::Render() {
  auto root = GetComponentRoot();
  if (props->localState->SelectedEntity()) {
    root->Add(
        Element<ZooAnimationMenu>("ZooAnimationMenu", {.itemList = {"Idle", "Move", "Cheer", "Deploy", "Turn Left",
                                                                    "Turn Right", "Glide", "Attack", "Channel", "Dead"},
                                                       .localState = props->localState}));
  }
  return root;
}

// ---- The menu

ElementPtr ZooAnimationMenu::Render() { return Prefab("ZooAnimationMenu", "Prefabs/Zoo/UI/ZooAnimationMenu"); }

void ZooAnimationMenu::ComponentDidMount() {
  scrollView = Hux::Util::FindComponentUnder<toolkit::ScrollView>(refGameObject, "ScrollView");
  grid = Hux::Util::FindComponentUnder<toolkit::Grid>(refGameObject, "ContentGrid");
  entityName = Hux::Util::FindComponentUnder<toolkit::Label>(refGameObject, "EntityName");
  // The code below uses all three parts without further checks.
  if (!scrollView || !grid || !entityName) throw std::runtime_error("the menu of animations lacks a part");
  // The provider captures the shared state and the cameras by value, not the menu itself. It asks
  // for the selection at each call, so the menu moves to the next model without being mounted
  // again.
  refGameObject->GetOrAdd<ReactiveViewLayer::PositionUpdater>().SetPositionProvider(
      [state = props->localState, world = *worldCamera, ui = *uiCamera] {
        return PositionBeside(state->SelectedEntity(), world.Get(), ui.Get());
      },
      ReactiveViewLayer::PositionUpdaterOptions::ForceZeroLocalZ);
  while (grid->Owner().ChildCount() > 0) engine::DestroyNow(grid->Owner().Child(0));
  const SceneObject* selectedEntity = props->localState->SelectedEntity();
  if (const auto* model = selectedEntity ? selectedEntity->Get<ZooEntity>() : nullptr)
    entityName->SetText(model->entityName);
  // The children that the grid had before were destroyed above, so it ends up with just the items
  // from the properties.
  for (const std::string& itemId : props->itemList) AddItem(itemId);
  grid->SetEnabled(true);
  grid->Reposition();
  scrollView->ResetPosition();
}

Vector3 ZooAnimationMenu::PositionBeside(const SceneObject* model, const engine::Camera* world,
                                         const engine::Camera* ui) {
  // Falls back to the origin while there is no selection or a camera is missing.
  if (!model || !world || !ui) return Vector3(0);
  // The sideways shift is made in pixels, so it doesn't depend on how far away the model is. On a
  // screen 1000 pixels wide, a model at x = 400 gets its menu at x = 700, at the same height.
  const Vector3 screenPosition = world->WorldToScreen(model->Position());
  return ui->ScreenToWorld(
      {screenPosition.x + 0.3f * static_cast<float>(engine::screen::Width()), screenPosition.y, 0});
}

void ZooAnimationMenu::AddItem(const std::string& itemId) {
  SceneObject* row =
      Hux::Util::AddChild(&grid->Owner(), Hux::Assets::Load<SceneObject>("Prefabs/Zoo/UI/ZooAnimationMenuRow"));
  SceneObject* cell = row ? Hux::Util::GetObjectExactMatch(row, "ZAMenuCell1") : nullptr;
  if (!cell) throw std::runtime_error("a row of the menu of animations has no cell");
  cell->Add<ZooAnimationMenuItem>()->InitItem(itemId);
  auto* background = Hux::Util::FindComponentUnder<toolkit::Sprite>(cell, "Background");
  // Without a background the row still shows its name but can't be tapped.
  if (!background) return;
  // The handler is static and keeps no reference to this menu; the name set on the next line is
  // all it needs.
  toolkit::Listener::Get(background->Owner()).onClick += &ZooAnimationMenu::OnClickItem;
  background->Owner().SetName(itemId);
}

void ZooAnimationMenuItem::InitItem(const std::string& itemId) {
  if (auto* name = Hux::Util::FindComponentUnder<toolkit::Label>(&Owner(), "Name")) name->SetText(itemId);
}

void ZooAnimationMenu::OnClickItem(SceneObject* cell) {
  ReactiveViewLayer::Dispatcher::Dispatch(ZooAnimationMenuItemTapped{InfoFor(cell->Name())});
}

WylCombatSim::EntityInfo ZooAnimationMenu::InfoFor(std::string_view itemId) {
  using namespace SimBridge;
  // The keys are views of string literals, which live as long as the program, so this static map
  // can keep them.
  static const std::map<std::string_view, eEntityFlags> kFlags = {{"Move", kEF_Moving},
                                                                  {"Cheer", kEF_Cheering},
                                                                  {"Deploy", kEF_Deploying},
                                                                  {"Turn Left", kEF_TurningLeft},
                                                                  {"Turn Right", kEF_TurningRight},
                                                                  {"Glide", kEF_Gliding},
                                                                  {"Dead", kEF_Dead}};
  WylCombatSim::EntityInfo info{};
  // Health is 1 for each item, even for "Dead", which is expressed by its flag alone.
  info.health = 1;
  // The enum holds bit positions, not masks, hence the shift: position 3 becomes 8.
  if (const eEntityFlags* flag = engine::FindByKey(kFlags, itemId)) info.flags = 1 << *flag;
  // Attacking is a state of its own rather than a flag, so the flags stay 0 here.
  if (itemId == "Attack") info.attackState = kEAS_PreFire;
  return info;
}
