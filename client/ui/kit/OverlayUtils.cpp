#include "client/ui/kit/OverlayUtils.h"

#include <fmt/format.h>

#include "client/core/runtime/Util.h"
#include "toolkit/text/Label.h"

void OverlayUtils::SetSacredSiteScore(engine::SceneObject& scoreObject, std::int32_t score, std::string_view title) {
  scoreObject.SetActive(true);
  if (auto* label = Hux::Util::FindComponent<toolkit::Label>(&scoreObject, "AllScore/Label")) {
    label->SetText(score == 0 ? "-" : fmt::format("{:+}", score));
  }
  if (auto* label = Hux::Util::FindComponent<toolkit::Label>(&scoreObject, "Title")) label->SetText(title);
}
