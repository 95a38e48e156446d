/*
 * Fills the badge object after mounting and again after each update, so a change of the props or
 * of the alliance store reaches it.
 */
#include "client/social/alliance/AllianceBadgeView.h"

#include "client/social/AllianceBadge.h"

using ReactiveViewLayer::ElementPtr;

ElementPtr AllianceBadgeView::Element(Properties props) {
  return ViewContext::Element<AllianceBadgeView>("AllianceBadge", "UI/SharedComponents/Badge/AllianceBadge",
                                                 std::move(props), Flags::UI);
}

void AllianceBadgeView::Show() {
  engine::SceneObject& object = *refGameObject;
  object.SetActive(props->badgeId || props->aid);
  if (!object.IsActive()) return;
  // An explicit badge wins over the alliance. The early return above ensures that aid is set
  // whenever badgeId is not.
  const std::int32_t id = props->badgeId ? *props->badgeId : AllianceStore::Instance().GetAlliancBadge(*props->aid);
  auto* badge = object.Get<AllianceBadge>();
  if (props->width > 0) return badge->SetId(static_cast<float>(props->width), id);
  badge->SetId(object.Parent()->GetInParents<toolkit::Widget>(), id);
}
