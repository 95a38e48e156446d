#pragma once

#include <string>
#include <vector>

#include "client/army/select/TargetInfo.h"
#include "client/ui/view/ViewComponent.h"

struct ProfileSelectGridProperties : ReactiveViewLayer::GameObjectProperties {
  std::vector<ArmySelect::CommanderInfo> commanders;
  std::string selectedId;
  Hux::Action<const std::string&> onCommanderPressed;
};

// Two rows of portraits, which go on to the right.
struct ProfileSelectGridView : ReactiveViewLayer::View<ProfileSelectGridProperties> {
  ReactiveViewLayer::ElementPtr Render() override;
};

// The player chooses which commander others see in his place: one that he has. It counts once he closes the window.
class ProfileSelectorControllerView : public ReactiveViewLayer::View<> {
 public:
  static void Open();

  ProfileSelectorControllerView();
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentWillUnmount() override;

 private:
  std::vector<ArmySelect::CommanderInfo> FindCommanders(std::string& selectedId) const;
  void OnCommanderSelected(const std::string& commanderId);

  const std::string m_currentProfile;
  std::string m_currentSelection;
};
