#pragma once

#include <functional>
#include <string>
#include <vector>

#include "client/startup/faction/FactionSelectTransition.h"
#include "client/ui/window/WindowInfo.h"
#include "engine/anim/Animator.h"
#include "engine/render/Renderer.h"

namespace WorldShared {
struct PrepareContinentContextData;
}

namespace WylApp {

// Two characters, one of each faction, with their name plates. The player taps the one whose faction they want to join.
// The scene around them belongs to the FactionSelectManager.
class FactionSelectScreen : public engine::Component {
 public:
  template <class T>
  using Ref = engine::Ref<T>;

  void ChooseTehlani();
  void ChooseKovant();
  void CloseHintOverlay();
  static bool UserHasBeenCreated();  // whether the backend has set up the player's account for the chosen faction

  // ---- Set by its template
  Ref<engine::SceneObject> KovantFactionButton, TEHLANIFactionButton;  // the name plates
  Ref<engine::SceneObject> kovantLabel, tehlaniLabel;
  Ref<engine::Animator> walkerFrameAnimator;  // animates the Kovant's character
  Ref<engine::Animator> tehlaniWarriorAnimator;
  Ref<engine::Renderer> kovantMeshRenderer, tehlaniMeshRenderer, tehlaniShield, tehlaniSpear;
  engine::Held<engine::Material> lowResKovantMaterial, lowResKovantLabel, lowResTehlaniMaterial, lowResTehlaniShield,
      lowResTehlaniSpear, lowResTehlaniLabel;  // for weak devices
  float RaycastMaxDistance = 2000;
  float animatorPlaySpeed = 1;
  float delayTodOverrideStart = 0, delayCharactersDropIn = 0, delayMenuSlideIn = 0;  // in seconds

  static void describe(auto& type) {
    using Screen = FactionSelectScreen;
    Fields<&Screen::KovantFactionButton, &Screen::TEHLANIFactionButton, &Screen::kovantLabel, &Screen::tehlaniLabel,
           &Screen::walkerFrameAnimator, &Screen::tehlaniWarriorAnimator, &Screen::kovantMeshRenderer,
           &Screen::tehlaniMeshRenderer, &Screen::tehlaniShield, &Screen::tehlaniSpear, &Screen::lowResKovantMaterial,
           &Screen::lowResKovantLabel, &Screen::lowResTehlaniMaterial, &Screen::lowResTehlaniShield,
           &Screen::lowResTehlaniSpear, &Screen::lowResTehlaniLabel, &Screen::RaycastMaxDistance,
           &Screen::animatorPlaySpeed, &Screen::delayTodOverrideStart, &Screen::delayCharactersDropIn,
           &Screen::delayMenuSlideIn>(type);
  }

 protected:
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  enum class Creation { Pending, Done, Refused };
  struct RestingPosition {
    Ref<engine::SceneObject> object;
    engine::Vector3 position;
  };

  void SwapToLowRes();
  void After(float seconds, std::function<void()> step);
  void DropInLabels();
  void SlideMenuIn();
  void ListenToTaps(bool on);
  void OnTap(engine::Vector2 point);

  void Choose(const std::string& chosen);
  engine::Routine ChooseFaction();
  void CreateUser();
  void OnCreated(const std::string& error, const WorldShared::PrepareContinentContextData* continent);
  void PlaySelectionAnimation();
  void ReportRefusal();
  std::vector<Ref<engine::SceneObject>> MovingObjects() const;  // all objects that a choice moves

  std::string faction;          // the chosen faction
  std::string refusalMessage_;  // the backend's error if it refused
  Creation creation_ = Creation::Pending;
  std::vector<RestingPosition> restingPositions_;  // positions of MovingObjects() before a choice
  float tapSelectDelay = 0;                        // seconds during which taps are ignored
  bool prevLowEndState = false;
  Ref<FactionSelectTransition> factionSelectTransition;
  Hux::WindowInfoPtr factionSelectOverlay;
};

}  // namespace WylApp
