#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/ui/view/Listening.h"
#include "client/ui/widgets/layout/AlignUIElements.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/text/Label.h"

namespace Hux::Zentro {
class ResourcesStatus;
}

// A button with a text and a price. A price of 0 is hidden.
class CurrencyButton : public engine::Component {
 public:
  void Initialize(std::string_view text, std::int32_t cost, const std::string& costTexturePath,
                  const Hux::Action<>& callback);

  static void describe(auto& type) {
    Fields<&CurrencyButton::TextLabel, &CurrencyButton::CostLabel, &CurrencyButton::CostIcon, &CurrencyButton::Aligner>(
        type);
    type.method("OnClick", &CurrencyButton::OnClick);
  }

 private:
  void OnClick();

  engine::Ref<toolkit::Label> TextLabel, CostLabel;
  engine::Ref<Hux::UITextureRef> CostIcon;
  engine::Ref<Hux::AlignUIElements> Aligner;
  Hux::Action<> onClickCallback;
};

// A price in premium currency, red if the player has less.
class GemCostButton : public engine::Component {
 public:
  std::int32_t GemCost() const { return gemCost_; }
  void SetGemCost(std::int32_t cost);

  static void describe(auto& type) { Fields<&GemCostButton::CostLabel>(type); }

 private:
  engine::Ref<toolkit::Label> CostLabel;
  std::int32_t gemCost_ = 0;
};

// Shows the player's balance of a currency in the label of its object.
class ResourceLabel : public engine::Component, public Hux::Listening {
 public:
  enum class eCurrencyType { HC, SC };
  eCurrencyType CurrencyType = eCurrencyType::HC;

  static void describe(auto& type) { type.field("CurrencyType", &ResourceLabel::CurrencyType).main(); }

 protected:
  void OnStart() override;
  void OnDestroy() override { StopListening(); }

 private:
  void OnResourceChange(const Hux::Zentro::ResourcesStatus&) { UpdateLabel(); }
  void OnInventoryChange(std::string_view, std::int32_t) { UpdateLabel(); }
  void UpdateLabel();

  engine::Ref<toolkit::Label> label_;
};
