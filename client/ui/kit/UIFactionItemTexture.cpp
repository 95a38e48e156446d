/*
 * Looks up the item among the displayable goods and passes the path of its icon to the
 * UITextureRef on the same object, both on creation and whenever the id changes.
 */
#include "client/ui/kit/UIFactionItemTexture.h"

#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/widgets/UITextureRef.h"
#include "engine/core/Find.h"

REGISTER_CLASS(UIFactionItemTexture, engine::Component);

void UIFactionItemTexture::SetItemId(const std::string& id) {
  itemId = id;
  UpdateTexture();
}

void UIFactionItemTexture::UpdateTexture() {
  auto* texture = Owner().Get<Hux::UITextureRef>();
  if (itemId.empty() || !texture) return;
  const auto& goods = RulesFacade::Instance().rulesIndexer->displayableGoods;
  const auto good = engine::FindByKey(goods, itemId);
  // An unknown id hides the texture, so the icon of the previous item does not remain.
  texture->SetEnabled(good);
  if (good) texture->SetBaseTexturePath(good->IconPath(LocalPlayerUtils::Faction()));
}
