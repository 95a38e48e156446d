/*
 * Draws the energy as a row of pips built from two templates. SetPercent drives it: the value goes
 * through UpdateBar into the fill and alpha of the pips, then CheckPulse and CheckCursor start the
 * shine or a flash, whose cooldowns OnUpdate runs down. Initialize must come first, as it creates
 * the pips and has Reposition work out the pitch that the highlight is measured with.
 * HighlightRange marks a cost in advance, and PulseSpend flashes those pips when it is paid.
 */
#include "client/combat/hud/deploy/EnergyBar.h"

#include <fmt/format.h>

#include "client/core/runtime/Util.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "toolkit/motion/Tweens.h"

using engine::Vector3;
using toolkit::AlphaTween;
using toolkit::ColorTween;
using toolkit::PositionTween;
using toolkit::ScaleTween;
using toolkit::Sprite;
using toolkit::Tween;
using toolkit::Widget;

REGISTER_CLASS(EnergyBar, engine::Component);

static engine::Color WithAlpha(engine::Color color, float alpha) {
  color.a = alpha;
  return color;
}

// ---- Set-up

void EnergyBar::Initialize(int numPips, int width, int height) {
  width_ = width;
  height_ = height;
  percent_ = 0;
  cursorIndex_ = lastCursorIndex_ = 0;
  // These vectors hold plain pointers to children of PipContainer, so they are emptied along with
  // it. The loop below tests the child count, so each child must be gone at once; a deferred
  // destruction would never let it end.
  pips_.clear();
  spendPips_.clear();
  while (PipContainer->Owner().ChildCount() > 0) engine::DestroyNow(PipContainer->Owner().Child(0));
  SpendPulse->SetAlpha(0);
  StopPulse();
  // Reposition divides by the number of pips, so an empty bar stops here. UpdateBar and
  // CheckCursor also return early while there are no pips.
  if (numPips <= 0) return;

  const int depth = PipTemplate->Depth();
  const int pulseDepth = PulsePipTemplate->Depth();
  for (int i = 0; i < numPips; ++i) {
    pips_.push_back(AddPip(PipTemplate, fmt::format("Energy_Pip_{}", i), depth, AlphaEmpty));
  }
  for (int i = 0; i < numPips; ++i) {
    spendPips_.push_back(AddPip(PulsePipTemplate, fmt::format("Spend_Energy_Pip_{}", i), pulseDepth + 1, 0));
  }
  // The cursor lies one level behind the pips and its flash above all the spend pips. Both must
  // exist before Reposition, which sizes them like the pips.
  cursor_ = AddPip(PipTemplate, "Energy_Pip_Cursor", depth - 1, AlphaEmpty);
  cursorPulse_ = AddPip(PulsePipTemplate, "Energy_Pulse_Cursor", pulseDepth + 3, 0);
  Reposition();
  UpdateBar();
  ClearHighlight();
}

Sprite* EnergyBar::AddPip(const engine::Ref<Sprite>& source, const std::string& name, int depth, float alpha) {
  engine::SceneObject* pip = Hux::Util::AddChild(&PipContainer->Owner(), &source->Owner());
  pip->SetName(name);
  pip->SetActive(true);
  auto* sprite = pip->Get<Sprite>();
  sprite->SetDepth(depth);
  sprite->SetAlpha(alpha);
  return sprite;
}

void EnergyBar::Reposition() {
  const auto resize = [](const engine::Ref<Widget>& widget, int width, int height) {
    if (widget) widget->SetDimensions(width, height);
  };
  resize(Owner().Get<Widget>(), width_, height_);
  resize(PipContainer, width_, height_);
  resize(Background, width_, height_);
  resize(FullIndicator, width_ + 6, height_ + 6);
  resize(FullFrame, width_ + 6, height_ + 6);

  // With 10 pips, a width of 500 and a buffer of 2, the total is 498 and the pitch 49.8. A pip is
  // then 47 wide, and the first one is centered at 24.9 - 249 = -224.1, as positions count from
  // the middle of the bar.
  totalWidth_ = static_cast<float>(width_ - buffer);
  pitch_ = totalWidth_ / static_cast<float>(Count());
  pipHeight_ = static_cast<float>(height_ - 2 * buffer);
  const int width = static_cast<int>(pitch_) - buffer, height = static_cast<int>(pipHeight_);
  for (std::size_t i = 0; i < pips_.size(); ++i) {
    const Vector3 position(pitch_ * (0.5f + static_cast<float>(i)) - totalWidth_ * 0.5f, 0, 0);
    // Both vectors must have the same length, since one index serves the pip and the flash that
    // covers it.
    for (Sprite* pip : {pips_[i], spendPips_[i]}) {
      pip->SetDimensions(width, height);
      pip->Owner().SetLocalPosition(position);
    }
  }
  resize(cursor_.Get(), width, height);
  resize(cursorPulse_.Get(), width, height);
  resize(CursorCap, width, height);
  CursorCap->SetAlpha(0);
  PulseHighlight->SetHeight(height_ + 4);
  PulseSprite->SetHeight(height_ + 4);
}

