#include "engine/core/Json.h"

#include <algorithm>
#include <atomic>
#include <bit>
#include <functional>
#include <new>
#include <stdexcept>

#include "engine/core/Saturate.h"

namespace engine {
namespace {

constinit const Json kNull;

void CheckDepth(int depth) {
  if (depth > Json::kDeepest) throw std::length_error("a data tree is nested too deeply");
}

}  // namespace

struct Json::Shared {
  explicit Shared(Kind kind) : kind(kind) {}

  // True for the last who refers to it. Whoever is alone need not tell the others.
  bool IsLast() {
    return count.load(std::memory_order_acquire) == 1 || count.fetch_sub(1, std::memory_order_acq_rel) == 1;
  }

  std::atomic<std::uint32_t> count = 1;
  const Kind kind;
  Shared* next = nullptr;  // of those that wait to be freed
};

struct Json::LongText : Shared {
  static LongText* Make(Kind kind, std::string_view text) {
    auto* made = new (::operator new(sizeof(LongText) + text.size())) LongText(kind);
    made->size = text.copy(made->Letters(), text.size());
    return made;
  }
  using Shared::Shared;
  char* Letters() { return reinterpret_cast<char*>(this + 1); }

  std::size_t size = 0;
};

struct Json::ListData : Shared {
  explicit ListData(std::vector<Json> items) : Shared(Kind::List), items(std::move(items)) {}

  std::vector<Json> items;
};

struct Json::TableData : Shared {
  TableData() : Shared(Kind::Table) {}

  Member* Find(std::string_view name) {
    if (index.empty()) {
      const auto found = std::ranges::find(members, name, &Member::name);
      return found == members.end() ? nullptr : &*found;
    }
    const std::uint32_t place = *Slot(name);
    return place == 0 ? nullptr : &members[place - 1];
  }

  void Add(std::string_view interned, Json value) {
    members.push_back({interned, std::move(value)});
    if (members.size() * 2 > index.size()) {
      Reindex();
    } else {
      *Slot(interned) = static_cast<std::uint32_t>(members.size());
    }
  }

  void Reindex() {
    index.clear();
    if (members.size() <= kFew) return;
    index.resize(std::bit_ceil(members.size() * 4));
    for (std::size_t i = 0; i < members.size(); ++i) *Slot(members[i].name) = static_cast<std::uint32_t>(i + 1);
  }

  std::vector<Member> members;

 private:
  static constexpr std::size_t kFew = 12;  // looking at each of so many members is as fast as an index

  // Where the index has the name's place, or would have it.
  std::uint32_t* Slot(std::string_view name) {
    for (std::size_t at = std::hash<std::string_view>()(name);; ++at) {
      std::uint32_t& slot = index[at & (index.size() - 1)];
      if (slot == 0 || members[slot - 1].name == name) return &slot;
    }
  }

