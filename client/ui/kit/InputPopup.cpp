/*
 * Opens a window with a text field and reports the entered text or a cancellation. Show packs the
 * texts and callbacks into the window's init data, and SetupWindow copies them and connects the
 * controls. Both ways out go through a check of the window's state, so at most one callback runs.
 */
#include "client/ui/kit/InputPopup.h"

#include "client/core/runtime/Util.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/NotifyAll.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(InputPopup, Hux::Window);

void InputPopup::Show(const std::string& title, const std::string& startingText,
                      const Hux::Action<const std::string&>& onConfirm, const Hux::Action<>& onCancel) {
  const auto init = std::make_shared<Hux::WindowInitInfo>();
  init->data = InitData{title, startingText, onConfirm, onCancel};
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Modal(), "InputPopup", init);
}

void InputPopup::SetupWindow() {
  Window::SetupWindow();
  data_ = Window::InitData<InitData>();
  titleLabel->SetText(data_.title);
  inputField->SetValue(data_.startingText);
  // Submitting the field and tapping the button share one handler, and the state check there
  // ignores whichever comes second.
  inputField->onSubmit += {this, &InputPopup::HandleConfirm};
  engine::SceneObject* outsideArea = Hux::Util::GetObjectExactMatch(&Owner(), "OffPanelTarget");
  toolkit::Listener::Get(*outsideArea).onClick += {this, &InputPopup::HandleClose};
  confirmButton->SetMode(CTAButton::Mode::OneLine);
  confirmButton->SetState("ID_UI_OK");
  confirmButton->SetOnClickCallback({this, &InputPopup::HandleConfirm});
}

void InputPopup::HandleClose(engine::SceneObject*) {
  if (GetState() != State::Open) return;  // already answered
  // Closing comes before the callback, so that the callback runs when this window has already left
  // the Open state.
  CloseWindow();
  engine::NotifyAll("InputPopup.onCancel", data_.onCancel);
}

void InputPopup::HandleConfirm() {
  if (GetState() != State::Open) return;
  CloseWindow();
  engine::NotifyAll("InputPopup.onConfirm", data_.onConfirm, inputField->Value());
}
