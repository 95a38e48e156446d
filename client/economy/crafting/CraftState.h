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

// A slot in the crafting window: one recipe of a building, and its queue. Collects finished orders automatically while
// it is shown.
class CraftState : public engine::Component {
 public:
  enum class Mode { Unlocked, Locked, Preview, Empty };  // Preview: unlocked by the next level that adds recipes
  struct Setup {
    std::string recipeId, entityId;  // entityId: the building's
    Mode mode = Mode::Empty;
    int index = 0;             // slots from 3 on are on the right
    std::string lockedText;    // building and level that unlock the recipe
    std::string craftingVerb;  // precedes the number of queued orders
    std::string actNow;        // shown while the queue is empty
  };

  Hux::Action<CraftState&> onTapped, onSpeedUp;  // the player tapped the slot, or its speed-up button

  void Initialize(Setup setup);  // can be called again with another recipe
  void RefreshState();           // call when the queue may have changed
  void SetSelected(bool isSelected);
  void Pulse();

  const std::string& GetCraftId() const { return m_setup.recipeId; }  // empty if the slot has no recipe
  Mode GetMode() const { return m_setup.mode; }
  int Index() const { return m_setup.index; }
  bool IsCrafting() const;  // false once the running order is done, even if the building's record is not updated yet

  static void describe(auto& type) {
    Fields<&CraftState::Icon, &CraftState::Icon_Grey, &CraftState::LockedBg, &CraftState::LockedLabel,
           &CraftState::Status, &CraftState::TimeLabel, &CraftState::TimerBG, &CraftState::SelectedCircle,
           &CraftState::Circle, &CraftState::Button_SpeedUp, &CraftState::ProgressBar, &CraftState::CraftNow,
           &CraftState::CraftNowLabel, &CraftState::CraftNowSlotCount, &CraftState::CraftingAnimation,
           &CraftState::CraftingAnimation_Kovant>(type);
    type.field("highlightVfx", &CraftState::highlightVfx).ref("highlight_vfx");
    type.method("OnTapped", &CraftState::OnTapped);
    type.method("OnSpeedUp", &CraftState::OnSpeedUp);
  }

 protected:
  void OnUpdate() override;

 private:
  std::shared_ptr<BuildingData> Building() const;  // the current record, or null
  CraftData* QueueOf(const std::shared_ptr<BuildingData>& building) const;
  void ShowTime(const CraftData& queue);
  void Collect(const CraftData& queue);
  engine::Routine PlayPulse();
  void OnTapped() { onTapped(*this); }
  void OnSpeedUp() { onSpeedUp(*this); }

  Setup m_setup;
  int m_craftCapacity = 0, m_buildingLevel = -1;  // m_buildingLevel: the level that m_craftCapacity belongs to
  std::int32_t secondsLeft = 0;                   // countdown that the slot shows
  std::int32_t m_previouslyQueued = 0;
  std::int32_t m_refused = 0;  // number of finished orders that could not be collected; no retry until it changes
  bool m_selected = false;

  engine::Ref<Hux::UITextureRef> Icon, Icon_Grey;
  engine::Ref<toolkit::Label> LockedLabel, Status, TimeLabel, CraftNowLabel, CraftNowSlotCount;
  engine::Ref<toolkit::Widget> LockedBg, TimerBG, SelectedCircle, highlightVfx, Circle, Button_SpeedUp, CraftNow,
      CraftingAnimation, CraftingAnimation_Kovant;
  engine::Ref<toolkit::ProgressBar> ProgressBar;
};
