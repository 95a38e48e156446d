/*
 * Gives entity, effect and spawn rows their behaviour beyond plain fields. Each OnRead splits the
 * delimited strings of its row into private lists or a map, and the getters read only those.
 * OnRead must therefore run after the fields are filled and before the getters are used; a later
 * change to a string has no effect until it runs again.
 */
#include "client/rules/data/EntityRows.h"

#include "client/core/data/StringUtil.h"
#include "client/rules/data/LocalizerFacade.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

std::string EntityConfig::FlavorName() const { return LocalizerFacade::GetString("ID_" + id); }
std::string EntityConfig::FlavorInfo() const { return LocalizerFacade::GetString("ID_info_" + id); }

// Compares whole words: "Unit.Ground" holds "Unit" and "Ground", so asking for "Unit.Ground"
// itself finds nothing.
bool EntityConfig::HasAttribute(std::string_view attribute) const { return engine::Contains(attributes_, attribute); }

// One shared attribute is enough; an empty list never matches.
bool EntityConfig::IntersectsAttribute(std::span<const std::string> attributes) const {
  return std::ranges::any_of(attributes, [&](const std::string& attribute) { return HasAttribute(attribute); });
}

void EntityConfig::OnRead() {
  attributes_ = Hux::StringUtil::Split(Attributes, '.');
  targetAttributes_ = Hux::StringUtil::Split(TargetAttributes, '.');
  coverAttributes_ = Hux::StringUtil::Split(CoverAttributes, '.');
  children_ = Hux::StringUtil::Split(Children, ',');
}

void EntityFXConfig::ParseHitFX() {
  // Without this, parsing again would keep effects of the previous text.
  m_hitFXMap.clear();
  // Text without a colon, such as "flash", is one effect for all targets. The loop below adds
  // nothing for it, as it has no key and value.
  if (!HitFX.empty() && HitFX.find(':') == HitFX.npos) m_hitFXMap.Add("Any", HitFX);
  for (const std::string& pair : Hux::StringUtil::Split(HitFX, ',')) {
    std::vector<std::string> parts = Hux::StringUtil::Split(pair, ':');
    if (parts.size() == 2) m_hitFXMap[std::move(parts[0])] = std::move(parts[1]);
  }
}

// The view points into m_hitFXMap, so parsing again invalidates it.
std::string_view EntityFXConfig::GetHitFX(std::string_view attributes) const {
  const auto get = [&](std::string_view key) -> std::string_view {
    const std::string* effect = m_hitFXMap.Find(key);
    return effect ? std::string_view(*effect) : std::string_view();
  };
  if (m_hitFXMap.size() == 1) return get("Any");
  for (const auto& [key, effect] : m_hitFXMap) {
    // The first matching key in the table's order wins. With "Air:flash,Default:dust", a target
    // with "Unit.Air" gets flash, while "Unit.Ground" matches no key and gets dust from the
    // fallback below.
    if (engine::ContainsText(attributes, key)) return effect;
  }
  return get("Default");
}

namespace {

// Reads a number from one of a spawn's lists.
template <class Number>
Number SpawnNumber(const SpawnConfig& spawn, const std::vector<std::string>& numbers, std::size_t index) {
  // Throws if the list has no such entry.
  const std::string& text = numbers.at(index);
  std::optional<Number> number;
  if constexpr (std::is_integral_v<Number>) {
    number = engine::TextToInteger<Number>(text);
  } else if (const auto value = engine::TextToNumber(text)) {
    number = static_cast<Number>(*value);
  }
  if (!number) throw std::runtime_error(fmt::format("SpawnConfig {}: \"{}\" is not a number", spawn.id, text));
  return *number;
}

}  // namespace

// The numbers stay text here, so a malformed one throws only when its getter is called, not while
// the row is read.
void SpawnConfig::OnRead() {
  m_EntitySequence = Hux::StringUtil::Split(EntitySequence, ',');
  m_SpawnCounts = Hux::StringUtil::Split(SpawnCounts, ',');
  m_RelativeLevels = Hux::StringUtil::Split(RelativeLevels, ',');
  m_Offset = Hux::StringUtil::Split(Offset, ',');
}

const std::string& SpawnConfig::GetSpawnEntity(int index) const {
  // Static, because the function returns a reference that must outlive the call.
  static const std::string none;
  // A negative index becomes a huge unsigned one, so at() throws for it too.
  return m_EntitySequence.empty() ? none : m_EntitySequence.at(index);
}

int SpawnConfig::GetSpawnCount(int index) const {
  return m_SpawnCounts.empty() ? -1 : SpawnNumber<int>(*this, m_SpawnCounts, static_cast<std::size_t>(index));
}

int SpawnConfig::GetRelativeLevels(int index) const {
  return m_RelativeLevels.empty() ? -1 : SpawnNumber<int>(*this, m_RelativeLevels, static_cast<std::size_t>(index));
}

std::optional<std::array<float, 3>> SpawnConfig::GetOffsetArray() const {
  if (m_Offset.empty()) return {};
  // Needs at least three entries, or it throws; further ones are ignored. "0,0,-2.5" gives {0, 0,
  // -2.5}.
  return std::array{SpawnNumber<float>(*this, m_Offset, 0), SpawnNumber<float>(*this, m_Offset, 1),
                    SpawnNumber<float>(*this, m_Offset, 2)};
}
