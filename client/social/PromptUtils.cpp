#include "client/social/PromptUtils.h"

void PromptUtils::ShowInventoryPopup(const std::shared_ptr<BuildingData>&) {}
