#include "client/sdk/goods/ResourcesManager.h"

#include <utility>
#include <vector>

#include "client/core/data/Dot.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

std::int64_t ResourcesManager::GetAmount(std::string_view typeName) const {
  const auto found = amounts_.find(typeName);
  return found == amounts_.end() ? 0 : found->second;
}

void ResourcesManager::Connect() {
  const LoginManager& login = *Hub().LoginManager;
  const Json resources = Dot::Object("res", login.LoginData());
  const bool isAnother = std::exchange(owner_, login.LocalUserId()) != login.LocalUserId();
  if (isAnother || resources.IsTable()) amounts_.clear();
  for (const auto& [name, resource] : resources.Members()) amounts_[std::string(name)] = Dot::Long("v", resource);
  SetState(SubSystemState::Connected);
}

void ResourcesManager::Async(const std::string& message, const Json& payload) {
  if (engine::ToLower(message) != "update") return;
  const std::vector<Json> one{payload};
  for (const Json& update : payload.IsList() ? payload.Items() : std::span<const Json>(one)) {
    const auto found = amounts_.find(Dot::String("resource", update));
    const std::int64_t balance = Dot::Long("balance", update, -1);
    if (found != amounts_.end() && balance >= 0) found->second = balance;
  }
}

}  // namespace Hux::Zentro
