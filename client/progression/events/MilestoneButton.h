#pragma once

#include <optional>
#include <string>

#include "client/sdk/events/EventStandings.h"
#include "client/ui/kit/HintOverlay.h"
#include "toolkit/sprites/Sprite.h"

// A tooltip with a milestone's prize, visible while a finger presses its widget.
class MilestoneHintOverlay : public HintOverlay {
 public:
  static MilestoneHintOverlay& Add(toolkit::Widget& target, const Hux::Zentro::Milestone& milestone);
  static MilestoneHintOverlay& Add(toolkit::Widget& target, const Hux::Zentro::RedeemerItem& prize);  // shows no points
  static void Remove(toolkit::Widget& target) { RemoveFrom(target); }

 protected:
  void SetHint() override;

 private:
  std::string m_title, m_desc, m_count, m_points;
};

// A milestone of an event, gray until the player has reached it. A tap claims it.
class MilestoneButton : public engine::Component {
 public:
  // `index` is the number of the button's check mark.
  void Initialize(int index, const Hux::Zentro::Milestone& milestone, bool canClaim);

  static void describe(auto& type) { Fields<&MilestoneButton::Icon>(type); }

 private:
  void OnPress(engine::SceneObject* pressed, bool isPressed);
  void OnClaimMilestone(engine::SceneObject*);

  engine::Ref<toolkit::Widget> Icon;  // shows the first prize
  engine::Ref<toolkit::Sprite> checkmark;
  std::optional<Hux::Zentro::Milestone> milestone;
};
