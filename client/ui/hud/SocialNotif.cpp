/*
 * Announces featured battles on a card that slides in from the right and can be tapped or dragged
 * away. HandleLumoraTVEvent() receives a battle and either shows it or keeps it as pending.
 * OnFrame() moves the card according to m_state, from Hidden through AnimatingToVisible to Visible
 * and back through AnimatingToHidden; Dragging interrupts this until the finger lifts. Input
 * handlers change just the state or the drag distance, and the movement follows in the next frame.
 */
#include "client/ui/hud/SocialNotif.h"

#include <algorithm>
#include <cmath>

#include "client/army/rallies/LumoraTVEvent.h"
#include "client/combat/session/CombatManager.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/fx/AudioManager.h"
#include "client/modes/GameModeCog.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/GlobalValues.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/social/PlayerNameUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Time.h"
#include "toolkit/input/Listener.h"

using ReactiveViewLayer::Dispatcher;
using WylGameplay::GameModeCog;

static constexpr float VISIBLE_POSITION = -700;  // x of the card; at 0 it is off the screen

// ---- Rendering

static bool IsOwn(const LumoraTVEvent& event) {
  const std::int64_t me = LocalPlayerUtils::uid();
  return event.player1.Uid == me || event.player2.Uid == me;
}

ReactiveViewLayer::ElementPtr SocialNotif::Render() {
  auto root = GetComponentRoot();
  const auto card = root->Add(Bind("Anchor"));
  // Before the first battle there is nothing to name, so the labels stay as they are in the
  // prefab.
  if (!m_currentEvent) return root;
  const auto& [battle, player1, player2] = *m_currentEvent;
  // The text ids are put together from parts: a battle of the local player uses
  // ID_SOCIAL_FEATURED_BATTLE_SELF_TITLE and the matching _BODY.
  const std::string text = std::string("ID_SOCIAL_FEATURED_BATTLE_") + (IsOwn(*m_currentEvent) ? "SELF" : "OTHER");
  const bool isLocalPlayerSecond = player2.Uid == LocalPlayerUtils::uid();  // the local player is named first
  const auto nameOf = [](const LumoraTVEvent::Player& player) {
    return PlayerNameUtils::BuildName(player.ATag, player.Name);
  };
  card->Add(Bind("Title", GOP().SetLabelText(text + "_TITLE")));
  card->Add(Bind("Body", GOP().SetLabelText(Hux::Localizer::Substitute(text + "_BODY")
                                                .Param("player1", nameOf(isLocalPlayerSecond ? player2 : player1))
                                                .Param("player2", nameOf(isLocalPlayerSecond ? player1 : player2))
                                                .Build())));
  return root;
}

// ---- New battles

void SocialNotif::ComponentDidMount() {
  anchor->SetActive(false);
  toolkit::Listener& listener = toolkit::Listener::Get(*anchor);
  listener.onClick += {this, &SocialNotif::OnTap};
  listener.onDragStart += {this, &SocialNotif::OnDragStart};
  listener.onDrag += {this, &SocialNotif::OnDrag};
  listener.onDragEnd += {this, &SocialNotif::OnDragEnd};
  Listen(NoxTimeManager::Instance().OnUpdate, &SocialNotif::OnFrame);
  Dispatcher::RegisterHandler(this, &SocialNotif::HandleLumoraTVEvent);
}

void SocialNotif::ComponentWillUnmount() { Dispatcher::UnregisterHandler(this, &SocialNotif::HandleLumoraTVEvent); }

// Battles of other players are announced only in the base and on the map, not during a battle.
static bool MayShow(const LumoraTVEvent& event) {
  const auto modes = GameModeCog::GetInstance();
  // The player's own battles may appear in each mode. Without a GameModeCog the mode is unknown,
  // and the battle is shown as well.
  if (IsOwn(event) || !modes) return true;
  const std::string& mode = modes->GetCurrentStateName();
  return mode == GameModeCog::MODE_REGION || mode == GameModeCog::MODE_WORLD;
}

void SocialNotif::HandleLumoraTVEvent(const LumoraTVEvent& event) {
  const auto& rules = BalanceDataFacade::Instance().global_values().FeaturedBattle;
  if (FeatureKillManager::IsFeatureDisabled(FeatureKillManager::SOCIAL_FEATURED_BATTLE) ||
      LocalPlayerUtils::GetCommonsLevel() < rules.MinCommonsLevel) {
    return;
  }
  if (!MayShow(event)) {
    // One battle can wait at a time. The first one keeps its place and its time, and later ones
    // are dropped until it has been shown or has expired.
    if (m_pendingEvent) return;
    m_pendingEvent = std::make_shared<LumoraTVEvent>(event);
    m_pendingTime = engine::time::Game();
    return;
  }
  // Replaces a card that is already on the screen. The new slide then starts from where the card
  // is, and the time until it hides begins again once the slide ends.
  m_currentEvent = std::make_shared<LumoraTVEvent>(event);
  m_pendingEvent = nullptr;
  MarkDirty();
  WylGameplay::AudioManager::Play("ui_socialnotification_appear");
  anchor->SetActive(true);
  Slide(State::AnimatingToVisible);
}

