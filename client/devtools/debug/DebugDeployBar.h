#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>

#include "client/ui/widgets/UITextureRef.h"
#include "client/ui/window/Window.h"
#include "engine/render/Camera.h"
#include "toolkit/text/Label.h"

namespace WylCombatSim {
struct SimContextKnob;
}
namespace WylGameplay {
class SimEntityManager;
}

// A button that deploys a unit when dragged onto the battlefield, regardless of the player's cards and energy.
class DebugDeployButton : public engine::Component {
 public:
  using Vector3 = engine::Vector3;

  // Throws if there is no such unit; the icon then stays unchanged.
  void Init(WylCombatSim::SimContextKnob& simKnob, WylGameplay::SimEntityManager& entityMgr,
            engine::Ref<engine::Camera> gameCamera, std::int32_t playerIdx, const std::string& entityName);
  void SetPlayer(std::int32_t playerIdx) { m_playerIdx = playerIdx; }

  static void describe(auto& type) {
    type.field("m_unitIcon", &DebugDeployButton::m_unitIcon).ref("Icon");
    type.method("OnPress", &DebugDeployButton::OnPress);
    type.method("OnDrag", &DebugDeployButton::OnDrag);
    type.method("OnDragEnd", &DebugDeployButton::OnDragEnd);
  }

 private:
  void SetIcon();
  void OnPress(bool isDown);
  void OnDrag(engine::Vector2);
  void OnDragEnd();
  void DebugDeploy();
  bool CastRayFromUITouchToWorld(Vector3& hitPos) const;

  engine::Ref<Hux::UITextureRef> m_unitIcon;
  WylGameplay::SimEntityManager* m_entityMgr = nullptr;
  engine::Ref<engine::Camera> m_gameCamera;
  std::int32_t m_playerIdx = 0;
  std::string m_entityName;
  Vector3 m_originalPos{0};
  engine::Vector2 m_touchPos{0};
  float m_scaleX = 1, m_scaleY = 1;
  float m_maxScale = 1;  // scale while the button is pressed
};

// A bar next to the cards in a battle, from which developers deploy any unit. It is hidden until they open it.
class DebugDeployBar : public Hux::Window {
 public:
  static constexpr const char* kName = "DebugDeployBar";

  void Init(WylCombatSim::SimContextKnob& simKnob, WylGameplay::SimEntityManager& entityMgr,
            engine::Ref<engine::Camera> gameCamera, std::int32_t playerIdx);
};

// The units in the bar: one deck at a time, to be deployed for either side. The decks are in
// content/bundles/DevTools/text/Baseline/DebugDeployBar.json.
class DebugDeployDecks : public engine::Component {
 public:
  void Init(WylCombatSim::SimContextKnob& simKnob, WylGameplay::SimEntityManager& entityMgr,
            engine::Ref<engine::Camera> gameCamera, std::int32_t playerIdx);

  static void describe(auto& type) {
    using Self = DebugDeployDecks;
    Fields<&Self::DeckName, &Self::SideName, &Self::Units, &Self::UnitTemplate>(type);
    type.method("OnNextDeck", &Self::OnNextDeck);
    type.method("OnOtherSide", &Self::OnOtherSide);
  }

 private:
  void ShowDeck();
  void OnNextDeck();
  void OnOtherSide();
  std::int32_t PlayerIdx() const { return m_isForOpponent ? m_playerIdx ^ 1 : m_playerIdx; }

  engine::Ref<toolkit::Label> DeckName, SideName;
  engine::Ref<engine::SceneObject> Units;
  engine::Held<engine::SceneObject> UnitTemplate;

  std::weak_ptr<WylCombatSim::SimContextKnob> m_simKnob;
  WylGameplay::SimEntityManager* m_entityMgr = nullptr;
  engine::Ref<engine::Camera> m_gameCamera;
  std::int32_t m_playerIdx = 0;
  std::size_t m_deck = 0;
  bool m_isForOpponent = false;
};

// Shows and hides the debug bars. Dragging with the right mouse button or two fingers moves the camera "DeployCamera",
// if the scene has one.
class DebugDeployToggle : public engine::Component {
 public:
  static void Toggle();
  void OnClick() { Toggle(); }

  static void describe(auto& type) { type.method("OnClick", &DebugDeployToggle::OnClick); }

 protected:
  void OnUpdate() override;

 private:
  engine::Vector3 m_mousePos{0};
  bool m_pan = false;
};
