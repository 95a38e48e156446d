/*
 * Stores data trees whose values are either held in place or refer to a counted block. Short text
 * sits in data_; longer text, lists and tables live in blocks derived from Shared. Copying a value
 * just raises the block's count, so a change to a list or table also shows in its copies, while
 * Copy makes a separate tree. Drop frees a block with its last reference. Larger tables are
 * searched through a NameIndex, which Set, Remove and Clear must keep in step with the members or
 * discard.
 */
#include "engine/core/Json.h"

#include <algorithm>
#include <atomic>
#include <bit>
#include <functional>
#include <memory>
#include <new>
#include <stdexcept>

#include "engine/core/Intern.h"
#include "engine/core/Saturate.h"

namespace engine {
namespace {

// Lookups return a reference to this for what is absent, so that a chain such as data["a"]["b"]
// needs no checks and ends in null.
constinit const Json kNull;

// HasRepeated keeps an index plus 1 in a byte, so this must stay below 255. Its table has twice as
// many slots, so probing meets a free one.
constexpr std::size_t kMaxMembersOnStack = 128;

// Names are interned, so equal ones have the same address.
bool HasRepeated(std::span<const Json::Member> members) {
  std::uint8_t slots[kMaxMembersOnStack * 2] = {};  // hash table by address: the member's index plus 1; 0: free
  for (std::uint8_t i = 0; i < members.size(); ++i) {
    const char* name = members[i].name.data();
    // The low bits of allocated addresses tend to be alike, so they are dropped to spread the
    // names.
    std::size_t at = reinterpret_cast<std::uintptr_t>(name) / 16 % std::size(slots);
    for (; slots[at] != 0; at = (at + 1) % std::size(slots)) {
      if (members[slots[at] - 1].name.data() == name) return true;
    }
    slots[at] = i + 1;
  }
  return false;
}

// Copy and IsEqual recurse, so this bounds their use of the stack. It also stops them in a tree
// that contains itself.
void CheckDepth(int depth) {
  if (depth > Json::kMaxDepth) throw std::length_error("a data tree is nested too deeply");
}

}  // namespace

struct Json::Shared {
  explicit Shared(Kind kind) : kind(kind) {}

  // Releases a reference, and returns true for the last one. The only owner need not update the count.
  bool Release() {
    // Acquire makes what other owners wrote before their release visible to the thread that frees
    // the data.
    return count.load(std::memory_order_acquire) == 1 || count.fetch_sub(1, std::memory_order_acq_rel) == 1;
  }

  std::atomic<std::uint32_t> count = 1;
  // There is no virtual destructor, so Drop uses this to cast to the right type.
  const Kind kind;
  Shared* next = nullptr;  // next in the list of data to be freed
};

// The characters follow the object in the same block. Drop frees it without running a destructor,
// so it must not get members that need one.
struct Json::LongText : Shared {
  static LongText* Make(Kind kind, std::string_view text, Arena* arena) {
    auto* longText = new (Arena::New(sizeof(LongText) + text.size(), arena)) LongText(kind);
    longText->size = text.copy(longText->Characters(), text.size());
    return longText;
  }
  using Shared::Shared;
  char* Characters() { return reinterpret_cast<char*>(this + 1); }

  std::size_t size = 0;
};

// Finds names in a large table. It is a hash table of member indices plus 1; 0 means free.
class Json::NameIndex {
 public:
  static constexpr std::size_t kMaxWithoutIndex = 12;  // up to this many members, a linear search is as fast

  // A power of two lets a mask replace the modulo. At first at most a quarter of the slots are
  // taken: 13 members get 64.
  explicit NameIndex(std::span<const Member> members) : slots_(std::bit_ceil(members.size() * 4)) {
    for (std::size_t i = 0; i < members.size(); ++i) Add(members, i);
  }
  bool HasRoomFor(std::size_t count) const { return count * 2 <= slots_.size(); }
  void Add(std::span<const Member> members, std::size_t index) {
    std::uint32_t& slot = SlotOf(members, members[index].name);
    // SlotOf passes over other names, so a slot already in use belongs to an equal name.
    hasRepeated_ |= slot != 0;
    slot = static_cast<std::uint32_t>(index + 1);
  }
  // Call this before the member is removed and later ones move up.
  void Remove(std::span<const Member> members, std::size_t index) {
    const std::size_t mask = slots_.size() - 1;
    std::size_t gap = static_cast<std::size_t>(&SlotOf(members, members[index].name) - slots_.data());
    // A search ends at the first free slot, so just emptying this one could hide entries behind
    // it. Later entries of the run move back instead, each leaving a new gap.
    for (std::size_t at = (gap + 1) & mask; slots_[at] != 0; at = (at + 1) & mask) {
      const std::size_t idealSlot = std::hash<std::string_view>()(members[slots_[at] - 1].name);
      // Compares the distances from the entry's ideal slot and from the gap; the mask keeps them
      // right across the table's end. With the gap at 5 and an entry at 7, an ideal slot of 4
      // gives 3 against 2, so it moves. With 6 it is 1 against 2, so it stays.
      if (((at - idealSlot) & mask) < ((at - gap) & mask)) continue;  // it would not be found in the gap
      slots_[gap] = slots_[at];
      gap = at;
    }
    slots_[gap] = 0;
    if (index + 1 == members.size()) return;
    const auto removed = static_cast<std::uint32_t>(index + 1);
    // Later members move up by one, so their stored numbers drop by one; free slots stay 0.
    for (std::uint32_t& other : slots_) other -= other > removed ? 1 : 0;  // faster than a branch
  }
  bool HasRepeated() const { return hasRepeated_; }
  std::size_t Find(std::span<const Member> members, std::string_view name) {  // index; beyond all members if absent
    // A free slot holds 0, so the subtraction wraps to the largest size_t.
    return std::size_t{SlotOf(members, name)} - 1;
  }