void SocialNotif::ShowOrDropPending() {
  // Holds a second reference, because HandleLumoraTVEvent() clears m_pendingEvent while it still
  // has a reference to the event.
  const auto pendingEvent = m_pendingEvent;
  if (!pendingEvent) return;
  const auto& rules = config::CombatConfigManager::Instance()->Data;
  // Without rules the limit is 0, so a waiting battle is dropped as soon as game time has moved
  // on.
  const float maxWait = rules ? rules->SocialFeaturedBattleMinStartTime : 0;
  if (engine::time::Game() - m_pendingTime > maxWait) {
    m_pendingEvent = nullptr;
  } else if (MayShow(*pendingEvent)) {
    HandleLumoraTVEvent(*pendingEvent);
  }
}

// ---- Animation

void SocialNotif::OnFrame() {
  // A waiting battle gets its turn only while the card is hidden, so it does not replace one that
  // the player is reading.
  if (m_state == State::Hidden) return ShowOrDropPending();
  // The card follows the finger to the right but not past its resting place: a drag of 100 puts it
  // at -600, one of -50 leaves it at -700.
  if (m_state == State::Dragging) return MoveTo(std::max(m_dragAmount, 0.f) + VISIBLE_POSITION);
  const float now = engine::time::Game();
  if (m_state == State::Visible) {
    const auto& config = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
    if (now - m_visibleTime > config.SocialNotifAutoHideTimeout) Slide(State::AnimatingToHidden);
    return;
  }
  m_animTimeout -= engine::time::FrameTime();
  // Runs from 0 to 1 while the timeout counts down: with 0.2 of 0.5 seconds left, it is 0.6. The
  // limit keeps a long last frame from overshooting the target.
  const float progress = std::min(1 - m_animTimeout / m_animTime, 1.f);
  const bool isAppearing = m_state == State::AnimatingToVisible;
  // Appearing follows a quarter circle, fast at first and slow at the end: 0.6 becomes about 0.92,
  // so a card coming from 0 is already near -642. Hiding is linear.
  const float eased = isAppearing ? std::sqrt(1 - (progress - 1) * (progress - 1)) : progress;
  MoveTo(std::lerp(m_animSourcePos, isAppearing ? VISIBLE_POSITION : 0, eased));
  if (progress < 1) return;
  m_state = isAppearing ? State::Visible : State::Hidden;
  m_visibleTime = now;
  // Deactivated only after it has left the screen, since an active card would still take taps.
  if (!isAppearing) anchor->SetActive(false);
}

// Starts from the current position, so a slide can take over from a drag or from another slide
// without a jump. The duration must not be 0, because OnFrame() divides by it.
void SocialNotif::Slide(State state, float seconds) {
  m_state = state;
  m_animTime = m_animTimeout = seconds;
  m_animSourcePos = anchor->LocalPosition().x;
}

void SocialNotif::MoveTo(float x) { anchor->SetLocalPosition({x, 0, 0}); }

// ---- Input

void SocialNotif::OnTap(engine::SceneObject*) {
  AudioClick::Play();
  if (!m_currentEvent) {
    engine::log::Error("m_currentEvent == null");
    return Slide(State::AnimatingToHidden);
  }
  auto* combats = Hux::Zentro::Hub::Find<CombatManager>();
  // These battles cannot be watched from here, so the tap just dismisses the card.
  if (!combats || IsOwn(*m_currentEvent) || m_currentEvent->battleKnob.empty()) return Slide(State::AnimatingToHidden);
  combats->JoinCombat(m_currentEvent->battleKnob, /*observer=*/true, /*positionHash=*/0);
}

// The state alone stops a running slide and the countdown for hiding, because OnFrame() handles
// Dragging first.
void SocialNotif::OnDragStart(engine::SceneObject*) {
  m_dragAmount = 0;
  m_state = State::Dragging;
}

void SocialNotif::OnDrag(engine::SceneObject*, engine::Vector2 delta) { m_dragAmount += delta.x; }

void SocialNotif::OnDragEnd(engine::SceneObject*) {
  constexpr float kThreshold = -525, kSecondsPerUnit = 0.0005f;
  const float x = anchor->LocalPosition().x;
  // A card dragged more than 175 units from its resting place leaves, otherwise it returns: -400
  // hides it, -600 does not. The card is never left of -700 here, so the duration is at least 525
  // * 0.0005 = 0.26 seconds and not 0.
  Slide(x > kThreshold ? State::AnimatingToHidden : State::AnimatingToVisible,
        std::abs(VISIBLE_POSITION - (x - kThreshold)) * kSecondsPerUnit);
}
