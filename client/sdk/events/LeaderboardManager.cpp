/*
 * Posts a score to a numbered leaderboard, together with the rule for merging it into the old
 * score.
 */
#include "client/sdk/events/LeaderboardManager.h"

#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

void LeaderboardManager::ReportScore(std::int32_t leaderboardId, const std::string& context, UpdateType update,
                                     std::int32_t score, const std::vector<std::string>& info) {
  // The enumerator's name is sent in lower case, Max as "max", so renaming one changes the
  // request.
  Json data = Json::Table({{"score", score}, {"info", info}, {"update", engine::ToLower(engine::EnumName(update))}});
  if (!context.empty()) data.Set("context", context);
  Hub().ApiEndPoint()->Post("/leaderboards/" + std::to_string(leaderboardId), data);
}

}  // namespace Hux::Zentro
