#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/data/Id.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

// What the client knows about one player's account. UserManager keeps a single record for each player. Main thread.
struct User {
  explicit User(Zentro::Id id) : Id(id) {}
  // Copies the fields that the table contains. The alliances are always replaced.
  void Update(const engine::Json& table);
  void AddAids(const engine::Json& aids);  // replaces the alliances with this list of ids

  engine::Json ToHashtable() const;         // id and name
  void Save(const std::string& key) const;  // stores ID and name on this device
  void Load(const std::string& key);        // restores the name

  bool HasName() const { return !Name.empty(); }
  bool HasEmail() const { return !Email.empty(); }
  bool HasFacebookId() const { return !FacebookId.empty(); }
  bool HasGameCenterId() const { return !GameCenterId.empty(); }
  bool HasGoogleId() const { return !GoogleId.empty(); }
  bool HasAppleId() const { return !AppleId.empty(); }
  bool IsGuest() const { return !HasEmail(); }
  std::string ShortName() const;    // the name without the number that makes it unique
  std::string NamePostfix() const;  // the number, with its separator

  Zentro::Id Id;
  std::string Puid;  // public ID
  std::string Cid;
  std::vector<std::int64_t> Aids;   // the alliances that the player belongs to
  std::string EidAF, EidBR, EidHS;  // ids at the services for attribution, marketing and support
  std::string Name;
  int NumNames = 0;
  std::string Email;
  std::string FacebookId, GameCenterId, GoogleId, AppleId;
  int CohortDate = 0, RevenueDate = 0, LoginDate = 0, JoinDate = 0;
  int Level = 0;
  int Revenue = 0;
  std::string Naid;
  std::string Geo, GeoJoined;
  std::string Lang;
  std::string Faction;
  int Timezone = 0;  // in seconds east of UTC
  bool Regular = false, CurrentRegular = false;
  int CurrentLoginStreak = 0, MaxLoginStreak = 0;
};

}  // namespace Hux::Zentro
