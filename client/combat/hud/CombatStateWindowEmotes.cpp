// Emotes, and notifications about players who leave or return.
#include "client/combat/hud/CombatStateWindow.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "client/kernel/WylLogger.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/CombatConfigManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/input/Listener.h"

// ---- Emotes

// Observers can't send emotes, because nobody would see them.
bool CombatStateWindow::showEmotesButton() const {
  using namespace SimBridge;
  // Replays and campaign battles have no emotes either.
  const enSimContextTypes contextType = m_simKnob->simContextType;
  if (contextType == SIMCTXT_Combat_Replay || contextType == SIMCTXT_Combat_SimObserver ||
      m_simKnob->IsCampaignCombat())
    return false;
  // A hidden feature removes the button. A disabled one keeps it, and OnEmoteButton then tells the
  // player why nothing opens.
  return NUEUtils::IsNUEIslandComplete() && !FeatureKillManager::IsFeatureHidden(FeatureKillManager::COMBAT_EMOTES);
}

void CombatStateWindow::SetupEmotes() {
  if (!PlayerEmotes.empty()) SetupEmotes(*PlayerEmotes.front(), {this, &CombatStateWindow::OnEmote0Clicked});
}

// Gives each emote of the local player's faction a button, using the list's first child as the
// pattern for further ones. With one child and four pictures, three copies are added. A button's
// place in the list is the emote's number, which OnEmoteClicked relies on, so the pictures must be
// assigned in order.
void CombatStateWindow::SetupEmotes(toolkit::Grid& grid, const engine::Action<SceneObject*>& onClick) const {
  SceneObject& list = grid.Owner();
  if (!showEmotesButton()) return list.Parent()->SetActive(false);
  const auto& settings = config::CombatConfigManager::Instance()->Data;
  const auto* pictures = settings ? settings->FactionEmotes.Find(LocalPlayerUtils::Faction()) : nullptr;
  // Without settings, pictures for the faction or a first child to copy, the list is left as the
  // template made it.
  if (!pictures || list.ChildCount() == 0) return;
  while (list.ChildCount() < pictures->size()) Hux::Util::AddChild(&list, list.Child(0));
  for (std::size_t i = 0; i < pictures->size(); ++i) {
    SceneObject& button = *list.Child(i);
    button.GetInChildren<Hux::UITextureRef>(engine::Inactive::Included)->SetBaseTexturePath((*pictures)[i]);
    toolkit::Listener::Get(button).onClick = AudioClick::Add(onClick);
  }
  grid.Reposition();
}

void CombatStateWindow::OnEmoteButton() {
  // Tested before showEmotesButton, so that a press on a disabled feature gets an answer and isn't
  // silently ignored.
  if (FeatureKillManager::IsFeatureDisabled(FeatureKillManager::COMBAT_EMOTES)) {
    return FloatingTextManager::SpawnTextUI("ID_FEATURE_DISABLED");
  }
  if (PlayerEmotes.empty() || !showEmotesButton()) return;
  AudioClick::Play();
  SceneObject& list = PlayerEmotes.front()->Owner();
  list.SetActive(!list.IsActive());
}

void CombatStateWindow::OnEmote0Clicked(SceneObject* clicked) {
  if (PlayerEmotes.empty() || !PlayerEmotes.front()) {
    return WylCommon::WylLogger::GetLogger<CombatStateWindow>().Error("OnEmote0Clicked PlayerEmotes[0] == null");
  }
  OnEmoteClicked(clicked, *PlayerEmotes.front());
}

// Sends the clicked button's index as the emote: the third button sends 2. If the button isn't in
// the list or the battle's context is gone, nothing is sent, but the list closes anyway.
void CombatStateWindow::OnEmoteClicked(const SceneObject* clicked, toolkit::Grid& grid) const {
  const std::vector<SceneObject*> buttons = grid.GetChildList();
  const auto found = std::ranges::find(buttons, clicked);
  const auto context = Context();
  if (found != buttons.end() && context) {
    context->DispatchEmote(LocalPlayerUtils::Faction(), static_cast<std::int32_t>(found - buttons.begin()));
  }
  grid.Owner().SetActive(false);
}

// With three players including the neutral one, 0 and 1 have a position, while 2 and negative
// values give -1. The range is tested before the cast to 32 bits, so a large value can't wrap
// around to a valid index.
std::int64_t CombatStateWindow::FindHudPosition(std::int64_t playerIndex) {
  // The last player is the neutral one.
  const bool isFighter = playerIndex >= 0 && playerIndex < m_playerManager->GetNumPlayers(*m_simKnob) - 1;
  if (!isFighter) return -1;
  return static_cast<std::int64_t>(GetHudPlayerPositionForSimPlayerIndex(static_cast<std::int32_t>(playerIndex)));
}

// ---- Leaving and returning players

void CombatStateWindow::CreatePlayerJoinedNotification(std::int32_t playerIndex, const std::string& name, bool joined) {
  // Callers needn't know whether a window exists. Without one, or without its container, the
  // notification is dropped.
  CombatStateWindow* window = Instance();
  if (window && window->m_playerJoined) window->m_playerJoined->Add(window->m_simKnob, playerIndex, name, joined);
}
