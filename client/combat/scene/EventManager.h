#pragma once

#include <string>
#include <type_traits>

#include "client/core/simulation/FrameRecord.h"
#include "client/kernel/Cog.h"
#include "engine/core/Callback.h"
#include "engine/core/Json.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Object.h"

class Entity;

namespace WylGameplay {

// Sends events about the visible units of a battle. Listeners register a method, and unregister it before their object
// is destroyed:
//
//   EventManager::GetInstance()->Register(EventManager::COMBAT_UNIT_DEATH, {this, &HealthBar::onUnitDeath});
//
// A listener that unregisters during an event still receives this event, unless it is a component that was destroyed.
// Any other listener must therefore exist until the event has been sent.
class EventManager : public WylCommon::Cog<EventManager> {
 public:
  template <class Payload>
  using GenericEvent = engine::Action<const Payload&>;
  template <class Payload>
  struct EventId {
    int id;
    GenericEvent<Payload> EventManager::*listeners;
  };
  struct UnitVisibility {
    WylCombatSim::EntityId id;
    bool isVisible = false;
  };
  struct UnitMarked {
    engine::Ref<Entity> entity;
    bool isMarked = false;
  };

 private:
  GenericEvent<WylCombatSim::EntityInfo> OnUnitCreated;
  GenericEvent<WylCombatSim::EntityId> OnUnitDeath;
  GenericEvent<UnitVisibility> OnUnitVisibility;
  GenericEvent<UnitMarked> OnUnitMarked;
  GenericEvent<engine::Json> OnEmote;

 public:
  static constexpr EventId<WylCombatSim::EntityInfo> COMBAT_UNIT_CREATED{1000, &EventManager::OnUnitCreated};
  static constexpr EventId<WylCombatSim::EntityId> COMBAT_UNIT_DEATH{1001, &EventManager::OnUnitDeath};
  static constexpr EventId<UnitVisibility> COMBAT_UNIT_VISIBILITY{1002, &EventManager::OnUnitVisibility};
  static constexpr EventId<UnitMarked> COMBAT_UNIT_MARKED{1003, &EventManager::OnUnitMarked};
  // A table with "playerIdx", "emoteType" and "faction"; null if the sender's data is invalid.
  static constexpr EventId<engine::Json> COMBAT_EMOTE{1100, &EventManager::OnEmote};

  template <class Payload>
  void Register(EventId<Payload> event, const std::type_identity_t<GenericEvent<Payload>>& callback) {
    this->*event.listeners += callback;
  }
  template <class Payload>
  void Unregister(EventId<Payload> event, const std::type_identity_t<GenericEvent<Payload>>& callback) {
    this->*event.listeners -= callback;
  }
  template <class Payload>
  void DispatchEvent(EventId<Payload> event, const std::type_identity_t<Payload>& data) {
    // A copy, because a listener that is removed during this event must still receive it.
    const auto listeners = this->*event.listeners;
    engine::NotifyAll([&] { return "EventManager event " + std::to_string(event.id); }, listeners, data);
  }
};

}  // namespace WylGameplay
