#include "toolkit/text/TypewriterEffect.h"

#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/text/Label.h"

namespace toolkit {

REGISTER_CLASS(TypewriterEffect, engine::Component);

void TypewriterEffect::ShowLetters(int count) {
  if (auto* label = Owner().Get<Label>()) label->ShowLetters(count);
}

void TypewriterEffect::OnCreate() {
  ResetToBeginning();
  awaitsText_ = true;
}

void TypewriterEffect::ResetToBeginning() {
  awaitsText_ = false;
  isTyping_ = true;
  letters_ = 0;
  ShowLetters(0);
}

void TypewriterEffect::Finish() {
  if (!isTyping_) return;
  isTyping_ = false;
  ShowLetters(INT_MAX);
  engine::NotifyAll([this] { return "TypewriterEffect.onFinished of " + ObjectName(); }, onFinished);
}

void TypewriterEffect::OnEnable() {
  if (isTyping_) ShowLetters(static_cast<int>(letters_));
}

void TypewriterEffect::OnDisable() { ShowLetters(INT_MAX); }

void TypewriterEffect::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(charsPerSecond, onFinished, isTyping_, awaitsText_, letters_);
  initialState.Add([this] { ShowLetters(isTyping_ ? static_cast<int>(letters_) : INT_MAX); });
}

void TypewriterEffect::OnUpdate() {
  if (!isTyping_) return;
  auto* label = Owner().Get<Label>();
  if (awaitsText_ && label && label->LetterCount() == 0) return;
  awaitsText_ = false;
  letters_ += engine::time::UnscaledFrameTime() * static_cast<float>(charsPerSecond);
  if (!label || letters_ >= static_cast<float>(label->LetterCount())) return Finish();
  label->ShowLetters(static_cast<int>(letters_));
}

}  // namespace toolkit
