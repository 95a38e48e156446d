/*
 * Keeps battle results as one JSON table in a preference; each change loads the whole table, edits
 * it and saves it at once.
 */
#include "client/combat/session/KeptResults.h"

#include <fmt/format.h>

#include "client/core/data/JSON.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/platform/Preferences.h"

using engine::Json;

KeptResults::KeptResults(std::string_view kind)
    : key_(fmt::format("{}.keptResults{}", kind, LocalPlayerUtils::uid())) {}

Json KeptResults::All() const {
  const Json stored = Hux::JSON::Parse(engine::preferences::Text(key_));
  // Older versions stored the result of a single battle.
  if (stored.Has("battleKnobId")) return Json::Table({{stored["battleKnobId"].Text(), stored}});
  // Stored text that is not a table counts as no results.
  return stored.IsTable() ? stored : Json::Table();
}

void KeptResults::Keep(const std::string& id, const Json& result) {
  Json results = All();
  results.Set(id, result);
  Save(results);
}

void KeptResults::Remove(std::string_view id) {
  Json results = All();
  // An unknown ID changes nothing, so the preferences are not written.
  if (!results.Has(id)) return;
  results.Remove(id);
  Save(results);
}

void KeptResults::Save(const Json& results) const {
  if (results.Size() > 0) {
    engine::preferences::SetText(key_, results.ToText());
  } else {
    // Removing the last result deletes the preference instead of storing an empty table.
    engine::preferences::Delete(key_);
  }
  engine::preferences::Save();
}
