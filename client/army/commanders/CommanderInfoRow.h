#pragma once

#include <optional>
#include <string>

#include "client/combat/view/CommanderDefenseViewData.h"
#include "client/core/runtime/Action.h"
#include "client/fx/rewards/ValueLabelAnimator.h"
#include "client/ui/widgets/layout/AlignUIElements.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// Content of a row that shows one stat of a commander.
struct CommanderInfoRowData {
  enum class RenderType { Raw, Time, Percent, Integer, String, Decimal };

  std::string spriteName, statName;  // name of the icon's sprite; text id of the stat
  float currentValue = 0, nextValue = 0;
  std::string currentValueStr, nextValueStr;  // values for RenderType::String
  RenderType renderType = RenderType::Raw;
  std::string formatLocKey;  // id of a text in which the value replaces {number}
};

// A value, followed by an arrow and the next level's value. It counts up to a new value and then pops.
struct CountedValue {
  ValueLabelAnimator& Animator() const { return label1->Owner().GetOrAdd<ValueLabelAnimator>(); }
  void Find(engine::SceneObject& row);  // finds the parts by name
  void ShowNext(bool isShown) const;
  void CountTo(double value, ValueLabelAnimator::Format format) const;
  // After the value has counted up, shrinks it from a larger size and fades the next value back in.
  static engine::Routine Pop(CountedValue countedValue, float delay);

  engine::Ref<toolkit::Label> label1, label2;
  engine::Ref<toolkit::Sprite> icon, arrow;
  engine::Ref<Hux::AlignUIElements> aligner;
};

// A stat of a commander, now and at the next level.
class CommanderInfoRow : public engine::Component {
 public:
  void Refresh(const CommanderInfoRowData& data, bool showNextValue);
  void RefreshAsBlank();
  void Flash(float alpha, float duration, float delay);

  static void describe(auto& type) { Fields<&CommanderInfoRow::Label, &CommanderInfoRow::FlashWidget>(type); }

 protected:
  void OnCreate() override { value_.Find(Owner()); }

 private:
  engine::Ref<toolkit::Label> Label;
  engine::Ref<toolkit::Widget> FlashWidget;
  CountedValue value_;
  std::optional<float> shownValue_;  // absent: nothing was shown yet
  engine::RoutineHandle pop_;
};

// A building that fights beside a commander, now and at the next level.
class BaseInfoRow : public engine::Component {
 public:
  using Data = std::optional<CommanderDefenseViewData>;
  Hux::Action<BaseInfoRow*, bool> OnPressDefenseCard;  // true: pressed, false: released

  void Refresh(const Data& data, const Data& nextLevelData, const std::string& labelName, bool isTower);
  void Flash(float alpha, float duration, float delay);
  void OnPress(bool isDown);

  const Data& DefenseCardData() const { return data_; }
  const Data& NextDefenseCardData() const { return nextData_; }

  static void describe(auto& type) {
    Fields<&BaseInfoRow::FlashWidget, &BaseInfoRow::Label, &BaseInfoRow::Icon>(type);
    type.method("OnPress", &BaseInfoRow::OnPress);
  }

 protected:
  void OnCreate() override;

 private:
  engine::Ref<toolkit::Widget> FlashWidget;
  engine::Ref<toolkit::Label> Label;
  engine::Ref<Hux::UITextureRef> Icon;
  CountedValue health_, damage_;
  Data data_, nextData_;
  engine::RoutineHandle popHealth_, popDamage_;
};
