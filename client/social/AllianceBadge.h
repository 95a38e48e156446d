#pragma once

#include <cstdint>
#include <string_view>

#include "client/rules/Factions.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/sprites/Sprite.h"

namespace SharedModels::Alliance {
struct Factioninfo;
}

// The badge of an alliance: an icon on a background with a frame, each with a separate color. A badge id consists of
// indices from 0 to 15, in four bits each: the faction, and the parts and colors in the faction's lists in the balance
// data. The frame usually has the same index as the icon.
class AllianceBadge : public engine::Component {
 public:
  static constexpr std::int32_t TehlaniIndex = 0, KovantIndex = 1;

  // ---- Parts of the badge id
  static constexpr std::int32_t GetIcon(std::int32_t id) { return Get(id, kIcon); }
  static constexpr std::int32_t GetBackground(std::int32_t id) { return Get(id, kBackground); }
  static constexpr std::int32_t GetIconColor(std::int32_t id) { return Get(id, kIconColor); }
  static constexpr std::int32_t GetBackgroundColor(std::int32_t id) { return Get(id, kBackgroundColor); }
  static constexpr std::int32_t GetFaction(std::int32_t id) { return Get(id, kFaction); }
  static constexpr std::int32_t GetFrame(std::int32_t id) { return Get(id, kFrame); }
  static constexpr std::int32_t GetFrameColor(std::int32_t id) { return Get(id, kFrameColor); }
  static constexpr std::int32_t SetIcon(std::int32_t id, std::int32_t value) { return Set(id, kIcon, value); }
  static constexpr std::int32_t SetBackground(std::int32_t id, std::int32_t value) {
    return Set(id, kBackground, value);
  }
  static constexpr std::int32_t SetIconColor(std::int32_t id, std::int32_t value) { return Set(id, kIconColor, value); }
  static constexpr std::int32_t SetBackgroundColor(std::int32_t id, std::int32_t value) {
    return Set(id, kBackgroundColor, value);
  }
  static constexpr std::int32_t SetFaction(std::int32_t id, std::int32_t value) { return Set(id, kFaction, value); }
  static constexpr std::int32_t SetFrame(std::int32_t id, std::int32_t value) { return Set(id, kFrame, value); }
  static constexpr std::int32_t SetFrameColor(std::int32_t id, std::int32_t value) {
    return Set(id, kFrameColor, value);
  }

  static constexpr std::string_view convertToFactionString(std::int32_t faction) {
    return faction == KovantIndex ? Factions::Kovant : Factions::Tehlani;
  }
  static constexpr std::int32_t convertToFactionIndex(std::string_view faction) {
    return Factions::IsKovant(faction) ? KovantIndex : TehlaniIndex;
  }
  static constexpr std::string_view GetFactionString(std::int32_t id) { return convertToFactionString(GetFaction(id)); }

  static std::int32_t Random();  // a random badge of the player's faction
  static const SharedModels::Alliance::Factioninfo* FindPartLists(std::string_view faction);  // null until loaded
  static engine::Color GetColor(std::string_view text);  // "255|128|0"; missing parts are 255

  // ---- Badges on widgets
  static AllianceBadge* Create(toolkit::Widget& parent, std::int32_t id);  // adds a badge as wide as `parent`
  static void Remove(const toolkit::Widget& parent);  // removes the badge on or below `parent`, if any

  // Shows a badge as wide as `parent`, or 64 wide for null. Does nothing if this badge is already shown, even if the
  // parent has another width now.
  void SetId(const toolkit::Widget* parent, std::int32_t id);
  void SetId(float width, std::int32_t id);
  void SetDepth(const toolkit::Widget* parent);  // draws the badge above `parent`; does nothing for null
  // Returns the id of the badge that is shown, with indices beyond the end of a list clamped.
  std::int32_t GetId() const { return m_shownBadgeId; }

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    using Self = AllianceBadge;
    Fields<&Self::IconTexture, &Self::BackgroundTexture, &Self::FrameTexture, &Self::IconSprite,
           &Self::BackgroundSprite, &Self::FrameSprite>(type);
  }

 private:
  enum Part { kIcon, kBackground, kIconColor, kBackgroundColor, kFaction, kFrame, kFrameColor };
  static constexpr std::int32_t Get(std::int32_t id, int part) { return id >> 4 * part & 15; }
  static constexpr std::int32_t Set(std::int32_t id, int part, std::int32_t value) {
    return (id & ~(15 << 4 * part)) | value << 4 * part;
  }

  engine::Ref<Hux::UITextureRef> IconTexture, BackgroundTexture, FrameTexture;  // for large badges
  engine::Ref<toolkit::Sprite> IconSprite, BackgroundSprite, FrameSprite;       // for small ones
  std::int32_t m_cachedBadgeId = -1;                                            // latest id from SetId(parent, id)
  std::int32_t m_shownBadgeId = 0;
};
