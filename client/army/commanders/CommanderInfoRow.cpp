/*
 * Displays stat rows in which a number counts to its new value and then pops, beside an arrow and
 * the value of the next level. Both row classes hand their labels to CountedValue, which drives
 * the number and runs the pop as a coroutine. A row remembers what it last showed: the first value
 * is set at once, a later, different one is counted. Delays and durations come from the shared
 * level-up config, so that the pop can be timed to follow the count.
 */
#include "client/army/commanders/CommanderInfoRow.h"

#include <array>

#include "client/army/commanders/CommanderLevelUpConfig.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/fx/CurveManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(CommanderLevelUpConfig, engine::Asset);
REGISTER_CLASS(CommanderInfoRow, engine::Component);
REGISTER_CLASS(BaseInfoRow, engine::Component);

using Format = ValueLabelAnimator::Format;
using Hux::Localizer;
using toolkit::AlphaTween;
using toolkit::ScaleTween;

// Hides the widget until the delay is over, then lets it appear at the given alpha and fade to 0.
// The alpha is set to 0 first because the tween starts late. A row without a flash widget is
// skipped.
static void FlashRow(toolkit::Widget* widget, float alpha, float duration, float delay) {
  if (!widget) return;
  widget->SetAlpha(0);
  AlphaTween* tween = AlphaTween::Begin(widget->Owner(), duration, 0);
  tween->from = alpha;
  tween->method = toolkit::Tween::Method::EaseIn;
  tween->delay = delay;
}

// ---- Animated values

void CountedValue::Find(engine::SceneObject& row) {
  label1 = Hux::Util::FindComponent<toolkit::Label>(&row, "Label1");
  label2 = Hux::Util::FindComponent<toolkit::Label>(&row, "Label2");
  icon = Hux::Util::FindComponent<toolkit::Sprite>(&row, "StatIcon");
  arrow = Hux::Util::FindComponent<toolkit::Sprite>(&row, "NextArrow");
  aligner = Hux::Util::FindComponent<Hux::AlignUIElements>(&row);
}

void CountedValue::ShowNext(bool isShown) const {
  label2->Owner().SetActive(isShown);
  arrow->Owner().SetActive(isShown);
}

// Starts from the number the animator has now, so an interrupted count goes on from there. The
// callback aligns the row again, as a number with more digits is wider, and checks its reference
// because the row may be gone by then.
void CountedValue::CountTo(double value, Format format) const {
  const CommanderLevelUpConfig& times = *CurveManager::Instance().CommanderLevelUp;
  Animator().Animate(Animator().GetCurrent(), value, times.statTickDur, times.statTickDelay, format, times.CountDelay(),
                     [row = aligner] {
                       if (row) row->Reposition();
                     });
}

// The animation pauses while another window covers the row.
engine::Routine CountedValue::Pop(CountedValue countedValue, float delay) {
  // The parameter is a copy in the coroutine's frame, so it outlasts the call that started the
  // routine. A delay of 1.5 makes the pop begin after 1.6 seconds.
  constexpr float kPauseSeconds = 0.1f, kFadeSeconds = 0.2f;
  const std::array<engine::Ref<toolkit::Widget>, 2> next = {countedValue.label2, countedValue.arrow};
  for (const auto& widget : next) AlphaTween::Begin(widget->Owner(), 0, 0)->SetValue(0);
  co_await engine::Seconds(delay + kPauseSeconds);
  const CommanderLevelUpConfig& times = *CurveManager::Instance().CommanderLevelUp;
  engine::SceneObject& value = countedValue.label1->Owner();
  value.SetLocalScale(engine::Vector3(times.statPopScale));
  ScaleTween::Begin(value, times.statPopDur, engine::Vector3(1))->method = toolkit::Tween::Method::EaseIn;
  // Hidden parts are faded in, too, because they may be shown later.
  for (const auto& widget : next) AlphaTween::Begin(widget->Owner(), kFadeSeconds, 1);
}

// ---- A stat

namespace {

struct FormattedValue {
  Format format;
  std::string next;
};

// Picks the animator's format together with the finished text of the next value. A text id wins
// over the render type: a Percent stat that has one is put into that text as a decimal.
FormattedValue FormatNextValue(const CommanderInfoRowData& data) {
  using enum CommanderInfoRowData::RenderType;
  const double next = data.nextValue;
  if (!data.formatLocKey.empty()) {
    return {Format::LocFormatter,
            Localizer::Substitute(data.formatLocKey, "number", ValueLabelAnimator::FormatDecimal(next))};
  }
  switch (data.renderType) {
    case Time: return {Format::Clock, ValueLabelAnimator::FormatClockNotation(next)};
    case Percent: return {Format::IntegerPercent, ValueLabelAnimator::FormatIntegerPercent(next)};
    case Integer: return {Format::Integer, ValueLabelAnimator::FormatInteger(next)};
    case Decimal: return {Format::Decimal, ValueLabelAnimator::FormatDecimal(next)};
    default: return {Format::Decimal, engine::Format("{0}", next)};
  }
}

}  // namespace

