/*
 * Merges account tables into a player's record and stores a small part of it on the device. Tables
 * reach the fields through Update, whether a caller passes them or Load reads them back from
 * SecurePrefs. Save writes what ToHashtable selects, so a restored record has just its name filled
 * in, and its Id stays the one given at construction. The display helpers pass the name to the
 * hub's LoginManager.
 */
#include "client/sdk/login/User.h"

#include <cmath>

#include "client/core/data/Dot.h"
#include "client/core/data/SecurePrefs.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"

namespace Hux::Zentro {

void User::Update(const engine::Json& table) {
  // The current value goes in as the default, so a key that the table lacks leaves its field as it
  // was.
  const auto text = [&](std::string_view key, std::string& field) { field = Dot::String(key, table, field); };
  const auto number = [&](std::string_view key, int& field) { field = Dot::Integer(key, table, field); };
  const auto flag = [&](std::string_view key, bool& field) { field = Dot::Bool(key, table, field); };
  text("puid", Puid);
  text("cid", Cid);
  text("euid_af", EidAF);
  text("euid_br", EidBR);
  text("euid_hs", EidHS);
  text("name", Name);
  number("numNames", NumNames);
  text("email", Email);
  text("gcid", GameCenterId);
  text("appleId", AppleId);
  text("googleId", GoogleId);
  text("fbid", FacebookId);
  number("cohort", CohortDate);
  number("revenue", Revenue);
  number("time_revenue", RevenueDate);
  number("time_last", LoginDate);
  number("level", Level);
  text("naid", Naid);
  text("geo", Geo);
  text("geo_join", GeoJoined);
  text("lang", Lang);
  number("tz", Timezone);
  number("time_join", JoinDate);
  flag("isRegular", Regular);
  flag("isCurrentlyRegular", CurrentRegular);
  number("currentLoginStreak", CurrentLoginStreak);
  number("maxLoginStreak", MaxLoginStreak);
  text("faction", Faction);
  // There is no default here, so Load also empties the list, because ToHashtable stores no "aids".
  AddAids(Dot::Array("aids", table));
}

void User::AddAids(const engine::Json& aids) {
  Aids.clear();
  for (const engine::Json& aid : aids.Items()) {
    // Entries that are not numbers are skipped, so Aids can be shorter than the list. Rounding
    // instead of truncating turns 41.9999 into 42.
    if (aid.IsNumber()) Aids.push_back(std::llrint(aid.Number()));
  }
}

engine::Json User::ToHashtable() const { return engine::Json::Table({{"uid", Id}, {"name", Name}}); }
void User::Save(const std::string& key) const { SecurePrefs::SetJSON(key, ToHashtable()); }
void User::Load(const std::string& key) { Update(SecurePrefs::GetJSON(key)); }

// Needs a hub with a LoginManager, because both are dereferenced without a check.
std::string User::ShortName() const { return Hub::Instance()->LoginManager->GetShortName(Name); }
std::string User::NamePostfix() const {
  return Hub::Instance()->LoginManager->GetNamePostfix(Name, /*includeSeperator=*/true);
}

}  // namespace Hux::Zentro
