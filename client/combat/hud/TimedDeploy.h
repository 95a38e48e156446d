#pragma once

#include <cstdint>
#include <vector>

#include "client/core/simulation/FrameRecord.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/sprites/Sprite.h"

// The icon of a unit that enters the battle when its countdown ends.
class TimedDeploy : public engine::Component {
 public:
  struct Data {
    std::int32_t slot = 0, totalFrames = 0, remainingFrames = 0;
    WylCombatSim::UniqId id;  // unit id
  };

  engine::Ref<engine::SceneObject> Flash;  // shown once the countdown has ended
  engine::Ref<toolkit::Sprite> Timer;
  engine::Ref<Hux::UITextureRef> Image;

  std::int32_t Slot() const { return m_slot; }
  void Set(const Data& data, int index);  // `index`: position in the strip

  static void describe(auto& type) { Fields<&TimedDeploy::Flash, &TimedDeploy::Timer, &TimedDeploy::Image>(type); }

 protected:
  void OnUpdate() override;

 private:
  void MoveTo(int index);
  void ShowUnit(WylCombatSim::UniqId id);

  std::int32_t m_slot = 0;
  WylCombatSim::UniqId m_currentId;
  float m_timeout = 0;  // seconds left
  float m_time = 0;     // seconds in total
};

// All timed deploys of a player in a strip, the next one at its head.
class TimedDeploys {
 public:
  void Update(const WylCombatSim::PlayerFrameDataInfo& frame, engine::SceneObject& strip, engine::SceneObject* prefab);

 private:
  std::vector<engine::Ref<TimedDeploy>> views_;
};
