/*
 * Limits how many glyphs the label shows, and raises the limit each frame until the text is
 * complete. The fractional count survives disabling, which just lifts the limit, so OnEnable can
 * restore it.
 */
#include "toolkit/text/TypewriterEffect.h"

#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/text/Label.h"

namespace toolkit {

REGISTER_CLASS(TypewriterEffect, engine::Component);

void TypewriterEffect::ShowGlyphs(int count) {
  if (auto* label = Owner().Get<Label>()) label->ShowGlyphs(count);
}

void TypewriterEffect::OnCreate() {
  ResetToBeginning();
  // This must follow the reset, which clears the flag.
  awaitsText_ = true;
}

void TypewriterEffect::ResetToBeginning() {
  awaitsText_ = false;
  isTyping_ = true;
  visibleGlyphs_ = 0;
  ShowGlyphs(0);
}

void TypewriterEffect::Finish() {
  if (!isTyping_) return;
  // Typing ends before the callbacks run, so one of them can call ResetToBeginning for another
  // text.
  isTyping_ = false;
  ShowGlyphs(INT_MAX);
  engine::NotifyAll([this] { return "TypewriterEffect.onFinished of " + ObjectName(); }, onFinished);
}

void TypewriterEffect::OnEnable() {
  if (isTyping_) ShowGlyphs(static_cast<int>(visibleGlyphs_));
}

void TypewriterEffect::OnDisable() { ShowGlyphs(INT_MAX); }

void TypewriterEffect::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(charsPerSecond, onFinished, isTyping_, awaitsText_, visibleGlyphs_);
  initialState.Add([this] { ShowGlyphs(isTyping_ ? static_cast<int>(visibleGlyphs_) : INT_MAX); });
}

void TypewriterEffect::OnUpdate() {
  if (!isTyping_) return;
  auto* label = Owner().Get<Label>();
  if (awaitsText_ && label && label->GlyphCount() == 0) return;
  awaitsText_ = false;
  // At 30 characters per second and 60 frames per second, this adds 0.5, so a glyph appears every
  // second frame. Scaled game time has no influence.
  visibleGlyphs_ += engine::time::UnscaledFrameTime() * static_cast<float>(charsPerSecond);
  if (!label || visibleGlyphs_ >= static_cast<float>(label->GlyphCount())) return Finish();
  label->ShowGlyphs(static_cast<int>(visibleGlyphs_));
}

}  // namespace toolkit
