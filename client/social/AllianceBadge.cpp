/*
 * Builds badge ids and draws the badges they describe. An id holds only indices; the names and
 * colors behind them come from the balance data lists of the id's faction. SetId with a parent
 * filters out repeated ids, passes the parent's width to the other SetId, which picks the names
 * and shows them, and then stacks the parts above the parent. Large badges use textures and small
 * ones sprites, so each part has two widgets, of which one is enabled.
 */
#include "client/social/AllianceBadge.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/BalanceData.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/UIHelper.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/scene/InitialState.h"
#include "engine/scene/World.h"

REGISTER_CLASS(AllianceBadge, engine::Component);

using SharedModels::Alliance::Factioninfo;

// ---- Badge id

const Factioninfo* AllianceBadge::FindPartLists(std::string_view faction) {
  const BalanceData* balance = BalanceDataFacade::Instance().balancedata;
  return balance && balance->alliance ? balance->alliance->Factions.Find(faction) : nullptr;
}

engine::Color AllianceBadge::GetColor(std::string_view text) {
  const auto takeChannel = [&] {
    return static_cast<float>(engine::TextToInteger(engine::TakeUntil('|', text)).value_or(255)) / 255;
  };
  // Each call cuts one number off the front of `text`, so the order must stay red, green, blue.
  // "255|128|0" gives 1, about 0.5 and 0; an empty text gives white.
  const float red = takeChannel();
  const float green = takeChannel();
  const float blue = takeChannel();
  return {red, green, blue, 1};
}

std::int32_t AllianceBadge::Random() {
  const std::string& faction = LocalPlayerUtils::Faction();
  // Set first, so that without balance data the result still names the faction, with index 0 for
  // the other parts.
  std::int32_t id = SetFaction(0, convertToFactionIndex(faction));
  const Factioninfo* lists = FindPartLists(faction);
  if (!lists) return id;
  const auto pickIndex = [](const std::vector<std::string>& list) {
    constexpr int kMaxIndices = 16;  // an id has four bits for each index
    // Longer lists are cut to 16 entries, because Set does not mask its value and a larger index
    // would spill into the next part.
    return engine::random::Range(0, std::min(static_cast<int>(list.size()), kMaxIndices));
  };
  const std::int32_t icon = pickIndex(lists->IconTextures);
  id = SetIcon(id, icon);
  // The frame follows the icon. With icon and frame 2, background 1 and color indices 0, a Kovant
  // id is 0x210012.
  id = SetFrame(id, icon);
  id = SetBackground(id, pickIndex(lists->BackgroundTextures));
  id = SetIconColor(id, pickIndex(lists->IconColors));
  id = SetBackgroundColor(id, pickIndex(lists->BackgroundColors));
  return SetFrameColor(id, pickIndex(lists->FrameColors));
}

// ---- Display

AllianceBadge* AllianceBadge::Create(toolkit::Widget& parent, std::int32_t id) {
  auto* badge =
      UIHelper::InstantiateUIChild("UI/SharedComponents/Badge/AllianceBadge", &parent.Owner())->Get<AllianceBadge>();
  badge->SetId(&parent, id);
  return badge;
}

void AllianceBadge::Remove(const toolkit::Widget& parent) {
  // The search includes inactive objects, so a hidden badge is removed too.
  if (auto* badge = parent.Owner().GetInChildren<AllianceBadge>(engine::Inactive::Included)) {
    engine::DestroyNow(&badge->Owner());
  }
}

void AllianceBadge::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(m_cachedBadgeId, m_shownBadgeId);
}

void AllianceBadge::SetId(const toolkit::Widget* parent, std::int32_t id) {
  constexpr int kDefaultWidth = 64;
  // Compares with the id as requested, not as shown, so an id whose indices were clamped still
  // counts as a repeat.
  if (id == m_cachedBadgeId) return;
  m_cachedBadgeId = id;
  SetId(static_cast<float>(parent ? parent->Width() : kDefaultWidth), id);
  SetDepth(parent);
}

void AllianceBadge::SetDepth(const toolkit::Widget* parent) {
  if (!parent) return;
  int depth = parent->Depth();
  for (toolkit::Widget* part :
       std::initializer_list<toolkit::Widget*>{BackgroundTexture.Get(), IconTexture.Get(), FrameTexture.Get(),
                                               BackgroundSprite.Get(), IconSprite.Get(), FrameSprite.Get()}) {
    // With a parent at depth 10, the textures get 11 to 13 and the sprites 14 to 16. Both sets run
    // from background to frame, so the frame ends up on top in either size.
    part->SetDepth(++depth);
  }
}

void AllianceBadge::SetId(float width, std::int32_t id) {
  constexpr float kMinLargeWidth = 100;  // minimum width of large badges
  const bool isLarge = width >= kMinLargeWidth;
  const float widgetWidth = static_cast<float>(Owner().Get<toolkit::Widget>()->Width());
  // Scales the whole badge evenly: a widget 64 wide gets scale 2 for a width of 128.
  Owner().SetLocalScale(engine::Vector3(width / widgetWidth));
  const Factioninfo* lists = FindPartLists(GetFactionString(id));
  if (!lists) return;  // keeps the look of its template

  // Returns the entry that the id selects. Indices beyond the end of the list are clamped, in the id as well.
  const auto entryOf = [&](const std::vector<std::string>& list, int part) -> std::string {
    if (list.empty()) return "";
    // Index 5 in a list of three entries becomes 2. The check for an empty list must come first,
    // or the index would become -1.
    id = Set(id, part, std::min(Get(id, part), static_cast<std::int32_t>(list.size()) - 1));
    return list[Get(id, part)];
  };
  const auto show = [&](Hux::UITextureRef& texture, toolkit::Sprite& sprite, const std::string& name,
                        const std::string& color) {
    texture.SetEnabled(isLarge);
    sprite.SetEnabled(!isLarge);
    if (isLarge) {
      texture.SetBaseTexturePath("Bundles/UITextures/" + name);
      texture.SetColor(GetColor(color));
    } else {
      sprite.SetSpriteName(name);
      sprite.SetColor(GetColor(color));
    }
  };
  show(*IconTexture, *IconSprite, entryOf(isLarge ? lists->IconTextures : lists->IconSprites, kIcon),
       entryOf(lists->IconColors, kIconColor));
  show(*BackgroundTexture, *BackgroundSprite,
       entryOf(isLarge ? lists->BackgroundTextures : lists->BackgroundSprites, kBackground),
       entryOf(lists->BackgroundColors, kBackgroundColor));
  show(*FrameTexture, *FrameSprite, entryOf(isLarge ? lists->FrameTextures : lists->FrameSprites, kFrame),
       entryOf(lists->FrameColors, kFrameColor));
  // Stored last, because the calls of entryOf above may have changed `id`.
  m_shownBadgeId = id;
}
