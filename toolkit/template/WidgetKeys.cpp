// The keys for widgets in the nodes of templates. content/README.md shows how to use them.

#include <cmath>
#include <optional>
#include <stdexcept>

#include "engine/assets/TemplateKey.h"
#include "engine/core/Class.h"
#include "engine/physics/Collider.h"
#include "toolkit/core/Panel.h"
#include "toolkit/layout/Stack.h"
#include "toolkit/template/Relay.h"
#include "toolkit/text/Label.h"

namespace toolkit {
namespace {

using engine::Json;
using engine::TemplateKey;

// Reads `data` by the rules of the field type T. The result is false if the data does not fit,
// which the setters below pass on as their own result.
template <class T>
bool ReadAs(const Json& data, T& value) {
  return engine::FieldTypeOf<T>()->Read(&value, data, nullptr);
}

// Adds a widget if the object has neither a widget nor a panel, because sizes and anchors need one.
void EnsureArea(SceneObject& object) {
  if (!object.Get<Area>()) object.Add<Widget>();
}

void EnsureWidget(SceneObject& object) { object.GetOrAdd<Widget>(); }

// Prefers the widget if an object has both a widget and a panel; SetDepth does the reverse. There
// is no check for an object with neither, so EnsureArea or EnsureWidget must have run before.
Area& AreaOf(const SceneObject& object) {
  if (auto* widget = object.Get<Widget>()) return *widget;
  return *object.Get<Area>();
}

// ---- Anchors

// Returns the nearest object with this path beside or around `object`. Throws if there is none.
SceneObject* FindTarget(const SceneObject& object, std::string_view path) {
  // The search begins at the parent, so siblings are found first, then the parent itself by its
  // name, then the same one level higher. A nearby object therefore hides a distant one with the
  // same path.
  for (const SceneObject* at = object.Parent(); at; at = at->Parent()) {
    if (SceneObject* found = at->Find(path)) return found;
    if (at->Name() == path) return const_cast<SceneObject*>(at);
  }
  throw std::runtime_error("cannot find \"" + std::string(path) + "\" beside or around it");
}

Anchor ToParent(float relative, float absolute) {
  return {.target = {}, .relative = relative, .absolute = absolute, .toParent = true};
}

// `value` is one of these: an inset from the same edge of the surrounding area, in units; [relative, absolute];
// ["Target", relative, absolute].
bool SetAnchor(const SceneObject& object, const Json& value, float edge, Anchor& anchor) {
  // Resetting first means that null, or a side that a table leaves out, removes an anchor that was
  // set before.
  anchor = {};
  if (value.IsNull()) return true;
  if (float inset; ReadAs(value, inset)) {
    // An inset points inwards, so it is negated at the right and top edges. An inset of 30 from a
    // right edge at 300 gives relative 1 and absolute -30, which is 270.
    anchor = ToParent(edge, edge == 0 ? inset : -inset);
    return true;
  }
  std::span<const Json> rest = value.Items();
  // A text in front names the target and is cut off, so that two numbers must remain in both list
  // forms. ["Close", 1, 8] on a left side means 8 units to the right of the right edge of "Close".
  anchor.toParent = rest.empty() || !rest[0].IsText();
  if (!anchor.toParent) {
    anchor.target = FindTarget(object, rest[0].Text());
    rest = rest.subspan(1);
  }
  return rest.size() == 2 && ReadAs(rest[0], anchor.relative) && ReadAs(rest[1], anchor.absolute);
}

// The order left, bottom, right, top is also that of the list for `fill`. The first side that
// cannot be read ends the chain, and the sides after it keep their old anchors.
bool SetAnchors(const SceneObject& object, const Json& left, const Json& bottom, const Json& right, const Json& top) {
  Area& area = AreaOf(object);
  return SetAnchor(object, left, 0, area.leftAnchor) && SetAnchor(object, bottom, 0, area.bottomAnchor) &&
         SetAnchor(object, right, 1, area.rightAnchor) && SetAnchor(object, top, 1, area.topAnchor);
}

bool SetFill(SceneObject& object, const Json& value) {
  // One number is the same inset on all four sides, and null removes all four anchors.
  if (!value.IsList()) return (value.IsNumber() || value.IsNull()) && SetAnchors(object, value, value, value, value);
  const std::span<const Json> sides = value.Items();
  return sides.size() == 4 && SetAnchors(object, sides[0], sides[1], sides[2], sides[3]);
}

// Anchors the object to a corner of the surrounding area, or to the middle of an edge. Its position becomes the offset
// from that point.
bool AnchorToPivot(SceneObject& object, Pivot pivot) {
  const Vector2 at = PivotOffset(pivot);
  // The position is read here and turned into the anchor's offset, so it must already have been
  // applied to the object.
  const Vector2 offset(object.LocalPosition());
  Area& area = AreaOf(object);
  const auto anchorAxis = [](Anchor& low, Anchor& high, float at, float offset) {
    // At most one side of each axis is tied, so the size still decides where the other side is. In
    // the middle of an axis, where `at` is 0.5, neither side is tied and the position stays in
    // force. For "TopRight" with the position -5, -5, the right and top sides lie 5 units inside
    // the area.
    low = high = {};
    if (at == 0) low = ToParent(at, offset);
    if (at == 1) high = ToParent(at, offset);
  };
  anchorAxis(area.leftAnchor, area.rightAnchor, at.x, offset.x);
  anchorAxis(area.bottomAnchor, area.topAnchor, at.y, offset.y);
  return true;
}

bool SetAnchorKey(SceneObject& object, const Json& value) {
  Pivot pivot;
  if (value.IsText()) return ReadAs(value, pivot) && AnchorToPivot(object, pivot);
  // Names are checked before anything is set, because a misspelled side would otherwise count as
  // absent and its anchor would be removed without a message.
  for (const auto& [name, side] : value.Members()) {
    if (name != "left" && name != "bottom" && name != "right" && name != "top") {
      throw std::runtime_error("unknown side " + std::string(name));
    }
  }
  return (value.IsTable() || value.IsNull()) &&
         SetAnchors(object, value["left"], value["bottom"], value["right"], value["top"]);
}

// ---- Sizes

// Determines the sizes that the template leaves open. They fit the content; if there is none, the widget fills the
// surrounding area.
void SetMissingSizes(Widget& widget, bool width, bool height) {
  // A stack is told which sizes are open even if none is, so that sizes given by a template
  // replace fitting that was switched on earlier.
  if (auto* stack = widget.Owner().Get<Stack>()) {
    stack->fitsWidth = width;
    stack->fitsHeight = height;
    return stack->Reposition();
  }
  if ((!width && !height) || widget.FitToContent(width, height)) return;
  // Filling the area works only if both sizes are open and no side is anchored. An empty widget
  // with "size": [5, null], or with only "anchor": "Top", ends here.
  if (!width || !height || widget.IsAnchored()) throw std::runtime_error("a size is required here");
  const Vector2 at(widget.Owner().LocalPosition());
  // The insets have opposite signs, so the position moves the filled area and does not shrink it:
  // with x = 5 both the left and the right side end up 5 units further right.
  SetAnchors(widget.Owner(), at.x, at.y, -at.x, -at.y);
}

// A single number sets both sizes; null leaves a size open.
bool ReadSize(const Json& value, std::optional<float>& width, std::optional<float>& height) {
  if (value.IsNull()) return true;
  const std::span<const Json> lengths = value.Items();
  // Apart from null, only a number or a list of exactly two entries is accepted. This also
  // protects the access to lengths[0] and lengths[1] below.
  if (!value.IsNumber() && lengths.size() != 2) return false;
  const auto read = [](const Json& length, std::optional<float>& into) {
    if (length.IsNull()) return true;
    // Zero is a valid length, a negative one is not.
    return ReadAs(length, into.emplace()) && *into >= 0;
  };
  if (value.IsNumber()) return read(value, width) && read(value, height);
  return read(lengths[0], width) && read(lengths[1], height);
}

bool SetSize(SceneObject& object, const Json& value) {
  std::optional<float> width, height;
  if (!ReadSize(value, width, height)) return false;
  if (auto* widget = object.Get<Widget>()) {
    // Fractions are cut off, so 7.9 becomes 7. An open size keeps its present value until
    // SetMissingSizes decides.
    widget->SetDimensions(width ? static_cast<int>(*width) : widget->Width(),
                          height ? static_cast<int>(*height) : widget->Height());
    // A size is missing only if it is not given and its two sides are not both tied. With "fill":
    // [0, null, 0, 0] and "size": [null, 50], the width follows from the anchors and the height is
    // 50, so nothing is missing.
    SetMissingSizes(*widget, !width && !(widget->leftAnchor.IsTied() && widget->rightAnchor.IsTied()),
                    !height && !(widget->bottomAnchor.IsTied() && widget->topAnchor.IsTied()));
  } else if (auto* panel = object.Get<Panel>(); panel && width && height) {
    // A panel gets here only if both sizes are given; with fewer, it is left as it is.
    if (panel->clipping == Panel::Clipping::None) throw std::runtime_error("only panels that clip have a size");
    // Keeps the first two components of the region and replaces only the width and height.
    panel->baseClipRegion = {Vector2(panel->baseClipRegion), *width, *height};
  }
  return true;
}

// ---- Rows, columns and grids

void EnsureStack(SceneObject& object) {
  EnsureArea(object);
  object.GetOrAdd<Stack>();
}

// `value` is the gap alone, or a table with more settings.
bool SetStack(SceneObject& object, const Json& value, int perLine) {
  Stack& stack = *object.Get<Stack>();
  // 0 stands for a row, 1 for a column, and a larger number for a grid with that many columns. A
  // grid starts with 2 until `cols` says otherwise.
  stack.perLine = perLine;
  const auto readPair = [](const Json& data, Vector2& pair) {
    // Tries a pair first, then a single number for both directions, so a gap of 6 becomes 6, 6.
    if (ReadAs(data, pair)) return true;
    const bool isOne = ReadAs(data, pair.x);
    pair.y = pair.x;
    return isOne;
  };
  // Settings that are not mentioned keep their values, so a template can change the gap alone.
  if (!value.IsTable()) return readPair(value, stack.gap);
  for (const auto& [name, data] : value.Members()) {
    bool isRead = false;
    if (name == "gap") {
      isRead = readPair(data, stack.gap);
    } else if (name == "cell") {
      isRead = readPair(data, stack.cell);
    } else if (name == "align") {
      isRead = ReadAs(data, stack.align);
    } else if (name == "cols" && perLine > 1) {
      // Rows and columns do not reach this branch, because `perLine` is 0 or 1 for them; `cols` is
      // then reported as an unknown key.
      isRead = ReadAs(data, stack.perLine) && stack.perLine > 0;
    } else if (name == "pad") {
      isRead = data.IsNumber() || ReadAs(data, stack.pad);
      if (data.IsNumber()) stack.pad = Vector4(data.Number());
    } else {
      throw std::runtime_error("unknown key " + std::string(name));
    }
    // Throwing names the setting that is wrong. Returning false would blame the whole value of the
    // row, column or grid.
    if (!isRead) throw std::runtime_error(std::string(name) + " cannot be " + data.ToText());
  }
  return true;
}

// ---- Touches

void EnsureCollider(SceneObject& object) {
  // Lets the collider take its size from the widget, so templates need not give it one.
  object.GetOrAdd<Widget>().autoResizeBoxCollider = true;
  object.GetOrAdd<engine::BoxCollider>();
}

// `on` brings the same collider as `tap`, so a node does not need both keys.
void EnsureRelay(SceneObject& object) {
  object.GetOrAdd<Relay>();
  EnsureCollider(object);
}

bool SetTap(SceneObject& object, const Json& value) {
  // False keeps the collider but disables it, which lets a template switch off touches that its
  // base has switched on.
  object.Get<engine::BoxCollider>()->SetEnabled(value.Bool());
  return value.GetKind() == Json::Kind::Bool;
}

// Looks through all component classes and not through the objects above, because the receiver may
// belong to whatever the template is later placed under. A misspelled name is thus found on
// loading, not at the first touch.
bool IsMethodOfAComponent(std::string_view name) {
  const auto types = engine::Class::FindSelfAndDerived(*engine::Class::Of<Component>());
  return std::ranges::any_of(types, [&](const engine::Class* type) { return type->FindMethod(name) != nullptr; });
}

bool SetOn(SceneObject& object, const Json& value) {
  for (const auto& [event, method] : value.Members()) {
    // The events are the described fields of Relay, so a string field added there becomes an event
    // without a change here. `enabled` is a field too, but not an event.
    const engine::Field* field = engine::Class::Of<Relay>()->FindField(event);
    if (!field || field->name == "enabled") throw std::runtime_error("unknown event " + std::string(event));
    if (!IsMethodOfAComponent(method.Text())) throw std::runtime_error("no component has a method " + method.ToText());
    field->Set(object.Get<Relay>(), method);
  }
  return value.IsTable();
}

bool SetPivot(SceneObject& object, const Json& value) {
  Pivot pivot;
  if (!ReadAs(value, pivot)) return false;
  object.Get<Widget>()->SetPivot(pivot);
  return true;
}

bool SetDepth(SceneObject& object, const Json& value) {
  int depth = 0;
  if (!ReadAs(value, depth)) return false;
  // If the object has a panel, the depth goes to it, even if there is a widget as well.
  if (auto* panel = object.Get<Panel>()) {
    panel->depth = depth;
  } else {
    object.Get<Widget>()->SetDepth(depth);
  }
  return true;
}

// `value` is the name of a color, [name, alpha], or the color itself.
bool SetColor(SceneObject& object, const Json& value) {
  auto* widget = object.Get<Widget>();
  const std::span<const Json> parts = value.Items();
  // Only a text in first place means a color name. A list of numbers such as [1, 1, 1, 0.25] goes
  // on to be read as a color.
  const Json& name = parts.empty() ? value : parts[0];
  if (name.IsText()) {
    // A name alone leaves the alpha unchanged; a list must have exactly a name and an alpha, so
    // ["ink"] is refused.
    if (float alpha; !parts.empty()) {
      if (parts.size() != 2 || !ReadAs(parts[1], alpha)) return false;
      widget->SetAlpha(alpha);
    }
    widget->SetColorLookupName(std::string(name.Text()));
    return true;
  }
  Color color;
  // The color is read before the widget is touched, so a value that does not fit changes nothing.
  if (!ReadAs(value, color)) return false;
  widget->SetColorLookupName({});  // removes the name that a base template may have set
  widget->SetColor(color);
  return true;
}

// ---- Texts

// Returns the first label on or below the object, so that a button can be given a text like a label.
Label& LabelOf(const SceneObject& object) {
  if (auto* label = object.GetInChildren<Label>(engine::Inactive::Included)) return *label;
  throw std::runtime_error("no label found on or below it");
}

bool SetText(SceneObject& object, const Json& value) {
  LabelOf(object).SetText(value.Text());
  return value.IsText();
}

bool SetStyle(SceneObject& object, const Json& value) {
  LabelOf(object).SetLabelStyleName(std::string(value.Text()));
  return value.IsText();
}

// Each entry has a key, its place in the order, the setter, and the function that adds the
// components which the setter uses without checking. `text` and `style` add nothing, because they
// need a label that is already there. `size` has the higher number because it depends on the
// anchors, stacks and texts that other keys set, and it covers all nodes because a size that is
// left out must be determined too.
const TemplateKey keys[] = {
    {"pivot", 10, SetPivot, EnsureWidget},
    {"color", 10, SetColor, EnsureWidget},
    {"depth", 10, SetDepth, EnsureArea},
    {"fill", 10, SetFill, EnsureArea},
    {"anchor", 10, SetAnchorKey, EnsureArea},
    {"text", 10, SetText},
    {"style", 10, SetStyle},
    {"tap", 10, SetTap, EnsureCollider},
    {"on", 10, SetOn, EnsureRelay},
    {"row", 10, [](SceneObject& object, const Json& value) { return SetStack(object, value, /*perLine=*/0); },
     EnsureStack},
    {"col", 10, [](SceneObject& object, const Json& value) { return SetStack(object, value, /*perLine=*/1); },
     EnsureStack},
    {"grid", 10, [](SceneObject& object, const Json& value) { return SetStack(object, value, /*perLine=*/2); },
     EnsureStack},
    {"size", 20, SetSize, EnsureArea, TemplateKey::Of::AllNodes},
};

}  // namespace
}  // namespace toolkit
