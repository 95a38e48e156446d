/*
 * Defines the data and the component of a card that compares how many of an item the player has
 * with how many are needed. Callers pass a RequirementsCardData to Refresh and can listen to
 * OnClickCard, which hands them the card so that they can query it. The card keeps its own copy of
 * the data to recognise a refresh that changes nothing.
 */
#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "client/core/runtime/Action.h"
#include "client/ui/widgets/layout/AlignUIElements.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/text/Label.h"

// How much of an item is needed, and how much the player has.
struct RequirementsCardData {
  std::string iconPath;
  std::int32_t haveCount = 0, requiredCount = 0;
  std::string itemId;

  // Compares every field, so a new icon path alone is enough to make Refresh update the card.
  bool operator==(const RequirementsCardData&) const = default;
  // Equal amounts are enough: 5 of 5 is met, 4 of 5 is not.
  bool RequirementsMet() const { return haveCount >= requiredCount; }
  static RequirementsCardData CreateFromItem(const std::string& itemId, std::int32_t requiredCount);
  static RequirementsCardData CreateFromTestData(std::string itemId, std::int32_t haveCount, std::int32_t requiredCount,
                                                 std::string iconPath) {
    return {std::move(iconPath), haveCount, requiredCount, std::move(itemId)};
  }
};

// Shows the amounts of an item, with an icon that tells whether the player has enough.
class RequirementsCard : public engine::Component {
 public:
  // Unset differs from both states that Refresh can choose, so the first Refresh starts the fades.
  enum class State { Unset, RequirementsMet, RequirementsPending, Blank };

  Hux::Action<RequirementsCard*> OnClickCard;  // not called for blank cards

  void Refresh(const RequirementsCardData& data);
  void RefreshAsBlank();
  // After RefreshAsBlank this still returns the data of the last Refresh.
  const RequirementsCardData& Data() const { return data; }
  // Also true for a card that is blank or was never refreshed, not just for one with too few
  // items.
  bool MissingReqs() const { return m_state != State::RequirementsMet; }

  void Remember(engine::InitialState& initialState) override {
    Component::Remember(initialState);
    initialState.Keep(OnClickCard, data, m_isFilled, m_state);
  }

  static void describe(auto& type) {
    Fields<&RequirementsCard::HaveCount, &RequirementsCard::RequiredCount, &RequirementsCard::RequirementsMetIcon,
           &RequirementsCard::RequirementsPendingIcon, &RequirementsCard::RequirementsMetLabelColor,
           &RequirementsCard::RequirementsPendingLabelColor, &RequirementsCard::IconTexture,
           &RequirementsCard::BlankCard, &RequirementsCard::ActiveCard, &RequirementsCard::CountAligner>(type);
  }

 protected:
  void OnCreate() override;

 private:
  void FadeTo(State state);
  void ShowBlank(bool isBlank);
  void OnClick(engine::SceneObject*);

  engine::Ref<toolkit::Label> HaveCount, RequiredCount;
  engine::Ref<toolkit::Widget> RequirementsMetIcon, RequirementsPendingIcon;
  engine::Color RequirementsMetLabelColor, RequirementsPendingLabelColor;
  engine::Ref<Hux::UITextureRef> IconTexture;
  engine::Ref<toolkit::Widget> BlankCard, ActiveCard;
  engine::Ref<Hux::AlignUIElements> CountAligner;

  RequirementsCardData data;
  // Set by the first Refresh and not cleared by RefreshAsBlank, since the hidden labels keep their
  // contents.
  bool m_isFilled = false;
  State m_state = State::Unset;
};
