#include "client/army/loot/LootCard.h"

#include "client/rules/data/RulesFacade.h"
#include "client/ui/items/CostItemFactory.h"

REGISTER_CLASS(LootCard, engine::Component);

void LootCard::Initialize(const std::string& iconPath, const std::string& message) {
  Icon->SetBaseTexturePath(iconPath);
  Label->SetText(message);
  Label->SetRendering(!message.empty());
}

void LootCard::Initialize(const std::string& itemID, std::int32_t count, bool hideBackground) {
  for (toolkit::Widget* part : std::initializer_list<toolkit::Widget*>{Icon.Get(), Label.Get(), SplashGlow.Get(),
                                                                       SplashRing.Get()}) {
    if (part) part->SetRendering(false);
  }
  CostItemFactory::InitData data;
  data.displayableGood = RulesFacade::Instance().GetDisplayableGoodById(itemID, {});
  data.number = count;
  data.labelStyle = count < 2 ? CostButton::LabelStyle::None : CostButton::LabelStyle::Reward;
  costButton_ = CostItemFactory::AddCostItem(Owner(), std::move(data));
  if (hideBackground) costButton_->SetBackgroundAndRarityVisibility(false);
}
