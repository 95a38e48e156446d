/*
 * Registers template keys by name: each key enters itself when constructed and leaves when
 * destroyed. Keys that apply to all nodes are also listed separately, in order of construction.
 */
#include "engine/assets/TemplateKey.h"

#include <map>
#include <stdexcept>

#include "engine/core/Find.h"
#include "engine/core/NeverDestroyed.h"

namespace engine {

// Created on first use, because static initializers fill it.
static auto& TheKeys() {
  static NeverDestroyed<std::map<std::string, const TemplateKey*, std::less<>>> keys;
  return *keys;
}

static auto& KeysOfAllNodes() {
  static NeverDestroyed<std::vector<const TemplateKey*>> keys;
  return *keys;
}

TemplateKey::TemplateKey(std::string name, int order, Apply apply, Prepare prepare, Of nodes)
    : name(std::move(name)), order(order), apply(std::move(apply)), prepare(prepare) {
  // Uses the member, because the parameter of the same name has been moved from. A second key with
  // the same name is refused.
  if (!TheKeys().emplace(this->name, this).second) throw std::logic_error("duplicate template key " + this->name);
  if (nodes == Of::AllNodes) KeysOfAllNodes().push_back(this);
}

TemplateKey::~TemplateKey() {
  // Static keys get here at program exit, so the tables must never be destroyed before them.
  TheKeys().erase(name);
  std::erase(KeysOfAllNodes(), this);
}

const std::vector<const TemplateKey*>& TemplateKey::OfAllNodes() { return KeysOfAllNodes(); }

const TemplateKey* TemplateKey::Find(std::string_view name) { return FindByKey(TheKeys(), name); }

}  // namespace engine
