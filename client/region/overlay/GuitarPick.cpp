#include "client/region/overlay/GuitarPick.h"

#include <algorithm>
#include <limits>
#include <optional>
#include <span>

#include "client/fx/rewards/DooberManager.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/RegionRows.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/widgets/UITextureRef.h"
#include "engine/core/Enum.h"

REGISTER_CLASS(GuitarPick, engine::Component);

namespace {

constexpr std::size_t kShelfSlots = 2;

// Returns the goods that are ready in the building, the most valuable first. Each kind is listed once.
std::vector<const Item*> RankReadyItems(const BuildingData& building) {
  std::vector<const Item*> items;
  const auto add = [&](std::string_view id) {
    if (const Item* item = WorldRulesFacade::Instance().GetItemConfig(id)) items.push_back(item);
  };
  const BuildingConfig& config = *building.Config();
  if (config.BuildingClass == BuildingConfig::HARVESTER) {
    const std::int32_t level = std::max(1, building.level);
    if (const auto* harvester = RulesFacade::Instance().GetHarvesterConfig(config.BuildingType, level)) {
      add(harvester->Item);
    }
  } else if (building.craftList) {
    for (const CraftData& craft : *building.craftList) {
      if (craft.numReady >= 1) add(craft.craftRecipeId);
    }
  }
  std::ranges::stable_sort(items, std::greater(), &Item::calculatedValue);
  return items;
}

void ShowItem(engine::SceneObject& slot, const Item& item) {
  const std::string& faction = LocalPlayerUtils::Faction();
  const std::string spriteName = item.SkinnedSpriteName(faction);
  const bool hasSprite = DooberManager::HasSprite(spriteName);
  if (auto* sprite = slot.GetInChildren<toolkit::Sprite>(true)) {
    sprite->SetSpriteName(hasSprite ? spriteName : "blank");
    sprite->SetRendering(hasSprite);
  }
  if (auto* texture = slot.GetInChildren<Hux::UITextureRef>(true)) {
    texture->SetRendering(!hasSprite);
    texture->SetBaseTexturePath(hasSprite ? std::string() : item.IconPath(faction));
  }
}

struct Standing {
  engine::Ref<engine::SceneObject> bubble;
  std::optional<engine::Vector2> place;  // none: it is out of sight
};

// Finds the bubble's entry or adds one. `all` is in the order in which bubbles appeared.
Standing& StandingOf(engine::SceneObject& bubble, std::vector<Standing>& all) {
  const auto found = std::ranges::find(all, &bubble, [](const Standing& it) { return it.bubble.Get(); });
  if (found != all.end()) return *found;
  std::erase_if(all, [](const Standing& it) { return !it.bubble; });
  return all.emplace_back(Standing{&bubble, {}});
}

std::vector<Standing>& Bubbles() {
  static auto& all = *new std::vector<Standing>;
  return all;
}

}  // namespace

engine::Rect GuitarPick::Room() {
  constexpr float kLeft = 276, kRight = 150, kTop = 172, kBottom = 100;  // margins for HUD buttons and for the bubble
  const ScreenRatioManager& screen = ScreenRatioManager::Instance();
  const float left = screen.LeftWithSafeZone() + kLeft;
  const float bottom = screen.Bottom() + kBottom;
  return {left, bottom, screen.RightWithSafeZone() - kRight - left, screen.Top() - kTop - bottom};
}

void GuitarPick::KeepInSight(engine::SceneObject& bubble, engine::Vector2 about) {
  constexpr float kHeight = 80, kFade = 30;
  if (bubble.ChildCount() == 0) {
    std::erase_if(Bubbles(), [&](const Standing& it) { return it.bubble.Get() == &bubble; });
    return;
  }
  const engine::Vector2 position(bubble.LocalPosition());
  const engine::Vector2 edge(ScreenRatioManager::Instance().uiTopRight());
  const auto isSeen = [&](engine::Vector2 point) { return glm::all(glm::lessThan(glm::abs(point), edge)); };
  const engine::Rect room = Room();
  const engine::Vector2 minCorner(room.x, room.y), maxCorner(room.x + room.width, room.y + room.height);
  StandingOf(bubble, Bubbles()).place.reset();
  if (!isSeen(position) && !isSeen(about)) return;
  // Fades the bubble if its subject is behind the HUD: moved into the free area, it would point at something else.
  const float alpha = std::clamp(1 - (about.y - maxCorner.y - kHeight) / kFade, 0.f, 1.f);
  if (auto* shown = bubble.GetInChildren<toolkit::Widget>(true)) shown->SetAlpha(alpha);
  const engine::Vector2 there = glm::clamp(position, minCorner, maxCorner);
  if (alpha > 0) {
    MoveTo(bubble, there);
  } else if (engine::Vector3(there, 0) != bubble.LocalPosition()) {
    bubble.SetLocalPosition({there, 0});
  }
}

