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

// Two rows of portraits that scroll horizontally.
struct ProfileSelectGridView : ReactiveViewLayer::View<ProfileSelectGridProperties> {
  ReactiveViewLayer::ElementPtr Render() override;
};

// Lets the player choose one of their commanders as a portrait. The choice is sent when the window closes.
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
