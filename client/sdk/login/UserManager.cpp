#include "client/sdk/login/UserManager.h"

#include "client/core/data/Dot.h"

namespace Hux::Zentro {

User* UserManager::operator[](Id id) const {
  const auto found = _users.find(id);
  return found == _users.end() ? nullptr : found->second.get();
}

User* UserManager::GetUser(const Json& table) {
  const Id id = Dot::ZentroId("uid", table);
  if (!id.Valid()) return nullptr;
  std::unique_ptr<User>& user = _users[id];
  if (!user) user = std::make_unique<User>(id);
  user->Update(table);
  return user.get();
}

void UserManager::Async(const std::string& message, const Json& payload) {
  if (message == "update") GetUser(payload);
}

}  // namespace Hux::Zentro
