/*
 * Turns the pass states of shader files into OpenGL calls. Read stores either an index into a list
 * of choices or the id of a material property, ValuesFor in the header merges these into plain
 * numbers for a material, and Apply translates the numbers and sends the groups that changed. What
 * was sent last is remembered in one variable for the whole program, so code that changes these
 * device states by other means must call Invalidate before the next Apply.
 */
#include "engine/render/PassState.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <optional>
#include <span>
#include <stdexcept>

namespace engine {
namespace {

struct Choice {
  std::string_view name;
  GLenum value;
};

// Materials store indices into these lists, so keep their order.
constexpr Choice kSwitch[] = {{"Off", GL_FALSE}, {"On", GL_TRUE}};
constexpr Choice kFaces[] = {{"Off", GL_NONE}, {"Front", GL_FRONT}, {"Back", GL_BACK}};
constexpr Choice kFactors[] = {
    {"Zero", GL_ZERO},
    {"One", GL_ONE},
    {"TargetColor", GL_DST_COLOR},
    {"SourceColor", GL_SRC_COLOR},
    {"OneMinusTargetColor", GL_ONE_MINUS_DST_COLOR},
    {"SourceAlpha", GL_SRC_ALPHA},
    {"OneMinusSourceColor", GL_ONE_MINUS_SRC_COLOR},
    {"TargetAlpha", GL_DST_ALPHA},
    {"OneMinusTargetAlpha", GL_ONE_MINUS_DST_ALPHA},
    {"SourceAlphaSaturate", GL_SRC_ALPHA_SATURATE},
    {"OneMinusSourceAlpha", GL_ONE_MINUS_SRC_ALPHA},
};
// Off means GL_ALWAYS instead of a disabled test, because OpenGL also stops writing depth while
// GL_DEPTH_TEST is disabled.
constexpr Choice kTests[] = {
    {"Off", GL_ALWAYS},        {"Never", GL_NEVER},         {"Less", GL_LESS},
    {"Equal", GL_EQUAL},       {"LessEqual", GL_LEQUAL},    {"Greater", GL_GREATER},
    {"NotEqual", GL_NOTEQUAL}, {"GreaterEqual", GL_GEQUAL}, {"Always", GL_ALWAYS},
};
constexpr Choice kStencilOperations[] = {
    {"Keep", GL_KEEP},     {"Zero", GL_ZERO},     {"Replace", GL_REPLACE},        {"Increase", GL_INCR},
    {"Decrease", GL_DECR}, {"Invert", GL_INVERT}, {"IncreaseWrap", GL_INCR_WRAP}, {"DecreaseWrap", GL_DECR_WRAP},
};

struct State {
  std::string_view name;
  std::span<const Choice> choices;  // empty: any number
  int defaultValue;                 // index into the choices, if there are any
};
// The rows must follow the order of PassState::Key, since a key is the index here. The defaults
// amount to culling back faces, a LessEqual depth test with writing, no blending and no stencil
// test.
constexpr State kStates[PassState::kKeys] = {
    {"cull", kFaces, 2},
    {"depthTest", kTests, 4},
    {"depthWrite", kSwitch, 1},
    {"sourceBlend", kFactors, 1},
    {"targetBlend", kFactors, 0},
    {"stencilTest", kTests, 8},
    {"stencilPass", kStencilOperations, 0},
    {"stencilReference", {}, 0},
};

std::optional<PassState::Values> applied;

// Clamps the index, because a material property can hold any number: 20 for cull gives the last
// entry, GL_BACK. Not for StencilReference, whose list is empty.
GLenum GlValueOf(const PassState::Values& values, PassState::Key key) {
  const std::span choices = kStates[key].choices;
  const auto index = static_cast<std::size_t>(std::max(values[key], 0));
  return choices[std::min(index, choices.size() - 1)].value;
}

void SetCapability(GLenum capability, bool on) {
  if (on) {
    glEnable(capability);
  } else {
    glDisable(capability);
  }
}

}  // namespace

PassState::PassState() {
  for (std::size_t i = 0; i < kKeys; ++i) fixed_[i] = kStates[i].defaultValue;
  properties_.fill(-1);
  properties_[StencilReference] = Property("_StencilReference").Id();
}

bool PassState::Read(std::string_view key, const Json& value) {
  const auto* state = std::ranges::find(kStates, key, &State::name);
  if (state == std::end(kStates)) return false;
  const auto index = static_cast<std::size_t>(state - kStates);
  const auto choice = std::ranges::find(state->choices, value.Text(), &Choice::name);
  const bool isProperty = value.Text().starts_with('_');
  if (choice == state->choices.end() && !isProperty && !value.IsNumber()) {
    throw std::runtime_error(fmt::format("{} cannot be {}", key, value.ToText()));
  }
  // A fixed value read later replaces a property, such as the _StencilReference that the
  // constructor sets.
  properties_[index] = isProperty ? Property(value.Text()).Id() : -1;
  // A number is stored as it is, so 1 for cull means Front. For a property, the position past the
  // end of the list lands here, but ValuesFor overwrites it.
  fixed_[index] =
      value.IsNumber() ? static_cast<int>(value.Integer()) : static_cast<int>(choice - state->choices.begin());
  return true;
}

void PassState::Invalidate() { applied.reset(); }

void PassState::ApplyDefaults() {
  Values defaults{};
  for (std::size_t i = 0; i < kKeys; ++i) defaults[i] = kStates[i].defaultValue;
  Apply(defaults);
}

void PassState::Apply(const Values& values) {
  if (applied == values) return;
  const auto differs = [&](Key key) { return !applied || (*applied)[key] != values[key]; };
  const auto glValue = [&](Key key) { return GlValueOf(values, key); };

  if (differs(Cull)) {
    SetCapability(GL_CULL_FACE, values[Cull] != 0);
    if (values[Cull] != 0) glCullFace(glValue(Cull));
  }
  if (differs(DepthTest)) glDepthFunc(glValue(DepthTest));
  if (differs(DepthWrite)) glDepthMask(values[DepthWrite] != 0);
  if (differs(SourceBlend) || differs(TargetBlend)) {
    const GLenum source = glValue(SourceBlend);
    const GLenum target = glValue(TargetBlend);
    // One and Zero replace the target's color, which is also what happens without blending.
    SetCapability(GL_BLEND, source != GL_ONE || target != GL_ZERO);
    glBlendFunc(source, target);
  }
  if (differs(StencilTest) || differs(StencilPass) || differs(StencilReference)) {
    const GLenum test = glValue(StencilTest);
    const GLenum operation = glValue(StencilPass);
    // A test that passes everything and then keeps the stored value has no effect, so it can be
    // off. Always with Replace must stay on, because it writes.
    SetCapability(GL_STENCIL_TEST, test != GL_ALWAYS || operation != GL_KEEP);
    glStencilFunc(test, values[StencilReference], 0xff);
    // The operation runs only where both the stencil and the depth test pass.
    glStencilOp(GL_KEEP, GL_KEEP, operation);
  }
  applied = values;
}

}  // namespace engine
