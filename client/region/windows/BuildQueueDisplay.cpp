/*
 * Draws the counter of busy and available builders, such as "1/2", and opens the list of builders
 * on a tap. It keeps no counts of its own: each render asks for them again, and the listeners
 * merely mark the view as dirty.
 */
#include "client/region/windows/BuildQueueDisplay.h"

#include <fmt/format.h>

#include "client/region/BaseManager.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/windows/BuildQueueModal.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/StyleGuide.h"

using Hux::Zentro::BuffsManager;

ReactiveViewLayer::ElementPtr BuildQueueDisplay::Render() {
  auto root = GetComponentRoot();
  const int builders = LocalBuildingUtils::GetNumBuildQueues();
  // Upgrades are counted only once there is a base; until then the counter shows 0 busy builders.
  const int working = LocalPlayerUtils::HasBase() ? LocalBuildingUtils::NumBuildingsUpgrading() : 0;
  root->Add(Bind("Label", GOP().SetLabelText(fmt::format("{}/{}", working, builders))));
  root->Add(Bind("Face", GOP().SetOnClick(this, &BuildQueueDisplay::OnClicked)));
  return root;
}

void BuildQueueDisplay::ComponentDidMount() {
  StyleGuide::AddButtonOffset(refGameObject->Find("Face"), refGameObject.Get());
  // Both events are needed: a changed base can alter how many builders are busy, while rentals are
  // buffs and can alter how many there are.
  Listen<BaseManager>(&BaseManager::onBaseUpdated, &BuildQueueDisplay::OnBaseUpdated);
  Listen<BuffsManager>(&BuffsManager::OnBuffsUpdated, &BuildQueueDisplay::MarkDirty);
}

void BuildQueueDisplay::OnClicked() { BuildQueueModal::Open(); }
