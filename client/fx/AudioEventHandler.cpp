/*
 * Plays one sound after a delay. Enabling the component arms a timer, the updates add up frame
 * time until the delay is reached, and a flag then keeps the sound from repeating until the next
 * reset. PlayAudioEvent can also be called directly, which leaves the timer alone.
 */
#include "client/fx/AudioEventHandler.h"

#include "client/combat/scene/entity/Entity.h"
#include "client/fx/AudioManager.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/data/AudioRows.h"
#include "client/rules/data/EntityRows.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/core/Root.h"

REGISTER_CLASS(AudioEventHandler, engine::Component);

void AudioEventHandler::ResetAudio() {
  m_elapsedTime = 0;
  // With an empty id the timer counts as finished, so the updates never try to play it.
  m_done = m_audioId.empty();
}

void AudioEventHandler::OnStart() {
  ResetAudio();  // the id may have been set after the component was enabled
  if (m_playOnStart) PlayAudioEvent(m_audioId);
}

void AudioEventHandler::OnUpdate() {
  if (m_done) return;
  m_elapsedTime += engine::time::FrameTime();
  // A delay of 0 passes in the first update.
  if (m_elapsedTime < m_delay) return;
  m_done = true;
  PlayAudioEvent(m_audioId);
}

void AudioEventHandler::PlayAudioEvent(const std::string& id) {
  // The entity serves only the debug output and the error message, and may be null.
  const auto* entity = Owner().GetInParents<Entity>();
  WylGameplay::AudioManager::DebugQueue("[AudioEventHandler]", id, "Entity",
                                        entity ? std::string_view(entity->ObjectName()) : "-", Owner().Position());
  if (!id.empty()) {
    WylGameplay::AudioManager::Play(id, GetStereoPanValue());
    return;
  }
  const std::string source =
      entity && entity->Config() ? "entity=" + entity->Config()->id : "gameobject=" + ObjectName();
  WylCommon::WylLogger::GetLogger<AudioEventHandler>().Error("AudioEventHandler empty id in " + source);
}

float AudioEventHandler::GetStereoPanValue() const {
  if (toolkit::Root::Of(Owner())) return 0;  // part of a screen
  const engine::Camera* camera = engine::Camera::Main();
  // From that side the battlefield's left and right are swapped, so the sign of the pan is turned
  // around.
  const bool isSeenFromBehind = camera && camera->Owner().Position().z >= 1;
  // Halfway to the maximum x gives 0.5, or -0.5 when seen from behind.
  const float pan = Owner().Position().x / AudioConfig::COMBAT_MAP_MAX_X_POSITION;
  return isSeenFromBehind ? -pan : pan;
}
