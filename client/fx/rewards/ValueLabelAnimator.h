#pragma once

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
    Decimal,  // "2.5": two places at most
    Integer,
    IntegerPercent,  // "50%" for 0.5
    IntegerPercentIncrease,
    Clock,              // of seconds
    LocFormatter,       // the text of that name, with the decimal in it
    LocFormatterInt,    // with the integer
    IntegerAbbreviate,  // "1.5K"
  };
  using FormatValue = Hux::Function<std::string, double, const engine::Value&>;

  std::string LocFormatter;  // an identifier, whose text has a {number}

  static void Animate(toolkit::Label& label, double from, double to, float duration, Format format = Format::Integer);
  // The label shows a new number every `tickDelay`; at 0 in each frame.
  void Animate(double from, double to, float duration, float tickDelay, Format format, float delay = 0,
               Hux::Action<> onTick = {});
  void SetCurrent(double value, Format format);  // at once
  void SetFormatter(FormatValue formatter, engine::Value data);  // in place of any format

  bool IsAnimating() const { return m_elapsed < m_duration; }
  double GetCurrent() const { return m_current; }

  static std::string FormatDecimal(double value);
  static std::string FormatInteger(double value);
  static std::string FormatIntegerPercent(double value);
  static std::string FormatClockNotation(double value);

  static void describe(auto& type) { Fields<&ValueLabelAnimator::LocFormatter>(type); }

 protected:
  void OnUpdate() override;

 private:
  void Redraw();
  std::string Text() const;

  double m_from = 0, m_to = 0, m_current = 0;
  float m_duration = 0, m_elapsed = 0;
  float m_animationDelay = 0;  // what is left until it begins
  float m_tickDelay = 0, m_tickDelayLeft = 0;
  Format m_format = Format::Integer;
  FormatValue m_formatter;
  engine::Value m_formatData;
  Hux::Action<> m_onTick;
};
