/*
 * Runs notification cards through a fixed cycle: slide in, wait, slide out, destroy, then start
 * the next waiting card. The container moves from Show to HideNotif to AddNextNotif by timers,
 * while each card animates its own position in OnUpdate. m_activeNotif marks the container as busy
 * and decides whether Add shows a card or queues it.
 */
#include "client/combat/hud/PlayerJoinedContainer.h"

#include <algorithm>

#include "client/assets/BundleManager.h"
#include "client/combat/reports/cards/BattleNotificationCard.h"
#include "client/combat/session/PlayerManager.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioManager.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/ui/kit/PlayerFaction.h"
#include "engine/anim/Easing.h"
#include "engine/core/Find.h"
#include "engine/core/Time.h"
#include "toolkit/text/Label.h"

using engine::SceneObject;
using engine::Vector3;
using WylGameplay::PlayerManager;

// ---- One card

PlayerJoinedNotification* PlayerJoinedNotification::Create(Knob simKnob, SceneObject& parent, std::int32_t playerIndex,
                                                           std::string name, bool joined) {
  SceneObject* card = Hux::Util::AddChild(&parent, BundleManager::Load("UI/SharedComponents/BattleNotification"));
  // Only the x scale is read, so the parent needs a uniform scale other than zero. A parent at 0.5
  // gives the card a scale of 2, which makes 1 on screen.
  card->SetLocalScale(Vector3(1 / parent.LocalScale().x));  // cancels the parent's scale
  auto* notification = card->Add<PlayerJoinedNotification>();
  notification->m_simKnob = std::move(simKnob);
  notification->m_playerIndex = playerIndex;
  notification->m_playerName = std::move(name);
  notification->m_joining = joined;
  return notification;
}

// Reads the fields that Create fills after it has added the component.
void PlayerJoinedNotification::OnStart() {
  const auto setLabel = [this](const char* part, const std::string& text) {
    Owner().Find(part)->GetInChildren<toolkit::Label>(engine::Inactive::Included)->SetText(text);
  };
  setLabel("Title", Hux::Localizer::GetString(m_joining ? "ID_PLAYERJOINING_HEADER" : "ID_PLAYERQUIT_HEADER"));
  setLabel("Description", m_playerName);
  setLabel("TimerLabel", Hux::Localizer::GetString(m_joining ? "ID_PLAYERJOINING_ACTION" : "ID_PLAYERQUIT_ACTION"));
  Owner().Find("Checkmark Icon")->SetLocalRotation(engine::AngleAxis(m_joining ? -90.f : 90.f, {0, 0, 1}));
  ShowPortrait();
}

void PlayerJoinedNotification::ShowPortrait() {
  const PlayerManager& players = *PlayerManager::GetInstance();
  const auto* commander =
      WorldRulesFacade::Instance().GetCommanderConfig(players.GetPlayerCommanderIdByIndex(*m_simKnob, m_playerIndex));
  const auto* card = Owner().Get<BattleNotificationCard>();
  // If any of these is missing, the card keeps the portrait it was created with.
  if (!commander || !card || !card->portraitTexture) return;
  card->portraitTexture->SetBaseTexturePath(
      PlayerFaction::IconTexturePathForCurrentFaction(commander->radialSpriteName));
  const bool isLocal = m_playerIndex == players.UnsafeLocalPlayerIndex();
  card->portraitTexture->Owner().SetLocalScale({isLocal ? 1 : -1, 1, 1});  // portraits of other players are mirrored
}

// Starts from the current position, so a new destination during a slide causes no jump. `seconds`
// must be above zero, or OnUpdate returns early and the card stays where it is.
void PlayerJoinedNotification::SetDestination(const Vector3& destination, float seconds) {
  m_source = Owner().LocalPosition();
  m_destination = destination;
  m_moveTime = m_moveTimeout = seconds;
}

void PlayerJoinedNotification::OnUpdate() {
  if (m_moveTimeout <= 0) return;
  m_moveTimeout = std::max(m_moveTimeout - engine::time::FrameTime(), 0.f);
  // The share of time that has passed, before easing: with 0.125 of 0.5 seconds left, it is 1 -
  // 0.25 = 0.75. The early return above also keeps a zero m_moveTime out of this division.
  const float progress = engine::Ease(engine::Easing::QuarticOut, 1 - m_moveTimeout / m_moveTime, 0, 1, 1);
  Owner().SetLocalPosition(glm::mix(m_source, m_destination, progress));
}

// ---- Queue of cards

void PlayerJoinedContainer::After(int milliseconds, void (PlayerJoinedContainer::*step)()) {
  // The callback holds a bare `this`, which is why the destructor clears m_next.
  m_next = Hux::Coroutines::SetTimeout([this, step] { (this->*step)(); }, milliseconds);
}

void PlayerJoinedContainer::Add(PlayerJoinedNotification::Knob simKnob, std::int32_t playerIndex,
                                const std::string& name, bool joined) {
  // Only waiting cards are searched, not the visible one. If a player's quit card is on screen and
  // the player rejoins, a second card is queued; if the player then quits again before it appears,
  // that queued card changes back to a quit card.
  if (Info* queuedInfo = engine::Find(m_queue, playerIndex, &Info::playerIndex)) {
    queuedInfo->joined = joined;
  } else if (m_activeNotif) {
    m_queue.push_back({std::move(simKnob), name, playerIndex, joined});
  } else {
    Show({std::move(simKnob), name, playerIndex, joined});
  }
}

void PlayerJoinedContainer::Show(const Info& card) {
  // Once the parent is gone, the card is dropped and no timer starts.
  if (!m_parent) return;
  m_activeNotif = PlayerJoinedNotification::Create(card.simKnob, *m_parent, card.playerIndex, card.name, card.joined);
  m_activeNotif->SetDestination({0, -170, 0}, 0.5f);
  // The time counts from the start of the slide, so the card rests for about 3.5 of the 4 seconds.
  After(VISIBLE_TIMEOUT, &PlayerJoinedContainer::HideNotif);
  WylGameplay::AudioManager::Play(card.joined ? "ui_socialnotification_appear" : "ui_socialnotification_leave");
}

void PlayerJoinedContainer::HideNotif() {
  if (!m_activeNotif || !m_parent) return;
  m_activeNotif->SetDestination({0, 200, 0}, 0.25f);
  // The slide takes 250 of these 500 milliseconds, so the card has normally arrived before it is
  // destroyed.
  After(HIDE_TIMEOUT, &PlayerJoinedContainer::AddNextNotif);
}

void PlayerJoinedContainer::AddNextNotif() {
  if (!m_activeNotif || !m_parent) return;
  // Clearing m_activeNotif lets Add show a card directly if the queue is empty.
  engine::Destroy(&std::exchange(m_activeNotif, nullptr)->Owner());
  if (m_queue.empty()) return;
  // The entry is moved out first because Show takes a reference, which pop_front would leave
  // dangling.
  const Info next = std::move(m_queue.front());
  m_queue.pop_front();
  Show(next);
}
