/*
 * Declares the result banner, whose user calls Initialize with the outcome, then Play, and hears
 * of the end through OnComplete. The references, curve and colors are registered in describe,
 * while the state kept between calls is not. Initialize stores the winner for later calls of Play,
 * so one setup can be played several times.
 */
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/motion/Tweens.h"
#include "toolkit/text/Label.h"

// The banner at the end of a battle: two commanders clash, and one is struck out. It can be played again.
class VFXUI_CombatResult : public engine::Component {
 public:
  enum class Style { Good, Bad, Neutral };  // how the battle ended for the player
  enum class Winner { None, Left, Right };
  // iconPath fills both the icon of the side and its gray counterpart.
  struct Side {
    std::string iconPath;
    engine::Color outlineColor;
  };

  // Needs OnCreate to have run, since the defeat icon is placed by the positions recorded there.
  // Changes the look only and starts no tween.
  void Initialize(std::string_view primaryMsg, std::string_view secondaryMsg, Style style, Winner winner,
                  const Side& left, const Side& right);
  void DebugInitialize(Style style);  // uses sample texts and icons, for testing
  void UnitTest();                    // repeatedly plays a sample of each style
  void Play();
  void ResetAndStop();
  // Called 2.1 s after the last Play, a fixed time that does not depend on the lengths of the
  // tweens. May be left empty.
  Hux::Action<VFXUI_CombatResult*> OnComplete;

  static void describe(auto& type) {
    using Banner = VFXUI_CombatResult;
    Fields<&Banner::PrimaryLabel, &Banner::SecondaryLabel, &Banner::LeftContainer, &Banner::RightContainer,
           &Banner::LeftIcon, &Banner::LeftIconGray, &Banner::RightIcon, &Banner::RightIconGray, &Banner::LeftOutline,
           &Banner::RightOutline, &Banner::DefeatIcon, &Banner::SmashMotionCurve, &Banner::SmashMotionTweens,
           &Banner::LeftDefeatTween, &Banner::RightDefeatTween, &Banner::GoodColor, &Banner::BadColor,
           &Banner::NeutralColor, &Banner::GoodSecondaryColor, &Banner::BadSecondaryColor,
           &Banner::NeutralSecondaryColor, &Banner::DebugIconPaths>(type);
  }

 protected:
  void OnCreate() override;

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  const engine::Color& GetStyleColor(Style style) const;
  const engine::Color& GetStyleSecondaryColor(Style style) const;
  engine::Routine NotifyWhenDone();
  engine::Routine UnitTestCor();

  Ref<toolkit::Label> PrimaryLabel, SecondaryLabel;
  Ref<engine::SceneObject> LeftContainer, RightContainer;
  Ref<Hux::UITextureRef> LeftIcon, LeftIconGray, RightIcon, RightIconGray;
  Ref<toolkit::Widget> LeftOutline, RightOutline, DefeatIcon;
  // Play copies this curve into each of SmashMotionTweens, replacing the curves set on the tweens
  // themselves.
  engine::Curve SmashMotionCurve;
  std::vector<Ref<toolkit::PositionTween>> SmashMotionTweens;
  Ref<toolkit::AlphaTween> LeftDefeatTween, RightDefeatTween;
  engine::Color GoodColor, BadColor, NeutralColor, GoodSecondaryColor, BadSecondaryColor, NeutralSecondaryColor;
  std::vector<std::string> DebugIconPaths;

  std::vector<toolkit::Tween*> Tweens;  // all tweens below this object
  Winner m_winner = Winner::None;
  // Local positions of the containers, read in OnCreate before the tweens are reset.
  engine::Vector3 m_initialLeftPos{0}, m_initialRightPos{0};
  engine::RoutineHandle m_ending;
};
