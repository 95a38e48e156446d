/*
 * Keeps a quest window transparent until the camera's delay has passed, then reveals it, and picks
 * the giver's portrait for the player's faction.
 */
#include "client/progression/quests/screens/QuestScreens.h"

#include "client/progression/quests/screens/QuestingUI.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/ui/kit/PlayerFaction.h"
#include "toolkit/motion/Tweens.h"

engine::Routine QuestScreens::DelayShow(engine::Ref<engine::SceneObject> window, engine::Ref<toolkit::Sprite> giver) {
  constexpr float kFadeSeconds = 0.25f;
  toolkit::AlphaTween::Begin(*window, 0, 0);
  if (const float wait = QuestingUI::GetQuestUiDelayDuration(); wait > 0) co_await engine::Seconds(wait);
  // The window may have been destroyed during the wait, so it is tested again before use.
  if (!window) co_return;
  if (giver) giver->Owner().SetActive(true);
  toolkit::AlphaTween::Begin(*window, kFadeSeconds, 1);
}

void QuestScreens::ShowPortrait(toolkit::Sprite& portrait, const QuestGiversConfig& giver) {
  portrait.SetSpriteName(PlayerFaction::IconForCurrentFactionWithIcons(giver.uiIconTehlani, giver.uiIconKovant));
}
