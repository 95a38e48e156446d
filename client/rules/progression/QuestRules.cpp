#include "client/rules/progression/QuestRules.h"

#include <algorithm>

#include "client/rules/data/GameData.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/QuestLog.h"

void QuestRules::CountTrade(QuestLog& log, std::string_view faction) {
  const auto quest = std::ranges::find_if(log.active, [faction](const QuestData& each) {
    const QuestsConfig* config = RulesFacade::Instance().GetQuestsConfig(each.questId, faction);
    return config && config->type == "Trade";
  });
  if (quest != log.active.end()) ++quest->requirements["ANY"];
}
