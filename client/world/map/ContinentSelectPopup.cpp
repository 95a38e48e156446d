/*
 * Shows a popup with one button per continent and passes the id of the tapped one to the callback
 * given to Show. The window is opened by its registered name, so the callback travels in the init
 * data and is read back only when a choice is made. SetupWindow finds the grid and requests the
 * list; the reply reaches RefreshUI, which builds the buttons, and a tap ends in SelectContinent.
 */
#include "client/world/map/ContinentSelectPopup.h"

#include "client/core/runtime/SafeAction.h"
#include "client/core/runtime/Util.h"
#include "client/sdk/hub/Hub.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/widgets/UIUtils.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/NotifyAll.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(ContinentSelectPopup, Hux::Window);

void ContinentSelectPopup::Show(const Hux::Action<const std::string&>& onConfirm) {
  auto info = std::make_shared<Hux::WindowInitInfo>();
  info->data = InitData{onConfirm};
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), "ContinentSelectPopup", info);
}

void ContinentSelectPopup::SetupWindow() {
  Window::SetupWindow();
  buttonGrid = Hux::Util::FindComponentUnder<toolkit::Grid>(&Owner(), "ButtonGridContainer");
  buttonScrollView = Hux::Util::FindComponentUnder<toolkit::ScrollView>(&Owner(), "ButtonGridContainer");
  buttonGrid->sorting = toolkit::Grid::Sorting::Alphabetic;
  // The grid is filled only by the reply to this request, so even the AUTO button appears no
  // earlier than the list.
  if (auto* world = Hux::Zentro::Hub::Find<WorldManager>()) {
    world->GetContinentList({this, &ContinentSelectPopup::RefreshUI});
  }
}

void ContinentSelectPopup::RefreshUI(const std::vector<std::string>& continentIds) {
  // Old buttons go first, so another reply replaces the list instead of adding duplicates to it.
  DestroyGridItems();
  CreateGridItems(continentIds);
  buttonGrid->Reposition();
  buttonScrollView->ResetPosition();
}

void ContinentSelectPopup::DestroyGridItems() {
  for (SceneObject* button : buttonGrid->GetChildList()) Hux::Util::Destroy(button);
}

void ContinentSelectPopup::CreateGridItems(const std::vector<std::string>& continentIds) {
  CreateMenuItem("AUTO", "auto");
  for (const std::string& id : continentIds) CreateMenuItem(id, id);
}

void ContinentSelectPopup::CreateMenuItem(const std::string& name, const std::string& continentId) {
  SceneObject* button = Hux::Util::AddChild(&buttonGrid->Owner(), buttonPrefab);
  button->SetName(name);
  Hux::UIUtils::SetLabelContents(button, "Label", name);
  // The id is captured by value because the reference parameter is gone by the time of a tap.
  toolkit::Listener::Get(*button).onClick +=
      Hux::SafeAction::Wrap(this, [this, continentId](SceneObject*) { SelectContinent(continentId); });
}

void ContinentSelectPopup::SelectContinent(const std::string& continentId) {
  if (GetState() != State::Open) return;  // already answered
  // The callback is copied out before the window closes, so the notification below does not depend
  // on init data that belongs to a closed window.
  const auto onConfirm = Window::InitData<InitData>().onConfirm;
  CloseWindow();
  engine::NotifyAll("ContinentSelectPopup.onConfirm", onConfirm, continentId);
}
