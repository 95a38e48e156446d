/*
 * Parses the scores in a reply one by one, logging failures, so that a bad score does not cost the
 * caller the others.
 */
#include "client/combat/session/CombatLiveScore.h"

#include "client/kernel/WylLogger.h"
#include "engine/core/Class.h"

std::vector<std::shared_ptr<CombatLiveScoreEntry>> CombatLiveScoreReply::GetLiveScoreEntries() const {
  std::vector<std::shared_ptr<CombatLiveScoreEntry>> entries;
  for (const std::optional<std::string>& text : listLiveScoreJson) {
    // The null entry is added first, so that each way of skipping a text still keeps the result's
    // indexes equal to those of the list.
    auto& entry = entries.emplace_back();
    if (!text) continue;
    try {
      auto liveScore = std::make_shared<CombatLiveScoreEntry>(engine::ReadRecordText<CombatLiveScoreEntry>(*text));
      if (liveScore->headerInfo.verScorecard == CombatLiveScoreEntry::HeaderInfo::SCORECARD_VERSION)
        entry = std::move(liveScore);
    } catch (...) {
      auto& log = WylCommon::WylLogger::GetLogger<CombatLiveScoreReply>();
      log.ReportException(std::current_exception(), /*suppressed=*/true, "Parsing LiveScore entry");
    }
  }
  return entries;
}
