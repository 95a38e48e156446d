/*
 * Shows a window with one button per template name and hands the chosen name to the callback that
 * was given to Show. The callback travels inside InitData, from which Choose reads it back.
 * SetupWindow builds the buttons, and a click on one leads to Choose, which closes the window
 * first and reports afterwards.
 */
#include "client/devtools/debug/UserTemplateSelectPopup.h"

#include "client/core/runtime/SafeAction.h"
#include "client/core/runtime/Util.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/widgets/UIUtils.h"
#include "engine/core/NotifyAll.h"
#include "toolkit/input/Listener.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/scroll/ScrollView.h"

REGISTER_CLASS(UserTemplateSelectPopup, Hux::Window);

static constexpr const char* kTemplates[] = {"Default",
                                             "Max",
                                             "SacredSite_1",
                                             "SacredSite_2",
                                             "SacredSite_3",
                                             "AvE_D0_F2P_Beginner",
                                             "AvE_D1_F2P_Beginner",
                                             "AvE_D2_F2P_Beginner",
                                             "AvE_D3_F2P_Beginner",
                                             "AvE_D4_F2P_Beginner",
                                             "AvE_D5_F2P_Beginner"};

void UserTemplateSelectPopup::Show(const Hux::Action<const std::string&>& onConfirm) {
  Window::Show(QueltWindowLayer::Popup(), "UserTemplateSelectPopup", InitData{onConfirm});
}

void UserTemplateSelectPopup::SetupWindow() {
  Window::SetupWindow();
  auto* grid = Hux::Util::FindComponentUnder<toolkit::Grid>(&Owner(), "ButtonGridContainer");
  // The order on screen comes from this sorting, not from the order of kTemplates.
  grid->sorting = toolkit::Grid::Sorting::Alphabetic;
  for (const std::string name : kTemplates) {
    engine::SceneObject* button = Hux::Util::AddChild(&grid->Owner(), buttonPrefab);
    button->SetName(name);
    Hux::UIUtils::SetLabelContents(button, "Label", name, /*localize=*/false);
    // The lambda holds its own copy of the name, because the loop variable is gone by the time of
    // the click.
    toolkit::Listener::Get(*button).onClick +=
        Hux::SafeAction::Wrap(this, [this, name](engine::SceneObject*) { Choose(name); });
  }
  // Layout and scroll position are set once, after the last button has been added.
  grid->Reposition();
  Hux::Util::FindComponentUnder<toolkit::ScrollView>(&Owner(), "ButtonGridContainer")->ResetPosition();
}

void UserTemplateSelectPopup::Choose(const std::string& name) {
  // A second click that arrives after CloseWindow must not run the callback again.
  if (GetState() != State::Open) return;  // already chosen
  // This is a copy, so the callback doesn't depend on the window's data after CloseWindow.
  const auto onConfirm = Window::InitData<InitData>().onConfirm;
  CloseWindow();
  engine::NotifyAll("UserTemplateSelectPopup.onConfirm", onConfirm, name);
}
