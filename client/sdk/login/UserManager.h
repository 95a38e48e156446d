#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "client/core/data/Id.h"
#include "client/sdk/hub/Manager.h"
#include "client/sdk/login/User.h"

namespace Hux::Zentro {

// Keeps one record for each account that the client has heard of, until the game ends.
class UserManager : public Manager {
 public:
  void Initialize(const Config& config) override;
  void Async(const std::string& message, const Json& payload) override;

  User* operator[](Id id) const;     // null if unknown
  User* GetUser(const Json& table);  // creates or updates the user with the table's "uid"; null if the table has none

 private:
  std::unordered_map<Id, std::unique_ptr<User>> _users;
  std::vector<std::string> _factions;  // valid factions; empty: all are
};

}  // namespace Hux::Zentro
