#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/data/Id.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

// What the client knows of one player's account. There is one of each; the UserManager keeps them. Main thread.
struct User {
  explicit User(Zentro::Id id) : Id(id) {}
  // Takes over what the table says. What it leaves out stays as it was, except the alliances.
  void Update(const engine::Json& table);

  engine::Json ToHashtable() const;         // who the player is: id and name
  void Save(const std::string& key) const;  // keeps that on the device
  void Load(const std::string& key);        // and takes it over again

  bool HasName() const { return !Name.empty(); }
  bool HasEmail() const { return !Email.empty(); }
  bool HasFacebookId() const { return !FacebookId.empty(); }
  bool HasGameCenterId() const { return !GameCenterId.empty(); }
  bool HasGoogleId() const { return !GoogleId.empty(); }
  bool HasAppleId() const { return !AppleId.empty(); }
  bool IsGuest() const { return !HasEmail(); }
  std::string ShortName() const;    // without the number that makes it the only one of its kind
  std::string NamePostfix() const;  // that number, with what stands before it

  Zentro::Id Id;
  std::string Puid;  // the public one
  std::string Cid;
  std::vector<std::int64_t> Aids;   // the alliances that the player belongs to
  std::string EidAF, EidBR, EidHS;  // at the services for attribution, marketing and support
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