 private:
  std::uint32_t& SlotOf(std::span<const Member> members, std::string_view name) {
    // The loop ends because at most half of the slots are taken: Set discards the index before it
    // gets fuller.
    for (std::size_t at = std::hash<std::string_view>()(name);; ++at) {
      std::uint32_t& slot = slots_[at & (slots_.size() - 1)];
      if (slot == 0 || members[slot - 1].name == name) return slot;
    }
  }

  std::vector<std::uint32_t> slots_;
  bool hasRepeated_ = false;
};

// The content of a list or table. Its initial items follow it in memory; they move elsewhere when it grows.
template <class Item>
struct Json::Storage : Shared {
  // Moves the items out of `newItems`.
  static Storage* Make(std::span<Item> newItems, Arena* arena) {
    const std::uint32_t size = CheckSize(newItems.size());
    auto* storage = new (Arena::New(sizeof(Storage) + newItems.size_bytes(), arena)) Storage;
    std::uninitialized_move(newItems.begin(), newItems.end(), storage->items);
    storage->size = storage->capacity = size;
    return storage;
  }
  ~Storage() {
    std::destroy_n(items, size);
    // Items still in their initial place are part of this block and are freed with it.
    if (items != InlineItems()) ::operator delete(items);
    delete index.load(std::memory_order_relaxed);
  }

  std::span<Item> Items() { return {items, size}; }

  // The item is taken by value, so it survives Grow even if it was copied from this same list.
  void Add(Item item) {
    if (size == capacity) Grow(std::max<std::size_t>(4, std::size_t{size} * 2));
    new (items + size) Item(std::move(item));
    ++size;
  }

  // Moves the items to a block of their own, which invalidates references to them. The count must
  // not be below the size. The size check comes first, so a failure leaves the storage as it was.
  void Grow(std::size_t count) {
    const std::uint32_t newCapacity = CheckSize(count);
    auto* newItems = static_cast<Item*>(::operator new(count * sizeof(Item)));
    std::uninitialized_move_n(items, size, newItems);
    std::destroy_n(items, size);
    if (items != InlineItems()) ::operator delete(items);
    items = newItems;
    capacity = newCapacity;
  }

  void Remove(std::size_t itemIndex) {
    std::destroy_at(items + itemIndex);
    --size;
    // Moves the later items as raw bytes, so no constructor or destructor touches the counts. The
    // size is already reduced: removing index 1 of 5 moves 3 items.
    std::memmove(static_cast<void*>(items + itemIndex), items + itemIndex + 1, (size - itemIndex) * sizeof(Item));
  }

  void Clear() {
    std::destroy_n(items, size);
    size = 0;
  }

  std::uint32_t size = 0, capacity = 0;
  Item* items = InlineItems();

  // For large tables. Created by the first search by name, which several threads may do at the same time.
  NameIndex& Index() {
    NameIndex* existing = index.load(std::memory_order_acquire);
    if (existing) return *existing;
    auto newIndex = std::make_unique<NameIndex>(Items());
    // If another thread was faster, the exchange fails and puts its index into `existing`; the one
    // made here is then freed by its unique_ptr.
    const bool isStored = index.compare_exchange_strong(existing, newIndex.get(), std::memory_order_acq_rel);
    return isStored ? *newIndex.release() : *existing;
  }
  // Deletes the old index at once, so no other thread may be searching the table.
  void SetIndex(std::unique_ptr<NameIndex> newIndex) { delete index.exchange(newIndex.release()); }
  std::atomic<NameIndex*> index = nullptr;

