/*
 * Fills in the alliance and score parts of overlays. The alliance is looked up by its id and shown
 * through a callback, while the score is written at once into child objects found by their path; a
 * child that isn't found is skipped.
 */
#include "client/ui/kit/OverlayUtils.h"

#include <fmt/format.h>

#include "client/core/runtime/Util.h"
#include "client/sdk/social/Alliance.h"
#include "client/social/AllianceUtils.h"

void OverlayUtils::SetupAlliance(std::int64_t allianceId, toolkit::Label& nameLabel, toolkit::Widget& icon) {
  const auto show = [name = engine::Ref(&nameLabel),
                     icon = engine::Ref(&icon)](const std::shared_ptr<Hux::Zentro::Alliance>& alliance) {
    // The alliance may arrive after the overlay has gone, hence the references and this check.
    if (!name || !icon) return;
    name->Owner().SetActive(alliance != nullptr);
    icon->Owner().SetActive(alliance != nullptr);
    if (!alliance) return AllianceUtils::RemoveAllianceBadge(*icon);
    name->SetText(AllianceUtils::GetAllianceTagName(*alliance));
    AllianceUtils::AddOrUpdateAllianceBadge(*alliance, *icon);
  };
  // Clears what an earlier alliance left behind, so that it doesn't stay visible during loading.
  // For an id of 0 or less, it ends here.
  show(nullptr);
  if (allianceId > 0) AllianceUtils::GetAlliance(allianceId, show);
}

void OverlayUtils::SetSacredSiteScore(engine::SceneObject& scoreObject, std::int32_t score, std::string_view title) {
  scoreObject.SetActive(true);
  if (auto* label = Hux::Util::FindComponent<toolkit::Label>(&scoreObject, "AllScore/Label")) {
    // The sign format would turn 0 into "+0", so 0 is handled apart.
    label->SetText(score == 0 ? "-" : fmt::format("{:+}", score));
  }
  if (auto* label = Hux::Util::FindComponent<toolkit::Label>(&scoreObject, "Title")) label->SetText(title);
}
