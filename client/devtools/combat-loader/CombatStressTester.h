#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Json.h"
#include "engine/gui/DevTool.h"

class CombatLoaderPopup;
namespace WylGameplay {
class CombatLordContext;
}

// Plays battles in a loop, for example overnight: each time CombatLoaderPopup opens, starts a random battle or joins a
// running one. After a failure, the loop continues when the popup opens again.
class CombatStressTester : public engine::DevTool {
 public:
  using Context = std::shared_ptr<WylGameplay::CombatLordContext>;
  static constexpr float CYCLE_TIMEOUT_PopUp = 2;  // seconds
  static constexpr float CYCLE_TIMEOUT_InContext = 4;

  static void create(CombatLoaderPopup& popup);
  static void create(const Context& context);  // ends this battle after some seconds
  static void deinit();

 protected:
  void OnUpdate() override;

 private:
  static CombatStressTester& Get();
  void inPopup(CombatLoaderPopup* popup);
  void inContext(const Context& context);
  bool CountDown();  // returns whether the next action is due
  void UpdateInPopup();
  void UpdateInContext();
  void OnCombats(const engine::Json& battles);
  void Draw() override;

  static inline engine::Ref<CombatStressTester> m_instance;

  engine::Ref<CombatLoaderPopup> m_popup;
  std::weak_ptr<WylGameplay::CombatLordContext> m_context;
  float m_timeout = 0;                 // seconds until the next action; 0 or less: none is planned
  std::vector<std::string> m_history;  // latest entry last
  std::vector<std::string> m_combatsStarted;
  int m_numBattles = 0;
};
