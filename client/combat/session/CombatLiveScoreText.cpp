/*
 * Builds the text section by section: a heading at the start of a line, then an indented line for
 * each value, with the names padded so that the values line up.
 */
#include "client/combat/session/CombatLiveScoreText.h"

#include <fmt/format.h>

#include <string_view>

#include "client/combat/session/CombatLiveScore.h"
#include "engine/core/Enum.h"

std::string ToText(const CombatLiveScoreEntry& score) {
  std::string text = "LiveScore:";
  // Pads the name to 28 characters: "idxSequence" has 11, so 17 spaces follow before the colon.
  // The value can be of any type that fmt can format, such as a string, number or boolean.
  const auto add = [&text](std::string_view name, const auto& value) {
    text += fmt::format("\n  {:<28}: {}", name, value);
  };
  text += "\nIdentityInfo:";
  add("uuidBattleKnobId", score.identityInfo.uuidBattleKnobId);
  add("cidContinent", score.identityInfo.cidContinent);
  text += "\nHeaderInfo:";
  add("verScorecard", score.headerInfo.verScorecard);
  add("idxSequence", score.headerInfo.idxSequence);
  // Enums are written by name, so the log can be read without looking up numbers.
  add("statusScorecard", engine::EnumName(score.headerInfo.statusScorecard));
  add("utcScorecardUpdatedMillis", score.headerInfo.utcScorecardUpdatedMillis);
  text += "\nCombatOverview:";
  add("combatPhase", engine::EnumName(score.combatOverview.combatPhase));
  add("timeRemainingSecs", score.combatOverview.timeRemainingSecs);
  add("utcMayhemBegunMillis", score.combatOverview.utcMayhemBegunMillis);
  // The heading carries the count, so an empty list still shows as "(0 combatants)".
  text += fmt::format("\nCombatantStatus: ({} combatants)", score.combatantStatus.size());
  for (std::size_t i = 0; i < score.combatantStatus.size(); ++i) {
    const CombatLiveScoreEntry::PlayerEntry& player = score.combatantStatus[i];
    // The combatants are numbered from 0, as in the vector.
    add("|-- Combatant#", i);
    add("|-- uidPlayer", player.uidPlayer);
    add("|-- isPlayerHuman", player.isPlayerHuman);
    add("|-- commanderHealth", player.commanderHealth);
    add("'-- numStars\t", player.numStars);
  }
  return text;
}
