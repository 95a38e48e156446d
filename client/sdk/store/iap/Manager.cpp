/*
 * Creates the provider through the factory and destroys its scene object together with the
 * manager.
 */
#include "client/sdk/store/iap/Manager.h"

#include "engine/scene/World.h"

namespace Hux::IAP {

Manager::Manager(Config config) : provider_(&Internal::ProviderFactory::Create(std::move(config))) {}

Manager::~Manager() {
  if (provider_) engine::DestroyNow(&provider_->Owner());
}

}  // namespace Hux::IAP
