/*
 * Registers the controller assets, gives parameter names small ids and converts conditions to and
 * from text. Equal names share an id for the whole run, so comparing parameters means comparing
 * integers. Write and Read use the same notation of name, relation and number.
 */
#include "engine/anim/AnimatorController.h"

#include <fmt/format.h>

#include <charconv>
#include <unordered_map>

#include "engine/core/Class.h"

namespace engine {

REGISTER_CLASS(AnimatorController, Asset);
REGISTER_CLASS(AnimatorOverrideController, AnimatorController);

// Indexed by parameter id.
static std::vector<const std::string*> parameterNames;

AnimatorParameter::AnimatorParameter(std::string_view name) {
  static std::unordered_map<std::string, int> ids;
  // The size is taken before the insertion, so the first name gets 0 and each id matches its index
  // in parameterNames.
  const auto [found, isNew] = ids.try_emplace(std::string(name), static_cast<int>(ids.size()));
  // Rehashing does not move the keys of an unordered_map, so the pointer stays valid.
  if (isNew) parameterNames.push_back(&found->first);
  id_ = found->second;
}

const std::string& AnimatorParameter::Name() const { return *parameterNames[id_]; }

bool AnimatorCondition::IsTrueFor(float now) const {
  switch (relation) {
    case '<': return now < value;
    case '>': return now > value;
    case '=': return now == value;
    default: return now != value;
  }
}

Json FieldTypeFor<AnimatorCondition>::Write(const void* member) const {
  const AnimatorCondition& condition = At(member);
  return fmt::format("{}{}{}", condition.parameter.Name(), condition.relation, condition.value);
}

bool FieldTypeFor<AnimatorCondition>::Read(void* member, const Json& data, RefResolver*) const {
  if (!data.IsText()) return false;
  const std::string text(data.Text());
  if (text.starts_with('!')) {
    // "!Move" becomes "Move=0", while plain "Move" below becomes "Move!0", true for any value but
    // 0.
    At(member) = {text.substr(1), '=', 0};
    return true;
  }
  const std::size_t relationIndex = text.find_first_of("!=<>");
  At(member) = {text.substr(0, relationIndex), '!', 0};
  if (relationIndex == std::string::npos) return true;
  const char* const end = text.data() + text.size();
  At(member).relation = text[relationIndex];
  const auto [rest, error] = std::from_chars(text.data() + relationIndex + 1, end, At(member).value);
  // The number must reach the end of the text, so "Speed>1x" is rejected.
  return error == std::errc() && rest == end;
}

}  // namespace engine
