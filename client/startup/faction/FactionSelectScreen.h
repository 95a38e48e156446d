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

// Two figures, one of each faction, with their name plates: the player taps the one whose faction he wants to belong to.
// What stands around them is the scene of the FactionSelectManager.
class FactionSelectScreen : public engine::Component {
 public:
  template <class T>
  using Ref = engine::Ref<T>;

  void ChooseTehlani();
  void ChooseKovant();
  void CloseHintOverlay();
  static bool UserHasBeenCreated();  // the backend has given him what a player of his faction begins with

  // ---- Set by its template
  Ref<engine::SceneObject> KovantFactionButton, TEHLANIFactionButton;  // the name plates
  Ref<engine::SceneObject> kovantLabel, tehlaniLabel;
  Ref<engine::Animator> walkerFrameAnimator, tehlaniWarriorAnimator;  // of the Kovant and the Tehlani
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
           &Screen::tehlaniMeshRenderer, &Screen::tehlaniShield, &Screen::tehlaniSpear,
           &Screen::lowResKovantMaterial, &Screen::lowResKovantLabel, &Screen::lowResTehlaniMaterial,
           &Screen::lowResTehlaniShield, &Screen::lowResTehlaniSpear, &Screen::lowResTehlaniLabel,
           &Screen::RaycastMaxDistance, &Screen::animatorPlaySpeed, &Screen::delayTodOverrideStart,
           &Screen::delayCharactersDropIn, &Screen::delayMenuSlideIn>(type);
  }

 protected:
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  enum class Creation { Pending, Done, Refused };
  struct Rest {
    Ref<engine::SceneObject> object;
    engine::Vector3 place;
  };

  void SwapToLowRes();
  void After(float seconds, std::function<void()> step);
  void DropIn();
  void SlideMenuIn();
  void ListenToTaps(bool on);
  void OnTap(engine::Vector2 place);
  void AskWhetherSure(bool isTehlani);

  void Choose(const std::string& chosen);
  engine::Routine ChooseFaction();
  void CreateUser();
  void OnCreated(const std::string& error, const WorldShared::PrepareContinentContextData* continent);
  void PlaySelectionAnimation();
  void AskAgain();
  std::vector<Ref<engine::SceneObject>> Parts() const;  // that a choice moves

  std::string faction;       // that was chosen
  std::string refusal_;      // why the backend did not want it
  Creation creation_ = Creation::Pending;
  std::vector<Rest> rests_;  // where the parts stand while there is a choice
  float tapSelectDelay = 0;  // in seconds, as long as taps do nothing
  bool prevLowEndState = false;
  Ref<FactionSelectTransition> factionSelectTransition;
  Hux::WindowInfoPtr factionSelectOverlay;
};

}  // namespace WylApp
