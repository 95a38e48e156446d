/*
 * Forwards each call to the keyboard that was opened last, which is kept in one shared pointer, so
 * callers need no handle of their own. The first Open also creates an object that outlives scene
 * changes and hides the keyboard on a pause. Before that, Hide and SetText do nothing and text()
 * is empty.
 */
#include "client/ui/kit/ChatKeyboard.h"

#include "engine/scene/SceneObject.h"

using Keyboard = engine::OnScreenKeyboard;

namespace {

std::shared_ptr<Keyboard> keyboard;  // the latest one; null if none was opened yet

struct HidesOnPause : engine::Component {
  void OnPause(bool paused) override {
    if (paused) ChatKeyboard::Hide();
  }
};
engine::Ref<HidesOnPause> guard;

}  // namespace

REGISTER_CLASS(HidesOnPause, engine::Component);

std::shared_ptr<Keyboard> ChatKeyboard::Open(std::string text, Layout layout) {
  keyboard = Keyboard::Open(std::move(text), {.layout = layout, .isMultiLine = true, .isAlert = true});
  // One guard serves later keyboards too, because it calls Hide, which closes whichever is the
  // latest.
  if (guard) return keyboard;
  engine::SceneObject* object = engine::SceneObject::Create("ChatKeyboard");
  object->KeepAcrossScenes();
  guard = object->Add<HidesOnPause>();
  return keyboard;
}

void ChatKeyboard::Hide() {
  if (keyboard) keyboard->Close();
}

std::string ChatKeyboard::text() { return keyboard ? keyboard->Text() : std::string(); }

void ChatKeyboard::SetText(std::string text) {
  if (keyboard) keyboard->SetText(std::move(text));
}

ChatKeyboard::Status ChatKeyboard::status() { return keyboard ? keyboard->GetStatus() : Status::Cancelled; }
