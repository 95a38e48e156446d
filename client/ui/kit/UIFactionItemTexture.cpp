#include "client/ui/kit/UIFactionItemTexture.h"

#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/widgets/UITextureRef.h"

REGISTER_CLASS(UIFactionItemTexture, engine::Component);

void UIFactionItemTexture::SetItemId(const std::string& id) {
  itemId = id;
  UpdateTexture();
}

void UIFactionItemTexture::UpdateTexture() {
  auto* texture = Owner().Get<Hux::UITextureRef>();
  if (itemId.empty() || !texture) return;
  const auto& goods = RulesFacade::Instance().rulesIndexer->displayableGoods;
  const auto found = goods.find(itemId);
  texture->SetEnabled(found != goods.end());
  if (found != goods.end()) texture->SetBaseTexturePath(found->second->IconPath(LocalPlayerUtils::Faction()));
}
