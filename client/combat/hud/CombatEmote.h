#pragma once

#include <cstdint>
#include <string>

#include "client/ui/widgets/UITextureRef.h"
#include "engine/core/Json.h"

// Shows the emotes of one player next to their panel. Each pops up, wobbles for a moment, and disappears.
class CombatEmote : public engine::Component {
 public:
  enum class State { Appear, Idle, Fade };

  engine::Ref<engine::SceneObject> Icon;
  engine::Ref<Hux::UITextureRef> TextureRef;
  engine::Vector3 Destination{0};  // final position, relative to this object
  std::int32_t PlayerIndex = 0;    // HUD position of the player

  static void describe(auto& type) {
    Fields<&CombatEmote::Icon, &CombatEmote::TextureRef, &CombatEmote::Destination, &CombatEmote::PlayerIndex>(type);
  }

 protected:
  void OnStart() override;
  void OnUpdate() override;  // runs only during an emote
  void OnDestroy() override;

 private:
  void OnEmote(const engine::Json& emote);
  void Show(const std::string& texture);
  void Enter(State state);
  void SetScaleAndPosition(float scale, float progress) const;

  engine::Vector3 m_dest{0};
  State m_state = State::Appear;
  float m_timeout = 0;     // seconds left in this state
  float m_rotateTime = 0;  // total seconds of all emotes so far; drives the wobble
};