// ---- Current energy

void EnergyBar::SetPercent(float percent) {
  percent = engine::Clamp01(percent);
  if (percent != percent_) {
    percent_ = percent;
    UpdateBar();
  }
  // These run even if the value is unchanged, because a pip that was completed during the cooldown
  // of the last flash still has to be noticed.
  CheckPulse();
  CheckCursor();
}

void EnergyBar::CheckPulse() {
  // The exact comparison works because SetPercent clamps the value, so a full bar is exactly 1.
  if (percent_ == 1) StartPulse();
}

// Splits the energy into whole pips and a rest. At 0.25 of 10 pips, 2.5 are filled: pips 0 and 1
// get AlphaFull, pip 2 is half filled with AlphaPartial, and the others are drawn whole with
// AlphaEmpty. At 1 the growing index is 10, which matches no pip, so all get AlphaFull and the
// cursor is hidden.
void EnergyBar::UpdateBar() {
  if (pips_.empty()) return;
  const float filledPips = percent_ * static_cast<float>(Count());
  const int growingPip = static_cast<int>(filledPips);
  cursorIndex_ = growingPip < Count() ? growingPip : kFull;
  for (int i = 0; i < Count(); ++i) {
    Sprite& pip = *pips_[i];
    pip.SetFillAmount(i == growingPip ? filledPips - static_cast<float>(growingPip) : 1);
    float alpha = AlphaEmpty;
    if (i < growingPip) alpha = AlphaFull;
    if (i == growingPip) alpha = AlphaPartial;
    pip.SetAlpha(alpha);
  }
  cursor_->SetRendering(cursorIndex_ != kFull);
  if (cursorIndex_ != kFull) {
    cursor_->Owner().SetLocalPosition(pips_[growingPip]->Owner().LocalPosition());
  }
  FullIndicator->SetRendering(percent_ >= 1);
}

// Flashes a pip that has just become complete.
void EnergyBar::CheckCursor() {
  // Returning during the cooldown leaves lastCursorIndex_ as it was, so the change is handled by a
  // later call instead of being lost.
  if (pips_.empty() || cursorIndex_ == lastCursorIndex_ || cursorPulseCooldown_ > 0) return;
  // kFull is -1 and would compare as less than any pip, so it is tested by itself. A bar that was
  // full can only have dropped, and its old index must not be used to look up a pip. If the cursor
  // jumps from 3 to 5, only pip 3 flashes.
  const bool isMore = cursorIndex_ == kFull || cursorIndex_ > lastCursorIndex_;
  if (isMore && lastCursorIndex_ != kFull) {
    cursorPulseCooldown_ = 0.5f;
    const Vector3 position = pips_[lastCursorIndex_]->Owner().LocalPosition();
    cursorPulse_->Owner().SetLocalPosition(position);
    CursorCap->Owner().SetLocalPosition(position);
    Flash(*cursorPulse_, /*seconds=*/0.25f, /*delay=*/0, /*fromHeight=*/1.75f, /*toHeight=*/1);
    CursorCap->SetAlpha(1);
    AlphaTween::Begin(CursorCap->Owner(), 0.5f, 0)->method = Tween::Method::EaseOut;
  }
  lastCursorIndex_ = cursorIndex_;
}

