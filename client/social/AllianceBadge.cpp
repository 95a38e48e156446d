#include "client/social/AllianceBadge.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/BalanceData.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/ui/kit/UIHelper.h"
#include "engine/core/Text.h"

REGISTER_CLASS(AllianceBadge, engine::Component);

namespace {

enum BadgeField { kIcon, kGround, kIconColor, kGroundColor, kFaction, kFrame, kFrameColor };

std::size_t ReadBadge(std::int32_t id, BadgeField field) { return static_cast<std::size_t>(id >> 4 * field & 15); }

// The last one for places beyond the list.
std::string PartOfBadge(const std::vector<std::string>& parts, std::size_t index) {
  return parts.empty() ? "" : parts[std::min(index, parts.size() - 1)];
}

engine::Color BadgeColor(const std::vector<std::string>& colors, std::size_t index) {
  const std::string text = PartOfBadge(colors, index);
  std::string_view rest = text;
  const auto next = [&] {
    return static_cast<float>(engine::TextToInteger(engine::TakeUntil('|', rest)).value_or(255)) / 255;
  };
  const float red = next(), green = next(), blue = next();
  return {red, green, blue, 1};
}

}  // namespace

AllianceBadge* AllianceBadge::Create(toolkit::Widget& parent, std::int32_t id) {
  auto* badge =
      UIHelper::InstantiateUIChild("UI/SharedComponents/Badge/AllianceBadge", &parent.Owner())->Get<AllianceBadge>();
  badge->SetId(static_cast<float>(parent.Width()), id);
  return badge;
}

void AllianceBadge::SetId(float width, std::int32_t id) {
  constexpr float kSmallest = 100;  // of the large ones
  const bool isLarge = width >= kSmallest;
  const float own = static_cast<float>(Owner().Get<toolkit::Widget>()->Width());
  Owner().SetLocalScale(engine::Vector3(width / own));
  const BalanceData* balance = BalanceDataFacade::Instance().balancedata;
  const auto* lists =
      balance && balance->alliance
          ? balance->alliance->Factions.Find(ReadBadge(id, kFaction) == KovantIndex ? "Kovant" : "Tehlani")
          : nullptr;
  if (!lists) return;  // it looks as in its template

  const auto show = [&](Hux::UITextureRef& texture, toolkit::Sprite& sprite, const std::vector<std::string>& textures,
                        const std::vector<std::string>& sprites, BadgeField part,
                        const std::vector<std::string>& colors, BadgeField color) {
    texture.SetEnabled(isLarge);
    sprite.SetEnabled(!isLarge);
    if (isLarge) {
      texture.SetBaseTexturePath("Bundles/UITextures/" + PartOfBadge(textures, ReadBadge(id, part)));
    } else {
      sprite.SetSpriteName(PartOfBadge(sprites, ReadBadge(id, part)));
    }
    toolkit::Widget& shown = isLarge ? static_cast<toolkit::Widget&>(texture) : sprite;
    shown.SetColor(BadgeColor(colors, ReadBadge(id, color)));
  };
  show(*IconTexture, *IconSprite, lists->IconTextures, lists->IconSprites, kIcon, lists->IconColors, kIconColor);
  show(*BackgroundTexture, *BackgroundSprite, lists->BackgroundTextures, lists->BackgroundSprites, kGround,
       lists->BackgroundColors, kGroundColor);
  show(*FrameTexture, *FrameSprite, lists->FrameTextures, lists->FrameSprites, kFrame, lists->FrameColors, kFrameColor);
}
