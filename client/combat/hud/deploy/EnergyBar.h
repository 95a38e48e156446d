#pragma once

#include <string>
#include <vector>

#include "engine/anim/Curve.h"
#include "engine/scene/Component.h"
#include "toolkit/sprites/Sprite.h"

// A player's energy in a battle as a row of pips, one per point. It highlights the cost of the selected card, flashes
// the pips that were spent, and shines while it is full.
class EnergyBar : public engine::Component {
 public:
  using Widget = toolkit::Widget;
  using Vector3 = engine::Vector3;

  // ---- Set by the template
  engine::Ref<toolkit::Sprite> PipTemplate, PulsePipTemplate;  // both are inactive
  engine::Ref<Widget> Background, PipContainer;
  engine::Ref<Widget> FullIndicator;                       // visible while the bar is full
  engine::Ref<Widget> Pulse, PulseHighlight, PulseSprite;  // shine while full; Pulse moves along the bar
  engine::Ref<Widget> FullFrame;                           // hidden by `Initialize`, and never shown again
  engine::Ref<Widget> PreviewIndicator;                    // frame around the cost of the selected card
  engine::Ref<Widget> PreviewHighlighter;                  // overlay on the cost of the selected card
  engine::Ref<Widget> CursorCap;                           // flashes with a pip that was filled
  engine::Ref<Widget> SpendPulse;                          // flashes with spent pips
  engine::Color FullFrameColor1{1, 1, 1, 1}, FullFrameColor2{1, 1, 1, 1};  // a flash fades from the second to the first
  engine::Curve PulseColorAnimationCurve = engine::Curve::Linear(0, 0, 1, 1);
  engine::Curve PulseScaleAnimationCurve = engine::Curve::Linear(0, 0, 1, 1);
  int buffer = 2;           // space around and between the pips
  int highlightBuffer = 2;  // space around the highlight
  int PreviewCount = 0;     // pips that ShowPreview highlights
  float AlphaFull = 1, AlphaPartial = 0.5f, AlphaEmpty = 0.25f;

  void Initialize(int numPips, int width, int height);
  void SetPercent(float percent);   // 0 to 1; call this in each frame
  void HighlightRange(int amount);  // highlights the cost of a card
  void ShowPreview() { HighlightRange(PreviewCount); }
  void ClearHighlight();
  void PulseSpend(int count);  // `count`: energy that was just spent

  float Percent() const { return percent_; }
  const std::vector<toolkit::Sprite*>& Pips() const { return pips_; }  // from left to right
  const std::vector<toolkit::Sprite*>& SpendPips() const { return spendPips_; }

  static void describe(auto& type) {
    Fields<&EnergyBar::PipTemplate, &EnergyBar::PulsePipTemplate, &EnergyBar::Background, &EnergyBar::PipContainer,
           &EnergyBar::FullIndicator, &EnergyBar::FullFrame, &EnergyBar::Pulse, &EnergyBar::PulseHighlight,
           &EnergyBar::PulseSprite, &EnergyBar::PreviewIndicator, &EnergyBar::PreviewHighlighter, &EnergyBar::CursorCap,
           &EnergyBar::SpendPulse, &EnergyBar::FullFrameColor1, &EnergyBar::FullFrameColor2,
           &EnergyBar::PulseColorAnimationCurve, &EnergyBar::PulseScaleAnimationCurve, &EnergyBar::buffer,
           &EnergyBar::highlightBuffer, &EnergyBar::PreviewCount, &EnergyBar::AlphaFull, &EnergyBar::AlphaPartial,
           &EnergyBar::AlphaEmpty>(type);
  }

 protected:
  void OnUpdate() override;

 private:
  static constexpr int kFull = -1;  // cursor index when all pips are filled

  toolkit::Sprite* AddPip(const engine::Ref<toolkit::Sprite>& source, const std::string& name, int depth, float alpha);
  void Reposition();
  void UpdateBar();
  void CheckPulse();
  void CheckCursor();
  void StartPulse();
  void StopPulse();
  // `fromHeight` and `toHeight` are factors of the pip's height.
  void Flash(toolkit::Sprite& pip, float seconds, float delay, float fromHeight, float toHeight) const;
  int Count() const { return static_cast<int>(pips_.size()); }

  std::vector<toolkit::Sprite*> pips_, spendPips_;  // children of PipContainer
  engine::Ref<toolkit::Sprite> cursor_, cursorPulse_;
  int width_ = 500, height_ = 30;
  float pitch_ = 0, pipHeight_ = 0, totalWidth_ = 0;
  float percent_ = 0;
  bool isPulsing_ = false;
  float pulseCooldown_ = 0, cursorPulseCooldown_ = 0;  // seconds
  int cursorIndex_ = 0, lastCursorIndex_ = 0;
};
