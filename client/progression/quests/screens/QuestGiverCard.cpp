/*
 * Shows a quest's name and summary on a card, and passes a click on its button to OnClickCard with
 * the ids of the stored quest.
 */
#include "client/progression/quests/screens/QuestGiverCard.h"

#include "client/progression/quests/model/QuestUtils.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/StyleGuide.h"

REGISTER_CLASS(QuestGiverCard, engine::Component);

void QuestGiverCard::Initialize(const QuestData& quest, const QuestsConfig& config) {
  constexpr int kHeight = 58;
  data = quest;
  // Refresh reads `data`, so the copy has to be made first.
  Refresh();
  TitleLabel->SetText(config.FlavorName());
  SubtitleLabel->SetText(config.FlavorSummary());
  CTAButton* button = StyleGuide::AddCtaButton(*ButtonContainer);
  button->Owner().SetName("GotoQuestButton");
  button->SetMode(CTAButton::Mode::OneLine);
  button->SetHeight(kHeight);
  button->SetState("ID_GO");
  button->SetOnClickCallback({this, &QuestGiverCard::OnClick});
}

// The jewel is on for a quest not yet viewed, and also for a viewed one that is fulfilled.
void QuestGiverCard::Refresh() { NotificationJewel->SetActive(!data.bViewed || QuestUtils::IsQuestFulfilled(data)); }

void QuestGiverCard::OnClick() {
  // Without a callback the click does nothing.
  if (OnClickCard) OnClickCard(data.questId, data.giverId);
}
