/*
 * Converts between an existing alliance, the values being edited, and the data sent to create an
 * alliance. It also supplies the steps of the minimum score and the price of a rename.
 */
#include "client/social/alliance/AllianceDetails.h"

#include "client/core/text/Localizer.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/GlobalValues.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "engine/core/Log.h"

AllianceDetails::AllianceDetails(const Hux::Zentro::Alliance& alliance)
    : badgeId(AllianceUtils::GetAllianceBadgeId(alliance)),
      pubType(alliance.pubType),
      allianceName(alliance.name),
      allianceTag(alliance.tag),
      allianceMessage(alliance.msg),
      minChaseScore(AllianceUtils::GetMinJoinRequirement(alliance, "pcs")),
      numFreeEdits(AllianceUtils::GetNumFreeEdits(alliance)),
      aveAnyoneKickoff(alliance.aveTog) {}

// The modulus is one step above the maximum, so that the maximum itself can be reached. With a
// step of 100 and a maximum of 300, end is 400: 200 becomes 300, then 400 % 400 gives 0.
void AllianceDetails::CycleMinChaseScore() {
  const auto& config = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
  const int step = config.AllianceJoinMinChaseScoreStep, end = config.AllianceJoinMinChaseScoreMax + step;
  // If the configuration has zeros for both values, end is 0 and the modulo would divide by zero,
  // so the score stays as it is.
  if (end > 0) minChaseScore = (minChaseScore + step) % end;
}

std::vector<RedeemerObject> AllianceDetails::RenameCost() {
  const std::string& price = BalanceDataFacade::Instance().global_values().AllianceRenameCost;
  std::optional<RedeemerPayload> payload;
  // A price that can't be parsed leaves the payload empty, and callers then get an empty list.
  engine::Guarded("reading the price of a new alliance name",
                  [&] { payload = RedeemerUtil::CreateRedeemerPayloadFromString(price, /*isSpends=*/true); });
  return payload ? payload->spends : std::vector<RedeemerObject>();
}

Hux::Zentro::AllianceCreateData AllianceDetails::ToAllianceCreateData() const {
  using engine::Json;
  Hux::Zentro::AllianceCreateData data;
  data.name = allianceName;
  data.tag = allianceTag;
  data.msg = allianceMessage;
  data.faction = LocalPlayerUtils::Faction();
  data.pubType = pubType;
  data.lang = Hux::Localizer::GetZentroLanguageCode(Hux::Localizer::Current());
  // The requirement is written even when the minimum is 0.
  data.joinReqs.Append(Json::Table({{"path", kMemberJoinRequirementChaseScorePath}, {"val", minChaseScore}}));
  data.data = Json::Table({{"badge", badgeId}, {"numFreeEdits", numFreeEdits}});
  data.aveAnyoneKickoff = aveAnyoneKickoff;
  return data;
}
