#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string>

#include "client/core/runtime/Coroutines.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace WylCombatSim {
struct SimContextKnob;
}

// A card that slides down from the battle's clock when a player hands control to the computer, or takes it back.
class PlayerJoinedNotification : public engine::Component {
 public:
  using Vector3 = engine::Vector3;
  using Knob = std::shared_ptr<WylCombatSim::SimContextKnob>;

  static PlayerJoinedNotification* Create(Knob simKnob, engine::SceneObject& parent, std::int32_t playerIndex,
                                          std::string name, bool joined);
  void SetDestination(const Vector3& destination, float seconds);  // slides the card there

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  void ShowPortrait();

  Knob m_simKnob;
  Vector3 m_source{0}, m_destination{0};
  std::string m_playerName;
  std::int32_t m_playerIndex = 0;
  float m_moveTime = 0;     // seconds in total
  float m_moveTimeout = 0;  // seconds left
  bool m_joining = false;
};

// Shows the cards of several players one after the other.
class PlayerJoinedContainer {
 public:
  static constexpr int VISIBLE_TIMEOUT = 4000, HIDE_TIMEOUT = 500;  // milliseconds

  explicit PlayerJoinedContainer(engine::SceneObject& parent) : m_parent(&parent) {}
  ~PlayerJoinedContainer() { Hux::Coroutines::ClearTimeout(m_next); }
  PlayerJoinedContainer(const PlayerJoinedContainer&) = delete;
  PlayerJoinedContainer& operator=(const PlayerJoinedContainer&) = delete;

  // Shows a card once the earlier ones are gone. If a card for the same player is still waiting, updates that instead.
  void Add(PlayerJoinedNotification::Knob simKnob, std::int32_t playerIndex, const std::string& name, bool joined);

 private:
  struct Info {
    PlayerJoinedNotification::Knob simKnob;
    std::string name;
    std::int32_t playerIndex = 0;
    bool joined = false;
  };

  void Show(const Info& card);
  void HideNotif();
  void AddNextNotif();
  void After(int milliseconds, void (PlayerJoinedContainer::*step)());

  engine::Ref<engine::SceneObject> m_parent;
  engine::Ref<PlayerJoinedNotification> m_activeNotif;
  std::deque<Info> m_queue;
  Hux::Coroutines::Handle m_next;  // timer for the next step of the visible card
};
