#pragma once

#include <cstdint>
#include <string>

#include "client/core/runtime/Action.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"

namespace toolkit {
class Label;
}

// Counts the number in its label from one value to another. Times are in seconds.
//
//   ValueLabelAnimator::Animate(*label, 0, score, 1);
class ValueLabelAnimator : public engine::Component {
 public:
  enum class Format {
    Decimal,  // "2.5", with at most two decimals
    Integer,
    IntegerPercent,  // "50%" for 0.5
    IntegerPercentIncrease,
    Clock,              // a duration, given in seconds
    LocFormatter,       // the text named by the field LocFormatter, with the decimal inserted
    LocFormatterInt,    // like LocFormatter, but with the integer
    IntegerAbbreviate,  // "1.5K"
  };
  using FormatValue = Hux::Function<std::string, double, const engine::Value&>;

  std::string LocFormatter;  // id of a text with {number} in it

  // `tickDelay`: time between updates of the label; 0: every frame. Fractions are shown as decimals.
  static void Animate(toolkit::Label& label, float from, float to, float duration, float tickDelay = 0, float delay = 0,
                      Hux::Action<> onTick = {});
  static void Animate(toolkit::Label& label, std::int32_t from, std::int32_t to, float duration, float tickDelay = 0,
                      float delay = 0, Hux::Action<> onTick = {});
  static void Animate(toolkit::Label& label, double from, double to, float duration, Format format);
  void Animate(double from, double to, float duration, float tickDelay, Format format, float delay = 0,
               Hux::Action<> onTick = {});
  void SetCurrent(double value, Format format);                  // shows the value immediately, without counting
  void SetFormatter(FormatValue formatter, engine::Value data);  // replaces the format

  bool IsAnimating() const { return m_elapsed < m_duration; }
  double GetCurrent() const { return m_current; }
  float GetCurrentFloat() const { return static_cast<float>(m_current); }
  std::int32_t GetCurrentInt() const;  // drops the decimals

  static std::string FormatDecimal(double value);
  static std::string FormatInteger(double value);
  static std::string FormatIntegerPercent(double value);
  static std::string FormatIntegerPercentIncrease(double value) { return FormatIntegerPercent(value); }
  static std::string FormatClockNotation(double value);

  static void describe(auto& type) { Fields<&ValueLabelAnimator::LocFormatter>(type); }

 protected:
  void OnUpdate() override;

 private:
  void Redraw();
  std::string Text() const;

  double m_from = 0, m_to = 0, m_current = 0;
  float m_duration = 0, m_elapsed = 0;
  float m_animationDelay = 0;  // time left until the start
  float m_tickDelay = 0, m_tickDelayLeft = 0;
  Format m_format = Format::Integer;
  FormatValue m_formatter;
  engine::Value m_formatData;
  Hux::Action<> m_onTick;
};
