/*
 * Holds the cards of a section and places them in columns. For an update the cards move to a
 * second list; ReuseOrCreateCard brings back those with the same style and controller ID or
 * creates new ones, and EndUpdate destroys the rest. The order of the ReuseOrCreateCard calls
 * becomes the order on screen. No other method here places cards, so call Reposition after cards
 * were added, reused or removed.
 */
#include "client/store/cards/StoreCardSection.h"

#include <algorithm>

#include "client/kernel/WylLogger.h"
#include "client/store/cards/StoreCardController.h"
#include "engine/scene/World.h"

REGISTER_CLASS(StoreCardSection, engine::Component);

StoreCardSection* StoreCardSection::Create(engine::SceneObject& container, HUDCurrencyFlags currencyFlags) {
  engine::SceneObject* object = engine::SceneObject::Create("StoreSection", &container);
  object->SetLayer(container.Layer());
  auto* widget = object->Add<toolkit::Widget>();
  widget->SetPivot(toolkit::Pivot::TopLeft);
  widget->SetHeight(kHeight);
  auto* section = object->Add<StoreCardSection>();
  section->CurrencyFlags = currencyFlags;
  return section;
}

void StoreCardSection::AddCard(StoreCardBase* card) {
  if (!card) return WylCommon::WylLogger::GetLogger<StoreCardSection>().Error("Adding null card");
  cards.push_back(card);
}

// The ID is read from the controller, so the caller must give a new card a controller with this
// ID, or the next update can't match the card and replaces it.
StoreCardBase* StoreCardSection::ReuseOrCreateCard(std::string_view id, StoreCardBase::Style style) {
  const auto unclaimedCard = std::ranges::find_if(unclaimedCards_, [&](const auto& card) {
    const auto* controller =
        card && card->style() == style ? card->Owner().template Get<StoreCardController>() : nullptr;
    return controller && controller->ID == id;
  });
  StoreCardBase* card = unclaimedCard == unclaimedCards_.end() ? StoreCardBase::CreateCardPrefabInstance(style, Owner())
                                                               : unclaimedCard->Get();
  // A claimed card leaves the list, so EndUpdate spares it and a second call with the same id gets
  // a card of its own.
  if (unclaimedCard != unclaimedCards_.end()) unclaimedCards_.erase(unclaimedCard);
  if (!card) return nullptr;
  card->ShowCtaButton();  // it may have been hidden for lack of a price
  cards.push_back(card);
  return card;
}

void StoreCardSection::EndUpdate() {
  for (const auto& card : std::exchange(unclaimedCards_, {})) {
    if (card) engine::DestroyNow(&card->Owner());
  }
}

void StoreCardSection::RemoveCard(StoreCardBase* card) {
  if (std::erase(cards, card)) card->Owner().SetParent(nullptr);
}

void StoreCardSection::DestroyCards() {
  for (const auto& card : cards) {
    if (!card) WylCommon::WylLogger::GetLogger<StoreCardSection>().Error("DestroyCards cards[ndx] == null");
  }
  // No card is claimed between the two calls, so each one is destroyed.
  BeginUpdate();
  EndUpdate();
}

void StoreCardSection::Reposition() {
  constexpr int kMargin = 32, kSecondRowTop = 220;
  std::erase_if(cards, [](const auto& card) { return !card; });
  if (cards.empty()) return;
  int x = kMargin;
  for (std::size_t i = 0; i < cards.size(); ++i) {
    const int width = cards[i]->Width();
    const int height = cards[i]->Height();
    const auto placeCard = [&](StoreCardBase& card, int top) {
      card.Owner().SetLocalPosition(engine::Vector3(x + width / 2, -top - height / 2, 0));
    };
    placeCard(*cards[i], 0);
    // Example with two Small cards of 204 by 204: the first has its center at -102, the second at
    // -220 - 102 = -322, and x moves on once.
    const bool isShared = height < kHeight && i + 1 < cards.size() && cards[i + 1]->style() == cards[i]->style();
    if (isShared) placeCard(*cards[++i], kSecondRowTop);
    x += width + kMargin;
  }
  Width = std::max(x, kMinWidth);
  Owner().Get<toolkit::Widget>()->SetWidth(Width);
}
