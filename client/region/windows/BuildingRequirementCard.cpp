/*
 * Keeps a picture path and a level and writes them to the widgets when either the data or the
 * badge arrives, skipping widgets that are not there yet, so Initialize may run before or after
 * the badge has loaded.
 */
#include "client/region/windows/BuildingRequirementCard.h"

#include <utility>

#include "client/core/runtime/Util.h"
#include "client/ui/kit/UIHelper.h"

REGISTER_CLASS(BuildingRequirementCard, engine::Component);

void BuildingRequirementCard::Initialize(std::string newIconPath, int newLevel) {
  iconPath = std::move(newIconPath);
  level = newLevel;
  Refresh();
}

void BuildingRequirementCard::OnStart() {
  if (!sci_levelLabel) return;
  // A badge that is already loaded is handled directly, because its event may have fired before
  // anyone subscribed.
  if (sci_levelLabel->IsReady()) return OnBadgeReady();
  sci_levelLabel->instanceReady += {this, &BuildingRequirementCard::OnBadgeReady};
}

// Puts the badge in front of the picture.
void BuildingRequirementCard::OnBadgeReady() {
  engine::SceneObject* badge = sci_levelLabel->Instance();
  levelLabel = Hux::Util::FindComponentUnder<toolkit::Label>(badge, "Label");
  const auto* picture = texture ? texture->Owner().Get<toolkit::Widget>() : nullptr;
  if (picture) UIHelper::AddDepthOffsetToWidgets(badge, picture->Depth());
  Refresh();
}

void BuildingRequirementCard::Refresh() {
  if (texture) texture->SetBaseTexturePath(iconPath);
  if (levelLabel) levelLabel->SetText(std::to_string(level));
}
