/*
 * Builds a window of icon buttons and reports the choice through a callback. Open passes the data
 * along, SetupWindow reads it back and fills the rows, and a tap on a cell stores its index before
 * Finish reports it and closes the window. The close button goes straight to Finish, so the
 * callback then gets -1.
 */
#include "client/social/IconMenu.h"

#include <fmt/format.h>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/widgets/UITextureRef.h"
#include "engine/core/NotifyAll.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(IconMenu, Hux::Window);

using engine::SceneObject;

void IconMenu::Open(const InitInfo& info) { Show(QueltWindowLayer::Modal(), "IconMenu", info, ""); }

void IconMenu::SetupWindow() {
  constexpr std::size_t kPerRow = 6;
  Window::SetupWindow();
  initInfo = InitData<InitInfo>();
  toolkit::Listener::Get(*closeButton).onClick += [this](SceneObject*) { Finish(); };
  // With 8 icons, rows start at 0 and 6, and the second row hides its last four cells. An empty
  // list makes no rows.
  for (std::size_t first = 0; first < initInfo.iconList.size(); first += kPerRow) {
    const SceneObject* row = Hux::Util::AddChild(&grid->Owner(), BundleManager::Load("UI/Modals/IconMenuRow"));
    for (std::size_t i = 0; i < kPerRow; ++i) SetUpCell(*row->Find(fmt::format("IconCell{}", i + 1)), first + i);
  }
  grid->Reposition();
  scroll->ResetPosition();
}

void IconMenu::SetUpCell(SceneObject& cell, std::size_t index) {
  const bool hasIcon = index < initInfo.iconList.size();
  cell.SetActive(hasIcon);
  if (!hasIcon) return;
  cell.SetName(std::to_string(index));
  auto* icon = cell.Find("Background")->Get<Hux::UITextureRef>();
  icon->SetBaseTexturePath(initInfo.iconList[index]);
  if (index < initInfo.iconColors.size() && initInfo.iconColors[index].a > 0) {
    icon->SetColor(initInfo.iconColors[index]);
  }
  toolkit::Listener::Get(cell).onClick += [this, index](SceneObject*) {
    selectedIcon = static_cast<int>(index);
    Finish();
  };
}

void IconMenu::Finish() {
  if (GetState() != State::Open) return;  // for example, after a second tap
  engine::NotifyAll("IconMenu.confirmationCallback", initInfo.confirmationCallback, selectedIcon);
  CloseWindow();
}
