#pragma once

#include <cstdint>
#include <string>

#include "client/ui/view/ViewComponent.h"

struct BlockUserProps : ReactiveViewLayer::GameObjectProperties {
  std::int64_t uid = 0;
  std::string name;
};

// Asks the player to confirm blocking somebody.
class BlockUserView : public ReactiveViewLayer::View<BlockUserProps> {
 public:
  static void Open(std::int64_t uid, const std::string& playerName);
  static void Unblock(std::int64_t uid, const std::string& playerName);  // does not ask for confirmation
  // False for the local player, for players who are blocked already, and while the feature is hidden.
  static bool CanBlock(std::int64_t uid);

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnNoClicked();
  void OnYesClicked();
};
