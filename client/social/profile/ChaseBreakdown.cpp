/*
 * Copies five integer stats of a player's profile, looked up by their keys, into labels, and
 * activates the owner object; a null profile leaves everything unchanged.
 */
#include "client/social/profile/ChaseBreakdown.h"

#include "client/sdk/chat/UserProfile.h"

REGISTER_CLASS(ChaseBreakdown, engine::Component);

void ChaseBreakdown::SetUserProfile(const Hux::Zentro::UserProfile* profile) {
  if (!profile) return;
  Owner().SetActive(true);
  const auto show = [profile](toolkit::Label& label, std::string_view stat) {
    label.SetText(std::to_string(profile->GetIntStat(stat)));
  };
  show(*breakdownChaseScore, "pcs");
  show(*buildingScore, "pbs");
  show(*playerLevelScore, "pls");
  show(*heroScore, "phs");
  show(*troopScore, "pts");
}
