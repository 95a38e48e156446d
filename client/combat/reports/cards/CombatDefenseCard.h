#pragma once

#include "client/combat/view/CommanderDefenseViewData.h"
#include "client/core/runtime/Action.h"
#include "client/ui/widgets/layout/AlignUIElements.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/text/Label.h"

// Shows a building that fights alongside a commander: its picture, its health and damage, and both values at the next
// level.
class CombatDefenseCard : public engine::Component {
 public:
  using CombatCardPressDelegate = Hux::Action<CombatDefenseCard*, bool>;
  template <class T>
  using Ref = engine::Ref<T>;

  Ref<Hux::UITextureRef> DefenseIcon;
  Ref<toolkit::Label> HealthLabel, HealthLabelNext, DamageLabel, DamageLabelNext;
  Ref<engine::SceneObject> HealthArrow, DamageArrow;
  Ref<Hux::AlignUIElements> HealthAligner, DamageAligner;

  CommanderDefenseViewData DefenseCardData;
  CombatCardPressDelegate OnPressDefenseCard;  // true: pressed, false: released

  void Refresh(const CommanderDefenseViewData& data, const CommanderDefenseViewData* nextLevelData);
  void OnPress(bool isDown);

  static void describe(auto& type) {
    using Self = CombatDefenseCard;
    type.method("OnPress", &Self::OnPress);
    Fields<&Self::DefenseIcon, &Self::HealthLabel, &Self::HealthLabelNext, &Self::DamageLabel, &Self::DamageLabelNext,
           &Self::HealthArrow, &Self::DamageArrow, &Self::HealthAligner, &Self::DamageAligner>(type);
  }
};
