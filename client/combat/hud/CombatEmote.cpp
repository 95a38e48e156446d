/*
 * Plays an emote as an animated icon. An event reaches `OnEmote`, which picks the picture and
 * calls `Show`; this starts the first state and enables updates. `OnUpdate` then leads through
 * Appear, Idle and Fade, 1.5 seconds in all, and disables the component again. An emote that
 * arrives meanwhile starts over from Appear.
 */
#include "client/combat/hud/CombatEmote.h"

#include <cmath>

#include "client/combat/hud/CombatStateWindow.h"
#include "client/combat/scene/EventManager.h"
#include "client/rules/CombatConfigManager.h"
#include "engine/anim/Easing.h"
#include "engine/core/Time.h"

REGISTER_CLASS(CombatEmote, engine::Component);

using engine::Easing;
using engine::Vector3;
using WylGameplay::EventManager;

static constexpr float kStateSeconds[] = {0.75f, 0.5f, 0.25f};  // duration of each state

void CombatEmote::OnStart() {
  if (auto* events = EventManager::GetInstance()) {
    events->Register(EventManager::COMBAT_EMOTE, {this, &CombatEmote::OnEmote});
  }
  SetEnabled(false);
}

void CombatEmote::OnDestroy() {
  if (auto* events = EventManager::GetInstance()) {
    events->Unregister(EventManager::COMBAT_EMOTE, {this, &CombatEmote::OnEmote});
  }
}

// `emote` comes from the sender's client. It names the player, the faction, and the index of the emote.
void CombatEmote::OnEmote(const engine::Json& emote) {
  auto* window = Owner().GetInParents<CombatStateWindow>();
  // Every player's component gets the event; only the one at the sender's HUD position goes on.
  if (!window || window->FindHudPosition(emote["playerIdx"].Integer(-1)) != PlayerIndex) return;
  const auto& settings = config::CombatConfigManager::Instance()->Data;
  const auto* pictures = settings ? settings->FactionEmotes.Find(emote["faction"].Text()) : nullptr;
  const std::int64_t emoteType = emote["emoteType"].Integer(-1);
  // A missing index becomes -1 and is refused. With four pictures, 0 to 3 are accepted.
  if (pictures && emoteType >= 0 && emoteType < std::ssize(*pictures)) Show((*pictures)[emoteType]);
}

void CombatEmote::Show(const std::string& texture) {
  TextureRef->SetBaseTexturePath(texture);
  Icon->SetActive(true);
  Icon->SetLocalRotation(engine::kNoRotation);
  // A copy, so that changing `Destination` doesn't disturb an emote in progress.
  m_dest = Destination;
  Enter(State::Appear);
  // Shrinks the icon before it is first drawn; otherwise it could flash at its previous size.
  SetScaleAndPosition(0, 0);
  SetEnabled(true);
}

void CombatEmote::Enter(State state) {
  m_state = state;
  m_timeout = kStateSeconds[static_cast<int>(state)];
}

void CombatEmote::SetScaleAndPosition(float scale, float progress) const {
  Icon->SetLocalScale(Vector3(scale));
  Icon->SetLocalPosition(m_dest * progress);
}

void CombatEmote::OnUpdate() {
  constexpr float kMaxAngle = 40, kSpeed = 6;  // of the wobble, in degrees and radians per second
  m_timeout -= engine::time::FrameTime();
  m_rotateTime += engine::time::FrameTime();
  const bool isOver = m_timeout <= 0;
  // Runs from 0 to 1 within a state: with 0.25 of Fade's 0.25 seconds left it is 0, with 0.125
  // left it is 0.5.
  const float t = 1 - m_timeout / kStateSeconds[static_cast<int>(m_state)];
  switch (m_state) {
    case State::Appear:
      if (isOver) {
        Enter(State::Idle);
      } else {
        SetScaleAndPosition(t, engine::Ease(Easing::BounceOut, t, 0, 1, 1));
      }
      break;
    case State::Idle:
      if (isOver) Enter(State::Fade);
      break;
    case State::Fade:
      if (isOver) {
        SetEnabled(false);
        Icon->SetActive(false);
        Icon->SetLocalPosition(Vector3(0));
      } else {
        const float fadedFraction = engine::Ease(Easing::QuarticIn, t, 0, 1, 1);
        SetScaleAndPosition(1 - fadedFraction, 1 - fadedFraction);
      }
      break;
  }
  // One swing to both sides takes 2π / 6, about 1.05 seconds.
  Icon->SetLocalRotation(engine::AngleAxis(kMaxAngle * std::sin(kSpeed * m_rotateTime), {0, 0, 1}));
}
