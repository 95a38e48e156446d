#pragma once

#include <map>
#include <string>
#include <vector>

#include "client/world/render/TimeOfDaySettings.h"
#include "engine/scene/SceneObject.h"

namespace WylApp {

enum class FactionLightTransition { None = 0, Entering = 1, Exiting = 2 };

// Lights the scene for the choice of a faction, and fades objects that would be in the way.
class FactionSelectTransition : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> FadeObjects;
  float valueToFadeTo = 0;                      // alpha of FadeObjects during the choice
  engine::Held<TimeOfDaySettings> todOverride;  // may be null
  float todInLength = 0, todOutLength = 0;      // in seconds

  void EnteringFactionSelect();
  void ExitingFactionSelect();

  static void describe(auto& type) {
    Fields<&FactionSelectTransition::FadeObjects, &FactionSelectTransition::valueToFadeTo,
           &FactionSelectTransition::todOverride, &FactionSelectTransition::todInLength,
           &FactionSelectTransition::todOutLength>(type);
  }

 protected:
  void OnUpdate() override;

 private:
  std::map<std::string, float> originalAlphaValues;  // by the object's name
  float t = 0;                                       // progress of the fade, from 0 to 1
  FactionLightTransition factionLightTransition = FactionLightTransition::None;
};

}  // namespace WylApp
