#include "engine/assets/TemplateNode.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <map>
#include <stdexcept>

#include "engine/core/Find.h"
#include "engine/core/Intern.h"
#include "engine/core/Text.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

constexpr int kMaxNodes = 20'000;  // a few lines can make millions if templates use each other many times

class Reader {
 public:
  Reader(const AssetFile& file, const Catalog& catalog) : catalog_(catalog), using_{ToLower(file.address)} {}

  void Read(const ParsedJson& text, TemplateNode& node) {
    if (!text.error.empty()) Fail(text.error);
    Read(text.value, node);
  }

 private:
  void Read(const Json& data, TemplateNode& node) {
    if (!data.IsTable()) Fail("a node must be a table of keys");
    if (++nodes_ > kMaxNodes) Fail(fmt::format("the template has more than {} nodes", kMaxNodes));
    if (data.Has("use")) Use(data["use"], node);
    for (const auto& [key, value] : data.Members()) {
      if (key == "use") continue;
      if (key == "kids") {
        ReadKids(value, node);
      } else {
        Set({key, value, CurrentTemplate()}, node);
      }
    }
  }

  // Reads the other template into the node. The keys next to `use` are set afterwards and override it.
  void Use(const Json& other, TemplateNode& node) {
    const std::string address = ToLower(other.Text());
    if (Contains(using_, address)) Fail(fmt::format("{} uses itself", other.Text()));
    auto text = texts_.find(address);
    if (text == texts_.end()) {
      const auto bytes = catalog_.ReadReferenced(address, typeid(SceneObject));
      if (!bytes) Fail(fmt::format("template {} not found", other.ToText()));
      text = texts_.emplace(address, ReadJson(AsText(*bytes))).first;
    }
    using_.push_back(address);
    Read(text->second, node);
    using_.pop_back();
  }

  void ReadKids(const Json& kids, TemplateNode& node) {
    if (!kids.IsTable()) Fail("kids must be a table of nodes by name");
    for (const auto& [path, value] : kids.Members()) {
      path_.push_back(path);
      Read(value, FindOrAddKid(path, node));
      path_.pop_back();
    }
  }

  // Returns the kid with that name, and adds it unless a used template already has it. "A/B" is the kid B of an
  // existing A.
  TemplateNode& FindOrAddKid(std::string_view path, TemplateNode& node) const {
    std::string_view rest = path;
    const std::string_view name = TakeUntil('/', rest);
    auto kid = std::ranges::find(node.kids, name, &TemplateNode::name);
    if (kid == node.kids.end()) {
      if (!rest.empty()) Fail(fmt::format("kid {} not found", name));
      kid = node.kids.insert(kid, {name, {}, {}});
    }
    return rest.empty() ? *kid : FindOrAddKid(rest, *kid);
  }

  static void Set(TemplateNode::Key key, TemplateNode& node) {
    const auto existing = std::ranges::find(node.keys, key.name, &TemplateNode::Key::name);
    if (existing == node.keys.end() || IsComponentKey(key.name)) {
      node.keys.push_back(std::move(key));
    } else {
      *existing = std::move(key);
    }
  }

  // Returns the address of the used template that is being read; empty for the file itself.
  std::string_view CurrentTemplate() const { return using_.size() > 1 ? Intern(using_.back()) : std::string_view(); }

  [[noreturn]] void Fail(const std::string& what) const {
    throw std::runtime_error(TemplateNode::ErrorPrefix(fmt::format("{}", fmt::join(path_, "/")), CurrentTemplate()) +
                             what);
  }

  const Catalog& catalog_;
  std::vector<std::string> using_;           // addresses: the file's own, followed by the chain of used templates
  std::map<std::string, ParsedJson> texts_;  // used templates by address; many nodes may use the same one
  std::vector<std::string_view> path_;
  int nodes_ = 0;  // number of nodes read so far
};

}  // namespace

TemplateNode TemplateNode::Read(const AssetFile& file, const Catalog& catalog) {
  TemplateNode root{file.name, {}, {}};
  Reader(file, catalog).Read(ReadJson(AsText(file.bytes)), root);
  return root;
}

std::string TemplateNode::ErrorPrefix(std::string_view path, std::string_view from) {
  std::string text(path);
  if (!from.empty()) text += fmt::format("{}(from {})", path.empty() ? "" : " ", from);
  return text.empty() ? text : text + ": ";
}

}  // namespace engine
