#pragma once

#include <cstdint>
#include <string>

#include "client/core/runtime/Action.h"
#include "engine/core/Value.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// Shows the progress of something, and a price for finishing it immediately. Calls `onProgress` every frame.
class ItemSelectorProgress : public engine::Component {
 public:
  struct Progress {
    float Percent = 0;                // from 0 to 1
    std::int32_t BuyCost = 0;         // in premium currency; 0: it cannot be bought
    engine::Color Color{0, 0, 0, 0};  // color of the bar; transparent: unchanged
    std::string Title, Value;
    std::int64_t remainingTime = 0;
    bool IsTitleLocalized = false;
  };
  using OnProgress = Hux::Function<bool, const engine::Value&, Progress&>;  // fills in what to show; true: complete

  static engine::SceneObject* GetPrefab();
  void InitProgress(const OnProgress& onProgress, const Hux::Action<>& onBuyThrough, bool showBuyThrough,
                    const engine::Value& data, toolkit::ProgressBar* bar);
  void OnItemUsed() { Draw(true); }  // flashes the bar
  void OnBuyThrough();
  bool WantsWindowClose() const { return m_wantsWindowClose; }
  const Progress& CurrentProgress() const { return progress; }

  static void describe(auto& type) {
    Fields<&ItemSelectorProgress::ProgressBar, &ItemSelectorProgress::Title, &ItemSelectorProgress::Value,
           &ItemSelectorProgress::BuyValue, &ItemSelectorProgress::Sprite, &ItemSelectorProgress::Buy>(type);
    type.method("OnBuyThrough", &ItemSelectorProgress::OnBuyThrough);
  }

 protected:
  void OnUpdate() override;

 private:
  void Draw(bool isByPlayer);
  void DrawBuyPart();

  engine::Ref<toolkit::ProgressBar> ProgressBar;
  engine::Ref<toolkit::Label> Title, Value, BuyValue;
  engine::Ref<toolkit::Sprite> Sprite;
  engine::Ref<engine::SceneObject> Buy;
  Progress progress;
  std::string m_shownTitle;
  std::int32_t m_shownCost = 0;
  OnProgress m_onProgress;
  Hux::Action<> m_onBuyThrough;
  engine::Value m_data;
  engine::Color m_spriteColor{0, 1, 0, 1};
  float m_lerp = 0;
  bool m_showBuyThrough = false;
  bool m_wantsWindowClose = false;
};