  std::vector<std::uint32_t> index;  // places in `members`, counted from 1, by the hashes of their names
};

Json::Json(Kind kind, std::string_view text) {
  if (text.size() > sizeof(data_)) {
    Store(kind, static_cast<Shared*>(LongText::Make(kind, text)));
    size_ = kShared;
  } else {
    size_ = static_cast<std::uint8_t>(text.copy(data_, sizeof(data_)));
    kind_ = kind;
  }
}

Json Json::List(std::vector<Json> items) { return {Kind::List, new ListData(std::move(items))}; }

Json Json::Table(std::initializer_list<std::pair<std::string_view, Json>> members) {
  auto* data = new TableData;
  Json table(Kind::Table, data);
  for (const auto& [name, value] : members) table.Set(name, value);
  return table;
}

Json Json::TakeList(std::span<Json> items) {
  return List({std::make_move_iterator(items.begin()), std::make_move_iterator(items.end())});
}

Json Json::TakeTable(std::span<Member> members) {
  auto* data = new TableData;
  Json table(Kind::Table, data);
  data->members.reserve(members.size());
  for (Member& member : members) {
    if (Member* same = data->Find(member.name)) {
      same->value = std::move(member.value);
    } else {
      data->Add(member.name, std::move(member.value));
    }
  }
  return table;
}

void Json::CopyFrom(const Json& other) noexcept {
  std::memcpy(static_cast<void*>(this), &other, sizeof(Json));
  if (size_ == kShared) Load<Shared*>()->count.fetch_add(1, std::memory_order_relaxed);
}

// A tree may be nested deeper than the stack, so what is to be freed waits in a list.
void Json::Drop() noexcept {
  Shared* waiting = nullptr;
  const auto drop = [&](Json& json) {
    if (json.size_ != kShared) return;
    json.size_ = 0;  // its own destructor leaves it alone
    Shared* shared = json.Load<Shared*>();
    if (!shared->IsLast()) return;
    shared->next = std::exchange(waiting, shared);
  };
  drop(*this);
  while (waiting) {
    Shared* dead = std::exchange(waiting, waiting->next);
    if (dead->kind == Kind::List) {
      auto* list = static_cast<ListData*>(dead);
      for (Json& item : list->items) drop(item);
      delete list;
    } else if (dead->kind == Kind::Table) {
      auto* table = static_cast<TableData*>(dead);
      for (Member& member : table->members) drop(member.value);
      delete table;
    } else {
      ::operator delete(static_cast<LongText*>(dead));
    }
  }
}

double Json::Number(double otherwise) const {
  switch (kind_) {
    case Kind::Integer: return static_cast<double>(Load<std::int64_t>());
    case Kind::Single: return Load<float>();
    case Kind::Double: return Load<double>();
    default: return otherwise;
  }
}

std::int64_t Json::Integer(std::int64_t otherwise) const {
  if (kind_ == Kind::Integer) return Load<std::int64_t>();
  return IsNumber() ? Saturate<std::int64_t>(Number()) : otherwise;
}

std::string_view Json::Letters() const {
  if (size_ != kShared) return {data_, size_};
  auto* text = static_cast<LongText*>(Load<Shared*>());
  return {text->Letters(), text->size};
}

std::size_t Json::Size() const { return IsTable() ? Members().size() : Items().size(); }

std::span<const Json> Json::Items() const {
  if (!IsList()) return {};
  return static_cast<ListData*>(Load<Shared*>())->items;
}

std::span<const Json::Member> Json::Members() const {
  if (!IsTable()) return {};
  return static_cast<TableData*>(Load<Shared*>())->members;
}

const Json& Json::operator[](std::size_t index) const {
  const auto items = Items();
  return index < items.size() ? items[index] : kNull;
}

const Json* Json::Find(std::string_view name) const {
  if (!IsTable()) return nullptr;
  const Member* found = static_cast<TableData*>(Load<Shared*>())->Find(name);
  return found ? &found->value : nullptr;
}

const Json& Json::operator[](std::string_view name) const {
  const Json* found = Find(name);
  return found ? *found : kNull;
}

std::vector<Json>& Json::ItemsToChange() {
  if (IsNull()) *this = List();
  if (!IsList()) throw std::logic_error("an item was set in data that is no list");
  return static_cast<ListData*>(Load<Shared*>())->items;
}

Json::TableData& Json::TableToChange() {
  if (IsNull()) *this = Table();
  if (!IsTable()) throw std::logic_error("a member was set in data that is no table");
  return static_cast<TableData&>(*Load<Shared*>());
}

void Json::Set(std::string_view name, Json value) {
  TableData& table = TableToChange();
  if (Member* member = table.Find(name)) {
    member->value = std::move(value);
  } else {
    table.Add(Intern(name), std::move(value));
  }
}

void Json::Set(std::size_t index, Json value) {
  auto& items = ItemsToChange();
  if (index >= items.size()) items.resize(index + 1);
  items[index] = std::move(value);
}

void Json::Append(Json value) { ItemsToChange().push_back(std::move(value)); }

void Json::Remove(std::string_view name) {
  if (!Has(name)) return;
  TableData& table = TableToChange();
  table.members.erase(table.members.begin() + (table.Find(name) - table.members.data()));
  table.Reindex();
}

void Json::Remove(std::size_t index) {
  if (index >= Items().size()) return;
  auto& items = ItemsToChange();
  items.erase(items.begin() + static_cast<std::ptrdiff_t>(index));
}

void Json::Clear() {
  if (IsList()) ItemsToChange().clear();
  if (!IsTable()) return;
  TableToChange().members.clear();
  TableToChange().Reindex();
}

Json Json::Copy(int depth) const {
  CheckDepth(depth);
  if (IsList()) {
    std::vector<Json> items;
    items.reserve(Size());
    for (const Json& item : Items()) items.push_back(item.Copy(depth + 1));
    return List(std::move(items));
  }
  if (IsTable()) {
    std::vector<Member> members;
    members.reserve(Size());
    for (const auto& [name, value] : Members()) members.push_back({name, value.Copy(depth + 1)});
    return TakeTable(members);
  }
  return *this;
}

bool Json::IsSameTree(const Json& other) const {
  return kind_ >= Kind::List && kind_ == other.kind_ && Load<Shared*>() == other.Load<Shared*>();
}

bool Json::IsEqual(const Json& other, int depth) const {
  CheckDepth(depth);
  if (IsNumber() && other.IsNumber()) {
    if (kind_ == Kind::Integer && other.kind_ == Kind::Integer) return Integer() == other.Integer();
    return Number() == other.Number();
  }
  if (kind_ != other.kind_ || Size() != other.Size()) return false;
  const auto isEqual = [&](const Json& a, const Json& b) { return a.IsEqual(b, depth + 1); };
  switch (kind_) {
    case Kind::Bool: return Bool() == other.Bool();
    case Kind::Text:
    case Kind::Fragment: return Letters() == other.Letters();
    case Kind::List: return std::ranges::equal(Items(), other.Items(), isEqual);
    case Kind::Table:
      return std::ranges::all_of(Members(), [&](const Member& member) {
        const Json* found = other.Find(member.name);
        return found && isEqual(member.value, *found);
      });
    default: return true;
  }
}

}  // namespace engine