// Puts the pip in its start state at once and gives the tweens only the end state. During a delay
// the pip therefore already shows at full alpha.
void EnergyBar::Flash(Sprite& pip, float seconds, float delay, float fromHeight, float toHeight) const {
  pip.SetColor(WithAlpha(FullFrameColor2, 1));
  auto* color = ColorTween::Begin(pip.Owner(), seconds, WithAlpha(FullFrameColor1, 0));
  color->curve = PulseColorAnimationCurve;
  color->delay = delay;
  pip.Owner().SetLocalScale({1, fromHeight, 1});
  auto* scale = ScaleTween::Begin(pip.Owner(), seconds, {1, toHeight, 1});
  scale->curve = PulseScaleAnimationCurve;
  scale->delay = delay;
}

void EnergyBar::StartPulse() {
  if (isPulsing_) return;
  isPulsing_ = true;
  // Keeps the shine on for at least half a second, even if energy is spent right after the bar
  // fills up.
  pulseCooldown_ = 0.5f;
  Pulse->Owner().SetActive(true);
  const Vector3 end(totalWidth_ / 2, 0, 0);
  Pulse->Owner().SetLocalPosition(-end);
  PositionTween::Begin(Pulse->Owner(), 1, end)->style = Tween::Style::Loop;
  Pulse->SetAlpha(0);
  // Half a second up and half a second down match the one-second sweep, so the shine is brightest
  // near the middle and invisible when it jumps back to the left end.
  auto* fade = AlphaTween::Begin(Pulse->Owner(), 0.5f, 1);
  fade->method = Tween::Method::EaseOut;
  fade->style = Tween::Style::PingPong;
}

void EnergyBar::StopPulse() {
  isPulsing_ = false;
  pulseCooldown_ = 0;
  Pulse->Owner().SetActive(false);
  if (FullFrame) FullFrame->Owner().SetActive(false);
}

void EnergyBar::OnUpdate() {
  const float seconds = engine::time::FrameTime();
  if (cursorPulseCooldown_ > 0) cursorPulseCooldown_ -= seconds;
  if (pulseCooldown_ > 0) pulseCooldown_ -= seconds;
  if (isPulsing_ && percent_ < 1 && pulseCooldown_ <= 0) StopPulse();
}

// ---- Costs and spending

void EnergyBar::HighlightRange(int amount) {
  const float width = pitch_ * static_cast<float>(amount);
  const auto place = [&](Widget& widget, float margin) {
    widget.SetDimensions(static_cast<int>(width + 2 * margin), static_cast<int>(pipHeight_ + 2 * margin));
    // Uses the width after rounding down, so the left edge stays exact. With a pitch of 49.8, an
    // amount of 3 and a margin of 2, the width is 153 and x is 76.5 - 249 - 2 = -174.5, which puts
    // the left edge at -251, two units outside the pips.
    const float x = static_cast<float>(widget.Width()) / 2 - totalWidth_ / 2 - margin;
    widget.Owner().SetLocalPosition({x, 0, 0});
  };
  place(*PreviewIndicator, static_cast<float>(highlightBuffer));
  place(*PreviewHighlighter, 0);
  place(*SpendPulse, 0);
  PreviewIndicator->SetRendering(true);
  PreviewHighlighter->SetRendering(true);
  SpendPulse->SetAlpha(0);
}

void EnergyBar::ClearHighlight() {
  PreviewIndicator->SetRendering(false);
  PreviewHighlighter->SetRendering(false);
}

// Runs from right to left. For a count of 3, pip 2 flashes at once, pip 1 after 0.05 and pip 0
// after 0.1 seconds, and SpendPulse starts to fade at 0.15. SpendPulse appears where the last
// HighlightRange placed it.
void EnergyBar::PulseSpend(int count) {
  float delay = 0;
  for (int i = Count() - 1; i >= 0; --i) {
    Sprite& pip = *spendPips_[i];
    if (i < count) {
      Flash(pip, /*seconds=*/0.33f, delay, /*fromHeight=*/1, /*toHeight=*/1.75f);
      delay += 0.05f;
      continue;
    }
    // An earlier flash may still be running here, and its tweens would overwrite the alpha and
    // scale set below.
    if (auto* color = pip.Owner().Get<ColorTween>()) color->SetEnabled(false);
    if (auto* scale = pip.Owner().Get<ScaleTween>()) scale->SetEnabled(false);
    pip.SetAlpha(0);
    pip.Owner().SetLocalScale(Vector3(1));
  }
  SpendPulse->SetAlpha(1);
  auto* fade = AlphaTween::Begin(SpendPulse->Owner(), 1, 0);
  fade->method = Tween::Method::EaseOut;
  fade->delay = delay;
}