void CommanderInfoRow::Refresh(const CommanderInfoRowData& data, bool showNextValue) {
  const bool isText = data.renderType == CommanderInfoRowData::RenderType::String;
  // Blank takes both an empty name and no value; a nameless stat with the value 3 is still shown.
  const bool isBlank = data.statName.empty() && (isText ? data.currentValueStr.empty() : data.currentValue == 0);
  const bool hasNext =
      isText ? data.currentValueStr != data.nextValueStr : showNextValue && data.currentValue != data.nextValue;
  // An earlier RefreshAsBlank may have switched the icon off.
  value_.icon->Owner().SetActive(true);
  value_.icon->SetSpriteName(data.spriteName);
  Label->SetText(Localizer::ToUpper(Localizer::GetString(data.statName)));
  value_.Animator().LocFormatter = data.formatLocKey;
  if (isText) {
    if (data.formatLocKey.empty()) value_.label1->SetText(data.currentValueStr);
    value_.label2->SetText(data.formatLocKey.empty() ? data.nextValueStr : FormatNextValue(data).next);
  } else {
    const auto [format, next] = FormatNextValue(data);
    value_.label2->SetText(next);
    // The first value appears at once. If a later refresh brings 5 where 4 was shown, the number
    // counts to 5 and pops afterwards; the same value again starts nothing.
    if (!isBlank && !shownValue_) value_.Animator().SetCurrent(data.currentValue, format);
    if (!isBlank && shownValue_ && *shownValue_ != data.currentValue) {
      const CommanderLevelUpConfig& times = *CurveManager::Instance().CommanderLevelUp;
      value_.CountTo(data.currentValue, format);
      // Ends the pop of an earlier change, which would otherwise scale the same label during the
      // new count.
      StopRoutine(pop_);
      pop_ = Hux::Coroutines::Run(this, CountedValue::Pop(value_, times.CountDelay() + times.statTickDur));
    }
    shownValue_ = data.currentValue;
  }
  value_.label1->Owner().SetActive(!isBlank);
  value_.ShowNext(hasNext);
  if (isBlank && !hasNext) RefreshAsBlank();
  value_.aligner->Reposition();
}

// Leaves the row object itself active. The icon comes back with the next Refresh, the arrow once
// there is a next value.
void CommanderInfoRow::RefreshAsBlank() {
  for (toolkit::Label* label : {Label.Get(), value_.label1.Get(), value_.label2.Get()}) label->SetText("");
  value_.icon->Owner().SetActive(false);
  value_.arrow->Owner().SetActive(false);
}

void CommanderInfoRow::Flash(float alpha, float duration, float delay) {
  FlashRow(FlashWidget.Get(), alpha, duration, delay);
}

// ---- A building

void BaseInfoRow::OnCreate() {
  // Both stat rows must exist in the layout, as the search results are dereferenced at once.
  health_.Find(*Owner().Find("StatRow1"));
  damage_.Find(*Owner().Find("StatRow2"));
  health_.icon->SetSpriteName("ui_01_icn_stat_health_01");
  damage_.icon->SetSpriteName("ui_01_icn_stat_damage_01");
}

void BaseInfoRow::Refresh(const Data& data, const Data& nextLevelData, const std::string& labelName, bool isTower) {
  Owner().SetActive(data.has_value());  // inactive if the commander has no such building
  // data_ keeps its content here, so a building that comes back is compared with the one last
  // shown.
  if (!data) return;
  // Has to be worked out before data_ is overwritten.
  const bool hasChanged = data_ && (data_->health != data->health || data_->damage != data->damage);
  const bool isFirst = !data_;
  data_ = data;
  nextData_ = nextLevelData;
  Label->SetText(labelName);
  Icon->SetBaseTexturePath("Bundles/UITextures/Combat/" + engine::ToUpper(LocalPlayerUtils::Faction()) +
                           (isTower ? "_Tower" : "_Turret"));
  // A next value is shown for a gain only; an equal or lower one stays hidden.
  health_.ShowNext(nextData_ && nextData_->health > data_->health);
  damage_.ShowNext(nextData_ && nextData_->damage > data_->damage);
  damage_.label1->Owner().SetActive(data_->damage > 0);
  if (nextData_) {
    health_.label2->SetText(ValueLabelAnimator::FormatInteger(nextData_->health));
    damage_.label2->SetText(CombatViewUtils::FormatDamage(nextData_->damage, nextData_->clipSize));
  }
  // The clip size is captured by value, so the formatter is replaced on each refresh, before a
  // number is set or counted with it.
  damage_.Animator().SetFormatter(
      [clip = data_->clipSize](double damage, const engine::Value&) {
        return CombatViewUtils::FormatDamage(static_cast<float>(damage), clip);
      },
      {});
  if (isFirst) {
    health_.Animator().SetCurrent(data_->health, Format::Integer);
    damage_.Animator().SetCurrent(data_->damage, Format::Integer);
  } else if (hasChanged) {
    const CommanderLevelUpConfig& times = *CurveManager::Instance().CommanderLevelUp;
    // Lets the pop follow the count: a CountDelay of 1 and a statTickDur of 0.5 give 1.5, to which
    // Pop adds its own pause.
    const float delay = times.CountDelay() + times.statTickDur;
    health_.CountTo(data_->health, Format::Integer);
    damage_.CountTo(data_->damage, Format::Integer);
    StopRoutine(popHealth_);
    StopRoutine(popDamage_);
    popHealth_ = Hux::Coroutines::Run(this, CountedValue::Pop(health_, delay));
    popDamage_ = Hux::Coroutines::Run(this, CountedValue::Pop(damage_, delay));
  }
  health_.aligner->Reposition();
  damage_.aligner->Reposition();
}

void BaseInfoRow::Flash(float alpha, float duration, float delay) {
  FlashRow(FlashWidget.Get(), alpha, duration, delay);
}

void BaseInfoRow::OnPress(bool isDown) {
  // Passes the row itself, so that the listener can read the data of both levels from it.
  if (OnPressDefenseCard) OnPressDefenseCard(this, isDown);
}
