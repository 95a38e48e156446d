/*
 * Resolves the name of a column against a record's described fields: reading follows a dotted path
 * through Json, while writing hands one field and one cell to the reader of rows.
 */
#include "client/rules/data/FieldTool.h"

#include "engine/core/Text.h"

engine::Json FieldTool::Get(const engine::Class& type, const void* target, std::string_view name) {
  const engine::Field* field = type.FindKey(engine::TakeUntil('.', name));
  engine::Json found = field ? field->Get(target) : engine::Json();
  while (!name.empty()) found = found[engine::TakeUntil('.', name)];
  return found;
}

bool FieldTool::Set(const engine::Class& type, void* target, std::string_view name, std::string_view value) {
  const engine::Field* const field = type.FindKey(name);
  if (!field || (value.empty() && !field->type->ItemType())) return false;
  const std::string cell(value);
  engine::RecordReader().ReadRow(type, target, {&field, 1}, {&cell, 1});
  return true;
}
