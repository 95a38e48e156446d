/*
 * Holds the parts of reading, writing and copying members that do not depend on the concrete type.
 * Containers and records reach their contents through virtual methods and pass each part on to its
 * own FieldType, so nested data is handled recursively. Read builds a new value aside and stores
 * it only when all of it fits, while Fill works directly on the member and leaves errors to the
 * RecordReader.
 */
#include "engine/core/FieldType.h"

#include "engine/core/Base64.h"
#include "engine/core/Class.h"

namespace engine {

// The deleter stays with the pointer, so the value is destroyed as its real type although the
// pointer is void.
std::shared_ptr<void> OwnValue(void* value, void (*destroy)(void* value)) { return {value, destroy}; }

// ---- Bytes

Json FieldTypeFor<Bytes>::Write(const void* member) const { return ToBase64(At(member)); }

// FromBase64 throws before the assignment, so text that is not valid leaves the old bytes in
// place.
bool FieldTypeFor<Bytes>::Read(void* member, const Json& data, RefResolver*) const {
  if (!data.IsText()) return false;
  try {
    At(member) = FromBase64(data.Text());
    return true;
  } catch (const std::invalid_argument&) {
    return false;
  }
}

// ---- Members that can be empty

Json OptionalType::Write(const void* member) const {
  const void* value = Value(member);
  return value ? ValueType()->Write(value) : Json();
}

bool OptionalType::Read(void* member, const Json& data, RefResolver* refs) const {
  // Starts out empty, which is already the result for null.
  const std::shared_ptr<void> read = Make();
  if (!data.IsNull() && !ValueType()->Read(MakeValue(read.get()), data, refs)) return false;
  Copy(read.get(), member);
  return true;
}

void OptionalType::Fill(void* member, const Json& data, RecordReader& reader) const {
  if (data.IsNull()) {
    Copy(Make().get(), member);
  } else {
    // MakeValue discards the old value first, so nothing of it shows through where the data is
    // silent.
    ValueType()->Fill(MakeValue(member), data, reader);
  }
}

// ---- Lists

Json ListType::Write(const void* list) const {
  Json written = Json::List();
  VisitItems(list, [&](const void* item) { written.Append(ItemType()->Write(item)); });
  return written;
}

bool ListType::Read(void* list, const Json& data, RefResolver* refs) const {
  if (!data.IsList()) return false;
  const std::shared_ptr<void> read = Make();
  // All items are default-constructed first, because Read needs existing members to write to.
  Resize(read.get(), data.Size());
  for (std::size_t i = 0; i < data.Size(); ++i) {
    if (!ItemType()->Read(ItemAt(read.get(), i), data[i], refs)) return false;
  }
  // Swapping avoids copying the items; the old ones are destroyed with the temporary list.
  Swap(list, read.get());
  return true;
}

void ListType::Fill(void* list, const Json& data, RecordReader& reader) const {
  // Emptying the list first makes the later Resize create fresh items instead of keeping old ones
  // with their former contents.
  Resize(list, 0);
  const std::span<const Json> items = reader.ReadItems(data);
  Resize(list, items.size());
  for (std::size_t i = 0; i < items.size(); ++i) {
    const RecordReader::PathScope pathScope(reader, i);
    try {
      ItemType()->Fill(ItemAt(list, i), items[i], reader);
    } catch (...) {
      // If item 2 of 5 throws, the list keeps items 0 to 2, the last one as far as it was filled.
      Resize(list, i + 1);  // drops the items after the one that failed
      throw;
    }
  }
}

void ListType::MapRefs(void* list, const RefMapper& map) const {
  if (!HoldsRefs()) return;
  for (std::size_t i = 0; i < Size(list); ++i) ItemType()->MapRefs(ItemAt(list, i), map);
}

void ListType::VisitItems(const void* list, const std::function<void(const void* item)>& visit) const {
  // The cast is needed because ItemAt takes a mutable list; visitors still get a const pointer.
  for (std::size_t i = 0; i < Size(list); ++i) visit(ItemAt(const_cast<void*>(list), i));
}

// The item must not lie in this same list, since Resize can move the items and leave the pointer
// dangling.
void ListType::Append(void* list, const void* item) const {
  const std::size_t size = Size(list);
  Resize(list, size + 1);
  ItemType()->Copy(item, ItemAt(list, size));
}

Json FieldTypeFor<std::vector<bool>>::Write(const void* list) const {
  Json written = Json::List();
  for (const bool item : At(list)) written.Append(item);
  return written;
}

bool FieldTypeFor<std::vector<bool>>::Read(void* list, const Json& data, RefResolver*) const {
  if (!data.IsList()) return false;
  std::vector<bool> read;
  for (const Json& item : data.Items()) {
    if (item.GetKind() != Json::Kind::Bool) return false;
    read.push_back(item.Bool());
  }
  At(list) = std::move(read);
  return true;
}

void FieldTypeFor<std::vector<bool>>::Fill(void* list, const Json& data, RecordReader& reader) const {
  At(list).clear();
  for (const Json& item : reader.ReadItems(data)) {
    // One value is added per item, so the current size is also the index of the item being read.
    const RecordReader::PathScope pathScope(reader, At(list).size());
    bool value = false;
    reader.FillBool(value, item);
    At(list).push_back(value);
  }
}

void FieldTypeFor<std::vector<bool>>::VisitItems(const void* list,
                                                 const std::function<void(const void* item)>& visit) const {
  // The pointer is to a copy of the bit, so a visitor must not keep it after returning.
  for (const bool item : At(list)) visit(&item);
}

// ---- Records

Json WriteFields(const Class& record, const void* member) {
  Json table = Json::Table();
  for (const Field& field : record.Fields()) {
    if (field.stored) table.Set(field.Key(), field.Get(member));
  }
  return table;
}

// Stops at the first name that is unknown or value that does not fit, with earlier fields already
// set. Callers therefore pass a copy.
static bool ReadFields(const Class& record, void* member, const Json& data, RefResolver* refs) {
  if (!data.IsTable()) {
    // Data that is not a table is shorthand for the main field alone, and fails if the record has
    // none.
    const Field* main = record.MainField();
    return main && main->Set(member, data, refs);
  }
  for (const auto& [name, value] : data.Members()) {
    const Field* field = record.FindKey(name);
    if (!field || !field->Set(member, value, refs)) return false;
  }
  return true;
}

Json RecordType::Write(const void* record) const { return WriteFields(*Record(), record); }

bool RecordType::Read(void* record, const Json& data, RefResolver* refs) const {
  const std::shared_ptr<void> read = Make();
  // Starting from the current values lets fields that the data omits keep them: x=1, y=2 read from
  // a table with only y=5 gives x=1, y=5.
  Copy(record, read.get());
  if (!ReadFields(*Record(), read.get(), data, refs)) return false;
  Copy(read.get(), record);
  return true;
}

void RecordType::Fill(void* record, const Json& data, RecordReader& reader) const {
  reader.FillRecord(*Record(), record, data);
}

void RecordType::MapRefs(void* record, const RefMapper& map) const {
  for (const Field& field : Record()->Fields()) {
    // Fields with a getter are skipped, as the mapping needs the address of an actual member to
    // change. Nested records are entered in any case, because RecordType reports that it holds
    // references without checking its fields.
    if (!field.getter && field.type->HoldsRefs()) field.type->MapRefs(field.Member(record), map);
  }
}

}  // namespace engine
