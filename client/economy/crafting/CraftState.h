#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/core/runtime/Action.h"
#include "client/ui/widgets/UITextureRef.h"
#include "engine/scene/Component.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/text/Label.h"

struct BuildingData;
struct CraftData;

// A slot of the craft window: one recipe of a building, with its queue. What gets ready while it is seen, it collects
// by itself.
class CraftState : public engine::Component {
 public:
  enum class Mode { Unlocked, Locked, Preview, Empty };  // Preview: the next level that teaches something has it
  struct Setup {
    std::string recipeId, entityId;  // of the building
    Mode mode = Mode::Empty;
    int index = 0;             // from 3 on they stand on the right
    std::string lockedText;    // of a preview: who makes it, and when
    std::string craftingVerb;  // before how many are in its queue
    std::string actNow;        // while that is empty
  };

  Hux::Action<CraftState&> onTapped, onSpeedUp;  // the player has tapped it, or the button that hurries it

  void Initialize(Setup setup);  // also for another recipe
  void RefreshState();           // the queue may have changed
  void SetSelected(bool isSelected);
  void Pulse();

  const std::string& GetCraftId() const { return m_setup.recipeId; }  // empty without a recipe
  Mode GetMode() const { return m_setup.mode; }
  int Index() const { return m_setup.index; }

  static void describe(auto& type) {
    Fields<&CraftState::Icon, &CraftState::Icon_Grey, &CraftState::LockedBg, &CraftState::LockedLabel,
           &CraftState::Status, &CraftState::TimeLabel, &CraftState::TimerBG, &CraftState::SelectedCircle,
           &CraftState::Circle, &CraftState::Button_SpeedUp, &CraftState::ProgressBar, &CraftState::CraftNow,
           &CraftState::CraftNowLabel, &CraftState::CraftNowSlotCount, &CraftState::CraftingAnimation,
           &CraftState::CraftingAnimation_Kovant>(type);
    type.method("OnTapped", &CraftState::OnTapped);
    type.method("OnSpeedUp", &CraftState::OnSpeedUp);
  }

 protected:
  void OnUpdate() override;

 private:
  std::shared_ptr<BuildingData> Building() const;  // as it is now; null without one
  CraftData* QueueOf(const std::shared_ptr<BuildingData>& building) const;
  void ShowTime(const CraftData& queue);
  void Collect(const CraftData& queue);
  engine::Routine PlayPulse();
  void OnTapped() { onTapped(*this); }
  void OnSpeedUp() { onSpeedUp(*this); }

  Setup m_setup;
  int m_craftCapacity = 0, m_buildingLevel = -1;  // the level whose capacity that is
  std::int32_t secondsLeft = 0;                   // that are shown
  std::int32_t m_previouslyQueued = 0;
  std::int32_t m_refused = 0;  // so many ready ones could not be collected: no second try with as many
  bool m_selected = false;

  engine::Ref<Hux::UITextureRef> Icon, Icon_Grey;
  engine::Ref<toolkit::Label> LockedLabel, Status, TimeLabel, CraftNowLabel, CraftNowSlotCount;
  engine::Ref<toolkit::Widget> LockedBg, TimerBG, SelectedCircle, Circle, Button_SpeedUp, CraftNow, CraftingAnimation,
      CraftingAnimation_Kovant;
  engine::Ref<toolkit::ProgressBar> ProgressBar;
};
