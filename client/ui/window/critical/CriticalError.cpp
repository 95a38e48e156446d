/*
 * Shows an error with the caller's texts and buttons, and reports how it was answered. Open packs
 * the content into an InitInfo, from which SetupWindow fills the template. A click reaches
 * OnPressed, which closes the window with a PressedButton as closing data. When the Closed event
 * fires, GetPressedButtonIndex turns that data into the index for the callback.
 */
#include "client/ui/window/critical/CriticalError.h"

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/SafeAction.h"
#include "client/ui/widgets/layout/AlignUIElements.h"
#include "client/ui/widgets/UIUtils.h"
#include "client/ui/window/focus/UIControlGraph.h"
#include "client/ui/window/layers/WindowLayerManager.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "toolkit/input/Listener.h"
#include "toolkit/text/Label.h"

namespace Hux {

using engine::SceneObject;

REGISTER_CLASS(CriticalError, Window);

// The player's answer; `data` is the index of the pressed button. `window` tells whose answer it is, because the window
// below gets the same closing data, and may be another error.
struct PressedButton : WindowInitInfo {
  // Serves as an identity and is compared by address, not dereferenced.
  const WindowInfo* window = nullptr;
};

WindowInfoPtr CriticalError::Open(const std::string& title, const std::string& body, bool showCloseButton,
                                  const std::vector<std::string>& buttonLabels, const Action<int>& callback) {
  const auto info = std::make_shared<InitInfo>();
  info->sourceName = "CriticalError.Open";
  info->title = title;
  info->body = body;
  info->closeButton = showCloseButton;
  info->buttonLabels = buttonLabels;
  const auto* layer = UI::WindowLayerManager::Instance()->GetByName(CriticalErrorConfig.LayerName);
  const std::string name = CriticalErrorConfig.TemplateNameGetter();
  // Makes the source unique, so that two errors at the same time are both shown.
  if (WindowManager::Instance()->IsInStack(layer, name)) info->sourceName += " " + title + " " + body;
  // With one error open, "Oh" with the body "So has the harbor." gets the source
  // "CriticalError.Open Oh So has the harbor.". Opening it once more gives the same source, and so
  // the same window.
  const auto window = WindowManager::Instance()->Open(layer, name, info);
  // Open would ignore the callback if the same error is already open.
  if (callback) {
    // Added to the window itself, so callers that share one window each get the answer.
    window->AddListenerOnce(WindowInfo::Event::Closed,
                            [callback](const WindowInfoPtr& closed) { callback(GetPressedButtonIndex(closed)); });
  }
  return window;
}

int CriticalError::GetPressedButtonIndex(const WindowInfoPtr& windowInfo) {
  const WindowInitInfo* closing = windowInfo ? windowInfo->closingData.get() : nullptr;
  const auto* pressed = dynamic_cast<const PressedButton*>(closing);
  // A PressedButton that names another window is the answer to that window's error, so it counts
  // as no answer here. Closing data of other types passes, and its integer is reported.
  if (!closing || (pressed && pressed->window != windowInfo.get())) return CloseButtonIndex;
  const auto* index = closing->data.GetIf<std::int64_t>();
  return index ? static_cast<int>(*index) : CloseButtonIndex;
}

void CriticalError::SetupWindow() {
  Window::SetupWindow();
  const auto initInfo = Window::InitInfo<InitInfo>();
  // A copy, so that the defaults can stand in when the window was opened without data.
  const InitInfo info = initInfo ? *initInfo : GetDefaultInitInfo();
  UIUtils::SetLabelContents(&Owner(), "LabelTitle", info.title);
  UIUtils::SetLabelContents(&Owner(), "LabelBody", info.body);
  SetUpButtons(info.buttonLabels);
  if (SceneObject* close = Util::GetObjectExactMatch(&Owner(), "CloseButton")) {
    close->SetActive(info.closeButton);
    ListenTo(*close, CloseButtonIndex);
  }
  Coroutines::NextFrame({this, &CriticalError::DeferredReposition});
  // Comes after SetUpButtons, which has switched the spare buttons off by now. The links below are
  // generated last, when the buttons are in place.
  if (auto* aligner = Util::FindComponent<AlignUIElements>(&Owner(), "AlignButtons")) aligner->Reposition();
  if (const auto& graph = Info()->controlGraph) graph->AutoGenerateLinks();
}

void CriticalError::DeferredReposition() {
  const SceneObject* transition = Util::GetObjectExactMatch(&Owner(), "Transition");
  if (auto* aligner = transition ? transition->Get<AlignUIElements>() : nullptr) aligner->Reposition();
}

void CriticalError::SetUpButtons(const std::vector<std::string>& labels) {
  const auto buttons = Util::GetSortedChildren(Util::GetObjectExactMatch(&Owner(), "AlignButtons"), "Button");
  // Surplus labels are logged and dropped: with three labels and two buttons, the first two are
  // shown and the third answer cannot be given.
  if (labels.size() > buttons.size()) {
    engine::log::Error("{} has room for {} buttons, not for {}", ObjectName(), buttons.size(), labels.size());
  }
  for (std::size_t i = 0; i < buttons.size(); ++i) {
    // Label i goes to button i in sorted order. With two labels, "Button1" reports 0, "Button2"
    // reports 1, and "Button3" is hidden.
    buttons[i]->SetActive(i < labels.size());
    if (i >= labels.size()) continue;
    if (auto* label = Util::FindComponent<toolkit::Label>(buttons[i])) label->SetText(labels[i]);
    ListenTo(*buttons[i], static_cast<int>(i));
  }
}

void CriticalError::ListenTo(SceneObject& button, int index) {
  // The collider may sit on a child of the button, and then the listener has to go there. Without
  // a collider it goes on the button itself.
  const auto* collider = Util::FindComponent<engine::BoxCollider>(&button);
  toolkit::Listener::Get(collider ? collider->Owner() : button).onClick +=
      SafeAction::Wrap(this, [this, index](SceneObject*) { OnPressed(index); });
}

void CriticalError::OnPressed(int index) {
  if (GetState() != State::Open) return;  // it is closing already
  // Closes without a PressedButton, which GetPressedButtonIndex reports as CloseButtonIndex.
  if (index == CloseButtonIndex) return CloseWindow();
  const auto pressed = std::make_shared<PressedButton>();
  pressed->sourceName = Info()->name;
  pressed->data = index;
  pressed->window = Info().get();
  CloseWindow(pressed);
}

}  // namespace Hux
