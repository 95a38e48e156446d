/*
 * Turns campaign data into what the widgets of the map's prefabs show: the look of a node, the
 * number of a chapter and the count of mastered nodes. The components don't watch the campaign, so
 * their owners call them again after a change.
 */
#include "client/progression/campaign/map/CampaignMapParts.h"

#include <algorithm>
#include <array>

#include "client/core/text/Localizer.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/rules/data/ProgressionRows.h"
#include "engine/core/Log.h"

REGISTER_CLASS(CampaignNodeState, engine::Component);
REGISTER_CLASS(CampaignNode, engine::Component);
REGISTER_CLASS(CampaignLine, engine::Component);
REGISTER_CLASS(CampaignChapter, engine::Component);
REGISTER_CLASS(CampaignMastery, engine::Component);

static void SetRenderingOfAll(const auto& widgets, bool on) {
  for (const auto& widget : widgets) widget->SetRendering(on);
}

// An empty list is only reported: the loops of the callers then have nothing to do.
static void WarnIfMissing(const auto& list, const char* name, const engine::Ref<toolkit::Widget>& root) {
  if (list.empty()) engine::log::Warning("{} == null for {}", name, root ? root->ObjectName() : "");
}

void CampaignNodeState::ToggleIsRendering(bool on) { SetRenderingOfAll(std::array{Boss, Regular, Shared, Root}, on); }

void CampaignNodeState::ToggleSelected(bool on) {
  WarnIfMissing(Selected, "Selected", Root);
  SetRenderingOfAll(Selected, on);
}

void CampaignNodeState::ToggleLocked(bool on) {
  WarnIfMissing(Locked, "Locked", Root);
  SetRenderingOfAll(Locked, on);
}

void CampaignNodeState::SetTint(const engine::Color& color, bool preserveAlpha) {
  WarnIfMissing(Tintables, "Tintables", Root);
  for (const auto& sprite : Tintables) {
    // With preserveAlpha, a sprite faded to 0.5 stays at 0.5 and takes only the tint's red, green
    // and blue.
    sprite->SetColor({color.r, color.g, color.b, preserveAlpha ? sprite->GetColor().a : color.a});
  }
}

void CampaignChapter::setState(const CampaignChapterConfig& chapter, int index, bool active) {
  // CampaignChapters reads the id back from this name to learn which chapter is selected or
  // tapped.
  Owner().SetName(chapter.id);
  Config = &chapter;
  // Indices start at 0 but players count from 1. Both labels get the number, so select can switch
  // the look without knowing the index.
  Label->SetText(std::to_string(index + 1));
  SelectedLabel->SetText(std::to_string(index + 1));
  select(active);
}

void CampaignChapter::select(bool active) {
  Selected->SetActive(active);
  Label->Owner().SetActive(!active);
}

void CampaignMastery::updateState() {
  auto* campaign = CampaignManager::Instance();
  if (!campaign) return;
  const auto nodes = campaign->GetAllConfigs();
  // Only nodes with all stars count as mastered, not those that are merely completed. If 12 of 40
  // nodes have them, the text gets 12 for "have" and 40 for "need".
  const auto mastered = std::ranges::count_if(
      nodes, [&](const CampaignConfig* node) { return campaign->GetNodeValue(node->id) == CampaignRules::kAllStars; });
  Mastery->SetText(Hux::Localizer::Substitute(
      "ID_CAMPAIGN_MASTERY", {{"have", std::to_string(mastered)}, {"need", std::to_string(nodes.size())}}));
}
