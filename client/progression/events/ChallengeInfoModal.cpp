/*
 * Lists the ways to earn points in a challenge, one line for each tag of its rules that the
 * player's faction may see. SetupWindow takes the event and mode given to Open, and InitForMode
 * builds the title and lines. The info button runs InitForMode again in detailed mode, which also
 * hides that button, so there is no way back to the short list within the window.
 */
#include "client/progression/events/ChallengeInfoModal.h"

#include "client/core/text/Localizer.h"
#include "client/progression/events/AchievementUtils.h"
#include "client/rules/data/ChallengeRows.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIHelper.h"
#include "engine/core/Find.h"

REGISTER_CLASS(ChallengeInfoModal, NoxModal);
REGISTER_CLASS(EventCenterScoringWidget, engine::Component);
REGISTER_CLASS(EventCenterScoringDetailedWidget, engine::Component);

void ChallengeInfoModal::SetupWindow() {
  const auto info = InitData<InitInfo>();
  // Kept in the window because the info button needs it later to build the lines again. It must
  // not be null, as InitForMode dereferences it.
  evt = info.evt;
  NoxModal::SetupWindow();
  InitForMode(info.mode);
}

void ChallengeInfoModal::InitForMode(Mode mode) {
  const bool isDetailed = mode == Mode::Detailed;
  InfoButton->SetActive(!isDetailed);
  Title->SetText(isDetailed ? "ID_HOW_TO_EARN_POINTS" : "ID_EARN_POINTS");
  // Without this, switching to the details would add them below the short lines. It also comes
  // before the check for rules, so a challenge without any shows an empty list.
  UIHelper::DestroyChildren(ContentTable);
  const ChallengesConfig* config = ChallengeManager::ConfigOf(*evt);
  if (!config) return;
  // Numbers of the visible tags, counted from 1. If there are none, all tags are visible.
  const auto* visibleTags = config->displayTags.Find(LocalPlayerUtils::Faction());
  for (std::int32_t tag = 0; tag < static_cast<std::int32_t>(config->tags.size()); ++tag) {
    // The loop counts from 0 and the list from 1. With three tags and the list {1, 3}, indices 0
    // and 2 are shown and index 1 is skipped.
    if (visibleTags && !visibleTags->empty() && !engine::Contains(*visibleTags, tag + 1)) continue;
    if (isDetailed) {
      UIHelper::AddChild(ContentTable, ScoringDetailedWidgetTemplate)
          ->Get<EventCenterScoringDetailedWidget>()
          ->Initialize(*config, tag);
    } else {
      UIHelper::AddChild(ContentTable, ScoringWidgetTemplate)
          ->Get<EventCenterScoringWidget>()
          ->Initialize(config->tags[tag].tag, config->GetTagName(tag));
    }
  }
}

// ---- Lines

void EventCenterScoringWidget::Initialize(const std::string& tag, const std::string& description) {
  DescriptionLabel->SetText(description);
  // Stored because OnGoto needs it when the button is clicked, long after this call.
  gotoToken = AchievementUtils::GetGotoToken(tag);
  if (gotoToken.empty()) return;
  CTAButton* button = StyleGuide::AddCtaButton(*ButtonContainer);
  button->Owner().SetName("GoToButton");
  button->SetMode(CTAButton::Mode::OneLine);
  button->SetState("ID_GO", {}, {}, CTAButton::Style::Active, CTAButton::StyleColor::Secondary);
  button->SetOnClickCallback({this, &EventCenterScoringWidget::OnGoto});
}

void EventCenterScoringWidget::OnGoto() { AchievementUtils::Follow(gotoToken); }

// Serves both tags and their categories. Without points, the task stands alone instead of in a
// text with a gap.
static std::string WithPoints(const std::string& task, const std::string& points) {
  return points.empty() ? task
                        : Hux::Localizer::Substitute("ID_CHALLENGE_TAG_POINTS", {{"points", points}, {"task", task}});
}

void EventCenterScoringDetailedWidget::Initialize(const ChallengesConfig& config, std::int32_t tagIndex) {
  DescriptionLabel->SetText(WithPoints(config.GetTagName(tagIndex), config.GetTagPointLabel(tagIndex)));
  OptionalDescriptionLabel->SetText(config.GetTagDescription(tagIndex));
  const std::int32_t categoryCount = config.tags.at(tagIndex).subCategories;
  OptionalCategoryGrid->SetActive(categoryCount > 0);
  // Adds to the grid without emptying it, so Initialize is meant to run once per widget.
  // InitForMode keeps to this by creating new widgets each time.
  for (std::int32_t category = 0; category < categoryCount; ++category) {
    UIHelper::AddChild(OptionalCategoryGrid, OptionalCategoryTemplate)
        ->Get<toolkit::Label>()
        ->SetText(
            WithPoints(config.GetSubCategoryName(tagIndex, category), config.GetSubCategoryPoints(tagIndex, category)));
  }
}
