/*
 * Keeps battles going without a user by alternating between two phases that share one countdown.
 * While a popup is registered, the countdown leads to a query for the running battles, and the
 * answer decides whether to start a battle or join one. While a battle context is alive, the
 * countdown leads to quitting that battle. Each action happens once per countdown, so the loop
 * advances only when the popup or the battle registers itself again through create.
 */
#include "client/devtools/combat-loader/CombatStressTester.h"

#include <fmt/format.h>
#include <imgui/imgui.h>

#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/CombatManager.h"
#include "client/core/data/Dot.h"
#include "client/devtools/combat-loader/CombatLoaderPopup.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(CombatStressTester, engine::Component);

// Creates the single instance on first use. Its object is kept across scenes, so the history and
// the list of started battles survive the change between popup and battle.
CombatStressTester& CombatStressTester::Get() {
  if (!m_instance) {
    engine::SceneObject* object = engine::SceneObject::Create("CombatStressTester");
    object->KeepAcrossScenes();
    m_instance = object->Add<CombatStressTester>();
  }
  return *m_instance;
}

void CombatStressTester::create(CombatLoaderPopup& popup) { Get().inPopup(&popup); }
void CombatStressTester::create(const Context& context) { Get().inContext(context); }

// Forgets the popup and the battle but keeps the instance and its history. Without an instance it
// does nothing, rather than creating one through Get.
void CombatStressTester::deinit() {
  if (!m_instance) return;
  m_instance->inPopup(nullptr);
  m_instance->inContext(nullptr);
}

void CombatStressTester::inPopup(CombatLoaderPopup* popup) {
  m_popup = popup;
  if (popup) m_timeout = CYCLE_TIMEOUT_PopUp;
}

// Waits 4 seconds plus a random share of up to 2 more. A null context leaves the countdown as it
// is, since the popup uses the same one.
void CombatStressTester::inContext(const Context& context) {
  m_context = context;
  if (context) m_timeout = CYCLE_TIMEOUT_InContext + engine::random::Range(0.0f, 2.0f);
}

// ---- Each frame

static void KeepLatest(std::vector<std::string>& list, std::size_t maxCount) {
  // The size check is also what keeps the iterator arithmetic in range: a shorter list would give
  // a position before its beginning.
  if (list.size() > maxCount) list.erase(list.begin(), list.end() - static_cast<std::ptrdiff_t>(maxCount));
}

void CombatStressTester::OnUpdate() {
  if (m_popup) UpdateInPopup();
  if (!m_context.expired()) UpdateInContext();
  KeepLatest(m_history, 10);
  KeepLatest(m_combatsStarted, 100);
}

// Returns true only in the call that takes the time below zero. Later calls stop at the first
// check until m_timeout is set again, so an action does not repeat each frame.
bool CombatStressTester::CountDown() {
  if (m_timeout <= 0) return false;
  m_timeout -= engine::time::FrameTime();
  return m_timeout < 0;
}

void CombatStressTester::UpdateInPopup() {
  if (!CountDown()) return;
  const auto* hub = Hux::Zentro::Hub::Instance();
  if (!hub || !hub->LoginManager->LocalUser()) {
    // The countdown has just run out, so it must be set again here, or the popup would never retry
    // after the login.
    m_timeout = CYCLE_TIMEOUT_PopUp;
    return;
  }
  hub->Find<CombatManager>()->getDebugCombats({this, &CombatStressTester::OnCombats});
}

void CombatStressTester::UpdateInContext() {
  if (!CountDown()) return;
  m_history.emplace_back("leaving combat");
  // Relies on OnUpdate, which calls this method only after checking that the context has not
  // expired.
  m_context.lock()->EndGame(WylGameplay::EndGameType::kEndGame_Quit);
}

void CombatStressTester::OnCombats(const engine::Json& battles) {
  constexpr std::size_t kMaxBattles = 5;
  m_history.push_back(fmt::format("combats: {}", battles.Size()));
  // The popup can be gone by the time the answer arrives.
  if (!m_popup) return;
  if (battles.Size() < kMaxBattles) {
    // The number counts attempts, so a battle that fails to start uses one up too.
    m_history.push_back(fmt::format("  starting combat {}", ++m_numBattles));
    try {
      if (const auto id = m_popup->StartCombat()) m_combatsStarted.push_back(*id);
    } catch (const std::exception& error) {
      // The error ends only this attempt. No new countdown is set, so the next one begins when a
      // popup registers.
      engine::log::Error("Battle {} of the stress test cannot start: {}", m_numBattles, error.what());
    }
    return;
  }
  const auto index = static_cast<std::size_t>(engine::random::Range(0, static_cast<int>(battles.Size())));
  const std::string id = Hux::Dot::String("BattleKnobId", battles[index]);
  // Battles started here are joined as a player, others as an observer. Only the latest 100 IDs
  // are kept, so an older battle of its own would also be observed.
  const bool isObserver = !engine::Contains(m_combatsStarted, id);
  m_popup->JoinCombat(id, isObserver);
  m_history.push_back(fmt::format("  joining combat={} observer={}", index, isObserver ? "True" : "False"));
}

// ---- History

void CombatStressTester::Draw() {
  // Lines are 30 pixels apart from y = 50, so the tenth entry is drawn at y = 320.
  for (std::size_t i = 0; i < m_history.size(); ++i) {
    ImGui::GetBackgroundDrawList()->AddText({200, 50 + 30 * static_cast<float>(i)}, IM_COL32_WHITE,
                                            m_history[i].c_str());
  }
}
