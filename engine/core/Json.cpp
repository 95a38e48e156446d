#include "engine/core/Json.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>
#include <limits>
#include <mutex>
#include <stdexcept>
#include <unordered_set>

#include "engine/core/Saturate.h"

namespace engine {
namespace {

const Json kNull;

template <class T>
using Shared = std::shared_ptr<T>;

}  // namespace

std::string_view Intern(std::string_view text) {
  static std::mutex& mutex = *new std::mutex;
  static auto& texts = *new std::unordered_set<std::string>;
  std::lock_guard lock(mutex);
  return *texts.emplace(text).first;
}

Json::Json(std::string_view text) : node_(std::make_shared<const std::string>(text)) {}

Json Json::List(std::vector<Json> items) {
  Json json;
  json.node_ = std::make_shared<std::vector<Json>>(std::move(items));
  return json;
}

Json Json::Table(std::initializer_list<std::pair<std::string_view, Json>> members) {
  Json json;
  json.node_ = std::make_shared<std::vector<Member>>();
  for (const auto& [name, value] : members) json.Set(name, value);
  return json;
}

bool Json::Bool(bool otherwise) const {
  const bool* value = std::get_if<bool>(&node_);
  return value ? *value : otherwise;
}

double Json::Number(double otherwise) const {
  switch (GetKind()) {
    case Kind::Integer: return static_cast<double>(std::get<std::int64_t>(node_));
    case Kind::Single: return std::get<float>(node_);
    case Kind::Double: return std::get<double>(node_);
    default: return otherwise;
  }
}

std::int64_t Json::Integer(std::int64_t otherwise) const {
  if (const auto* value = std::get_if<std::int64_t>(&node_)) return *value;
  if (!IsNumber()) return otherwise;
  return Saturate<std::int64_t>(Number());
}

std::string_view Json::Text(std::string_view otherwise) const {
  const auto* text = std::get_if<Shared<const std::string>>(&node_);
  return text ? std::string_view(**text) : otherwise;
}

std::size_t Json::Size() const { return IsTable() ? Members().size() : Items().size(); }

std::span<const Json> Json::Items() const {
  const auto* list = std::get_if<Shared<std::vector<Json>>>(&node_);
  return list ? std::span<const Json>(**list) : std::span<const Json>();
}

std::span<const Json::Member> Json::Members() const {
  const auto* table = std::get_if<Shared<std::vector<Member>>>(&node_);
  return table ? std::span<const Member>(**table) : std::span<const Member>();
}

const Json& Json::operator[](std::size_t index) const {
  const auto items = Items();
  return index < items.size() ? items[index] : kNull;
}

const Json& Json::operator[](std::string_view name) const {
  for (const Member& member : Members()) {
    if (member.name == name) return member.value;
  }
  return kNull;
}

bool Json::Has(std::string_view name) const {
  for (const Member& member : Members()) {
    if (member.name == name) return true;
  }
  return false;
}

void Json::Set(std::string_view name, Json value) {
  if (IsNull()) *this = Table();
  auto& members = *std::get<Shared<std::vector<Member>>>(node_);
  for (Member& member : members) {
    if (member.name != name) continue;
    member.value = std::move(value);
    return;
  }
  members.push_back({Intern(name), std::move(value)});
}

void Json::Set(std::size_t index, Json value) {
  if (IsNull()) *this = List();
  auto& items = *std::get<Shared<std::vector<Json>>>(node_);
  if (index >= items.size()) items.resize(index + 1);
  items[index] = std::move(value);
}

void Json::Append(Json value) {
  if (IsNull()) *this = List();
  std::get<Shared<std::vector<Json>>>(node_)->push_back(std::move(value));
}

void Json::Remove(std::string_view name) {
  if (!IsTable()) return;
  std::erase_if(*std::get<Shared<std::vector<Member>>>(node_), [&](const Member& member) { return member.name == name; });
}

void Json::Remove(std::size_t index) {
  if (!IsList() || index >= Size()) return;
  auto& items = *std::get<Shared<std::vector<Json>>>(node_);
  items.erase(items.begin() + static_cast<std::ptrdiff_t>(index));
}

void Json::Clear() {
  if (IsList()) std::get<Shared<std::vector<Json>>>(node_)->clear();
  if (IsTable()) std::get<Shared<std::vector<Member>>>(node_)->clear();
}

Json Json::DeepCopy() const {
  if (IsList()) {
    Json copy = List();
    for (const Json& item : Items()) copy.Append(item.DeepCopy());
    return copy;
  }
  if (IsTable()) {
    Json copy = Table();
    for (const auto& [name, value] : Members()) copy.Set(name, value.DeepCopy());
    return copy;
  }
  return *this;
}

bool Json::IsSameTree(const Json& other) const { return (IsList() || IsTable()) && node_ == other.node_; }

bool operator==(const Json& a, const Json& b) {
  if (a.IsNumber() && b.IsNumber()) {
    if (a.GetKind() == Json::Kind::Integer && b.GetKind() == Json::Kind::Integer) return a.Integer() == b.Integer();
    return a.Number() == b.Number();
  }
  if (a.GetKind() != b.GetKind() || a.Size() != b.Size()) return false;
  switch (a.GetKind()) {
    case Json::Kind::Bool: return a.Bool() == b.Bool();
    case Json::Kind::Text: return a.Text() == b.Text();
    case Json::Kind::List: return std::equal(a.Items().begin(), a.Items().end(), b.Items().begin());
    case Json::Kind::Table:
      for (const auto& [name, value] : a.Members()) {
        if (!b.Has(name) || !(b[name] == value)) return false;
      }
      return true;
    default: return true;
  }
}

}  // namespace engine
