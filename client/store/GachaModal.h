#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/sdk/goods/GachaAPI.h"
#include "client/store/GachaUIConfig.h"
#include "client/ui/kit/NoxModal.h"
#include "engine/anim/Animator.h"
#include "engine/render/ParticleSystem.h"
#include "toolkit/scroll/ScrollView.h"
#include "toolkit/text/Label.h"

class GachaItemReveal;

// Shows what the player has won: a chest drops in and opens, and the goods fly out as cards that turn over. Without a
// chest they are face up from the beginning. Texts can be given by their ids.
class GachaModal : public NoxModal {
 public:
  enum class BoxSize { None, Small, Medium, Large };
  using Items = std::vector<Hux::Zentro::RedeemerItem>;
  using Rewards = std::vector<RedeemerObject>;
  using Quantities = std::map<std::string, std::int32_t>;

  static Hux::WindowInfoPtr Open(const Rewards& rewards, const std::string& titleText, const std::string& flavorText,
                                 const Hux::Action<>& onClose, BoxSize boxSize, const std::string& boxIconPath = {});
  static Hux::WindowInfoPtr Open(const Items& rewards, const std::string& titleText, const std::string& flavorText,
                                 const Hux::Action<>& onClose, BoxSize boxSize, const std::string& boxIconPath = {});
  static Hux::WindowInfoPtr ShowRewards(const Rewards& rewards, const std::string& titleText,
                                        const std::string& flavorText, const Hux::Action<>& onClose = {}) {
    return Open(rewards, titleText, flavorText, onClose, BoxSize::None);
  }
  static Hux::WindowInfoPtr ShowRewards(const Items& rewards, const std::string& titleText,
                                        const std::string& flavorText, const Hux::Action<>& onClose = {}) {
    return Open(rewards, titleText, flavorText, onClose, BoxSize::None);
  }
  // Opens a chest for each token, and shows the contents of all of them together. Also shows `additionalDisplayItems`,
  // which are quantities by item id.
  static Hux::WindowInfoPtr OpenTokens(const std::vector<std::string>& tokens, const std::string& titleText,
                                       const std::string& flavorText, const Hux::Action<>& onClose,
                                       const Quantities& additionalDisplayItems, BoxSize boxSize,
                                       const std::string& boxIconPath = {});
  static Hux::WindowInfoPtr OpenFake();              // a preview for developers, with shards that nobody gets
  static BoxSize GetBoxSize(std::string_view name);  // throws if there is no such size

  bool SkipReveal() const { return m_initInfo.boxSize == BoxSize::None; }  // the goods are face up from the beginning

  // ---- For callers that sell the next draw in this window
  void InitAndPlay(const Items& overrideRewardList);
  CTAButton& GetBuyButton();  // has no text and no callback until the caller sets them
  void ActivateBuyButton();
  void DeactivateBuyButton();
  void setBuyButtonEnabled(bool enabled);

  void SetupWindow() override;
  void OnClickBackground(SceneObject* clickedObject) override;

  static void describe(auto& type) {
    Fields<&GachaModal::config, &GachaModal::GachaItems, &GachaModal::ItemStartPos, &GachaModal::InputBlocker,
           &GachaModal::RewardsTitle, &GachaModal::RewardsSubtitle, &GachaModal::Glow, &GachaModal::HC,
           &GachaModal::BuyAgainButtonContainer, &GachaModal::SkipButtonContainer, &GachaModal::CollectButtonContainer,
           &GachaModal::CollectedRewardsButton, &GachaModal::Burst, &GachaModal::ScrollView>(type);
    type.method("OnShowCollected", &GachaModal::OnShowCollected);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;
  struct InitInfo {
    Rewards rewardList;
    BoxSize boxSize = BoxSize::None;
    std::string title, subtitle, boxIconPath;
    std::vector<std::string> tokens;
    Quantities additionalDisplayItems;
    bool useFakeData = false;
  };
  static Hux::WindowInfoPtr Open(InitInfo info, const Hux::Action<>& onClose);

  void AddBox();
  void AddButtons();
  void InitForTokens();
  void OnGachaComplete(const std::string& error, const Hux::Zentro::GachaPickResult* result);
  void Play(Rewards rewards);
  void PrepAnimState();
  const GachaUIAnimConfig& ConfigFor(std::size_t count) const;
  void BuildItemsFromRewards(const Rewards& rewards);
  engine::Vector3 EndPositionOf(std::size_t index) const;
  engine::Routine Animate();
  void Fly(std::size_t index);
  void Reveal(std::size_t index);
  void OnSkipAnimation();
  void OnCollect();
  void OnShowCollected();

  engine::Held<GachaUIConfig> config;
  Ref<SceneObject> GachaItems, ItemStartPos, InputBlocker, HC, CollectedRewardsButton;
  Ref<toolkit::Label> RewardsTitle, RewardsSubtitle;
  Ref<toolkit::Widget> Glow, BuyAgainButtonContainer, SkipButtonContainer, CollectButtonContainer;
  Ref<engine::ParticleSystem> Burst;  // played at each card that turns over
  Ref<toolkit::ScrollView> ScrollView;

  InitInfo m_initInfo;
  GachaUIAnimConfig animConfig;
  Ref<engine::Animator> basket;  // the chest, if there is one
  Ref<CTAButton> buyAgainButton;
  bool buyAgainButtonActive = false;
  bool skip = false;  // the player has skipped the animation
  std::size_t m_expectedBoxes = 0;
  Rewards gachaTokenItems;       // contents of the chests opened so far
  Rewards m_accumulatedRewards;  // everything shown since the window opened
  std::vector<Ref<GachaItemReveal>> m_gachaItems;
  engine::RoutineHandle animation;
};