 private:
  Storage() : Shared(std::is_same_v<Item, Json> ? Kind::List : Kind::Table) {}
  Item* InlineItems() { return reinterpret_cast<Item*>(this + 1); }
  static std::uint32_t CheckSize(std::size_t size) {
    if (size > UINT32_MAX) throw std::length_error("a data list is too long");
    return static_cast<std::uint32_t>(size);
  }
};

// size_ is either the length of text held in data_ or kShared, which means that data_ holds a
// pointer to a block.
Json::Json(Kind kind, std::string_view text, Arena* arena) {
  if (text.size() > sizeof(data_)) {
    Store(kind, static_cast<Shared*>(LongText::Make(kind, text, arena)));
    size_ = kShared;
  } else {
    size_ = static_cast<std::uint8_t>(text.copy(data_, sizeof(data_)));
    kind_ = kind;
  }
}

Json Json::List(std::vector<Json> items) { return TakeList(items); }

Json Json::Table(std::initializer_list<std::pair<std::string_view, Json>> members) {
  Json table = TakeTable({});
  for (const auto& [name, value] : members) table.Set(name, value);
  return table;
}

Json Json::TakeList(std::span<Json> items, Arena* arena) { return {Kind::List, Storage<Json>::Make(items, arena)}; }

// Names must be interned already, as smaller tables compare them by address. An index built here
// to find repeated names is kept for later searches.
Json Json::TakeTable(std::span<Member> members, Arena* arena) {
  auto index = members.size() > kMaxMembersOnStack ? std::make_unique<NameIndex>(members) : nullptr;
  if (index ? index->HasRepeated() : HasRepeated(members)) {
    Json table = TakeTable({});
    // Set replaces the value of a name it already has, so the last one wins but keeps the first
    // one's place: a=1, b=2, a=3 becomes a=3, b=2.
    for (Member& member : members) table.Set(member.name, std::move(member.value));
    return table;
  }
  auto* storage = Storage<Member>::Make(members, arena);
  storage->SetIndex(std::move(index));
  return {Kind::Table, storage};
}

// Overwrites this value without dropping it, so it must not hold a reference. Relaxed order is
// enough because `other` keeps the block alive meanwhile.
void Json::CopyFrom(const Json& other) noexcept {
  std::memcpy(static_cast<void*>(this), &other, sizeof(Json));
  if (size_ == kShared) Load<Shared*>()->count.fetch_add(1, std::memory_order_relaxed);
}

// A tree may be nested deeper than the stack allows, so this uses a list of what to free instead of recursion.
void Json::Drop() noexcept {
  Shared* firstToFree = nullptr;
  const auto drop = [&](Json& json) {
    if (json.size_ != kShared) return;
    json.size_ = 0;  // its destructor must not drop it again
    Shared* shared = json.Load<Shared*>();
    if (!shared->Release()) return;
    // The list runs through the blocks themselves, so freeing needs no memory of its own.
    shared->next = std::exchange(firstToFree, shared);
  };
  drop(*this);
  while (firstToFree) {
    Shared* freed = std::exchange(firstToFree, firstToFree->next);
    if (freed->kind == Kind::List) {
      auto* list = static_cast<Storage<Json>*>(freed);
      // Dropping the items first leaves their destructors nothing to release, which is what avoids
      // the recursion.
      for (Json& item : list->Items()) drop(item);
      std::destroy_at(list);
    } else if (freed->kind == Kind::Table) {
      auto* table = static_cast<Storage<Member>*>(freed);
      for (Member& member : table->Items()) drop(member.value);
      std::destroy_at(table);
    }
    Arena::Delete(freed);
  }
}

double Json::Number(double defaultValue) const {
  switch (kind_) {
    case Kind::Integer: return static_cast<double>(Load<std::int64_t>());
    case Kind::Single: return Load<float>();
    case Kind::Double: return Load<double>();
    default: return defaultValue;
  }
}

std::int64_t Json::Integer(std::int64_t defaultValue) const {
  if (kind_ == Kind::Integer) return Load<std::int64_t>();
  return IsNumber() ? Saturate<std::int64_t>(Number()) : defaultValue;
}

std::string_view Json::StoredText() const {
  if (size_ != kShared) return {data_, size_};
  auto* text = static_cast<LongText*>(Load<Shared*>());
  return {text->Characters(), text->size};
}

std::size_t Json::Size() const { return IsTable() ? Members().size() : Items().size(); }

std::span<const Json> Json::Items() const& {
  if (!IsList()) return {};
  return GetStorage<Json>().Items();
}

std::span<const Json::Member> Json::Members() const& {
  if (!IsTable()) return {};
  return GetStorage<Member>().Items();
}

const Json& Json::operator[](std::size_t index) const& {
  const auto items = Items();
  return index < items.size() ? items[index] : kNull;
}

// An absent name gives an index that is not below Members().size(): 0 if this is no table, the
// size after a linear search, or the largest size_t from the index. Callers must compare before
// using it.
std::size_t Json::IndexOf(std::string_view name) const {
  if (!IsTable()) return 0;
  Storage<Member>& table = GetStorage<Member>();
  if (table.size > NameIndex::kMaxWithoutIndex) return table.Index().Find(Members(), name);
  return static_cast<std::size_t>(std::ranges::find(Members(), name, &Member::name) - Members().begin());
}

const Json& Json::operator[](std::string_view name) const& {
  const auto index = IndexOf(name);
  return index < Members().size() ? Members()[index].value : kNull;
}

bool Json::Has(std::string_view name) const { return IndexOf(name) < Members().size(); }

template <class Item>
Json::Storage<Item>& Json::MutableStorage() {
  constexpr bool isList = std::is_same_v<Item, Json>;
  // Null turns into an empty list or table on its first change. Existing data is changed in place,
  // for all values that share it.
  if (IsNull()) *this = isList ? List() : Table();
  if (kind_ == (isList ? Kind::List : Kind::Table)) return GetStorage<Item>();
  throw std::logic_error(isList ? "cannot set an item: the data is not a list"
                                : "cannot set a member: the data is not a table");
}

void Json::Set(std::string_view name, Json value) {
  Storage<Member>& table = MutableStorage<Member>();
  if (const auto memberIndex = IndexOf(name); memberIndex < table.size) {
    table.items[memberIndex].value = std::move(value);
    return;
  }
  table.Add({Intern(name), std::move(value)});
  NameIndex* index = table.index;
  if (!index) return;
  // An index made for 13 members has 64 slots and is dropped when the 33rd is added. The next
  // search by name builds a larger one.
  if (index->HasRoomFor(table.size)) {
    index->Add(table.Items(), table.size - 1);
  } else {
    table.SetIndex(nullptr);
  }
}

void Json::Set(std::size_t index, Json value) {
  Storage<Json>& list = MutableStorage<Json>();
  // Grows once to fit the index, and the loop fills up with nulls. With 3 items and a capacity of
  // 4, setting index 20 makes the capacity 21 and items 3 to 19 null.
  if (index >= list.capacity) list.Grow(std::max(index + 1, std::size_t{list.capacity} * 2));
  while (index >= list.size) list.Add({});
  list.items[index] = std::move(value);
}

void Json::Append(Json value) { MutableStorage<Json>().Add(std::move(value)); }

void Json::Remove(std::string_view name) {
  const auto memberIndex = IndexOf(name);
  // Returning first matters: MutableStorage would turn null into a table and throw for other
  // kinds.
  if (memberIndex >= Members().size()) return;
  Storage<Member>& table = MutableStorage<Member>();
  if (NameIndex* index = table.index) index->Remove(table.Items(), memberIndex);
  table.Remove(memberIndex);
}

void Json::Remove(std::size_t index) {
  if (index < Items().size()) MutableStorage<Json>().Remove(index);
}

void Json::Clear() {
  if (IsList()) MutableStorage<Json>().Clear();
  if (!IsTable()) return;
  MutableStorage<Member>().Clear();
  // The old index would lead searches to members that are gone.
  MutableStorage<Member>().SetIndex(nullptr);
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
  // Long text stays shared, as no method here changes it in place.
  return *this;
}

bool Json::IsSameTree(const Json& other) const {
  return kind_ >= Kind::List && kind_ == other.kind_ && Load<Shared*>() == other.Load<Shared*>();
}

bool Json::IsEqual(const Json& other, int depth) const {
  CheckDepth(depth);
  if (IsNumber() && other.IsNumber()) {
    // Two integers are not compared as doubles, which cannot tell 9007199254740992 from
    // 9007199254740993. An integer and a floating-point number are, so 1 equals 1.0.
    if (kind_ == Kind::Integer && other.kind_ == Kind::Integer) return Integer() == other.Integer();
    return Number() == other.Number();
  }
  if (kind_ != other.kind_ || Size() != other.Size()) return false;
  const auto isEqual = [&](const Json& a, const Json& b) { return a.IsEqual(b, depth + 1); };
  switch (kind_) {
    case Kind::Bool: return Bool() == other.Bool();
    case Kind::Text:
    case Kind::Fragment: return StoredText() == other.StoredText();
    case Kind::List: return std::ranges::equal(Items(), other.Items(), isEqual);
    case Kind::Table:
      // The order of members does not matter. Names are unique within a table and the sizes are
      // equal, so checking one direction is enough.
      return std::ranges::all_of(Members(), [&](const Member& member) {
        return other.Has(member.name) && isEqual(member.value, other[member.name]);
      });
    default: return true;
  }
}

}  // namespace engine