engine::Vector2 GuitarPick::MoveTo(engine::SceneObject& bubble, engine::Vector2 position) {
  constexpr float kWidth = 68, kHeight = 80;  // leaves room for bubbles that bob up and down
  const engine::Rect room = Room();
  Standing& own = StandingOf(bubble, Bubbles());
  std::vector<engine::Vector2> others;
  for (const Standing& other : std::span(&Bubbles().front(), &own)) {
    if (other.place && other.bubble && other.bubble->IsActiveInHierarchy()) others.push_back(*other.place);
  }
  const auto isFree = [&](engine::Vector2 at) {
    return std::ranges::none_of(
        others, [&](engine::Vector2 it) { return glm::length((it - at) / engine::Vector2(kWidth, kHeight)) < 0.99f; });
  };
  own.place = position;
  if (!isFree(position)) {
    float nearest = std::numeric_limits<float>::max();
    for (const engine::Vector2 other : others) {
      for (const engine::Vector2 offset : {engine::Vector2(kWidth, 0), {-kWidth, 0}, {0, kHeight}, {0, -kHeight}}) {
        const engine::Vector2 beside = other + offset;
        const float distance = glm::distance(beside, position);
        if (distance >= nearest || !room.Contains(beside) || !isFree(beside)) continue;
        nearest = distance;
        own.place = beside;
      }
    }
  }
  const engine::Vector3 there(*own.place, 0);
  if (there != bubble.LocalPosition()) bubble.SetLocalPosition(there);
  return *own.place;
}

void GuitarPick::SetState(GuitarPickState state) {
  if (state == cachedState) return;
  cachedState = state;
  gpConfig =
      state == GuitarPickState::None ? nullptr : RulesFacade::Instance().GetGuitarPickConfig(engine::EnumName(state));
  ShelfParent->SetActive(IsCraftShelf());
  PickBackgound->Owner().SetActive(gpConfig && !IsCraftShelf());
  if (gpConfig && !IsCraftShelf()) InitPick();
}

void GuitarPick::SetState(GuitarPickState state, const BuildingData& building) {
  SetState(state);
  if (IsCraftShelf()) UpdateCraftShelf(building);
}

bool GuitarPick::IsCraftShelf() const { return gpConfig && gpConfig->background == "CraftShelf"; }

void GuitarPick::InitPick() {
  PickIcon->SetSpriteName(gpConfig->icon);
  PickBackgound->SetSpriteName(gpConfig->background);
  PickIcon->SetColorLookupName(gpConfig->iconColorLookup);
  if (gpConfig->iconColorLookup.empty()) PickIcon->SetColor(engine::Color(1));
  const float scale = gpConfig->scale > 0 ? gpConfig->scale : 1;
  PickBackgound->Owner().SetLocalScale({scale, scale, 1});
  GlowBorder->SetActive(gpConfig->glow);
}

void GuitarPick::UpdateCraftShelf(const BuildingData& building) {
  const std::vector<const Item*> rankedReady = RankReadyItems(building);
  if (std::ranges::equal(rankedReady, cachedRankedReady, {}, &Item::id)) return;
  cachedRankedReady.clear();
  for (const Item* item : rankedReady) cachedRankedReady.push_back(item->id);
  CreateShelfItems(rankedReady);
}

void GuitarPick::CreateShelfItems(const std::vector<const Item*>& rankedReady) {
  constexpr int kHeight = 92, kWidthOfTwo = 134;
  const auto& slots = ShelfGrid->Owner().Children();
  for (std::size_t i = 0; i < std::min(kShelfSlots, slots.size()); ++i) {
    slots[i]->SetActive(i < rankedReady.size());
    if (i < rankedReady.size()) ShowItem(*slots[i], *rankedReady[i]);
  }
  ShelfStack->SetActive(rankedReady.size() > kShelfSlots);
  ShelfGrid->Reposition();
  Shelf->SetDimensions(rankedReady.size() >= kShelfSlots ? kWidthOfTwo : kHeight, kHeight);
  Shelf->Owner().SetLocalPosition(engine::Vector3(0));
}

void GuitarPick::SetDepthLayer(int depth) {
  if (depth == cachedDepth) return;
  cachedDepth = depth;
  UIUtils::SetDepthLayer("GuitarPick", &Owner(), depth);
}
