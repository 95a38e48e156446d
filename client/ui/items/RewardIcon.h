#pragma once

#include <cstdint>
#include <vector>

#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/text/Label.h"

// A good and how much of it, small enough for rows of lists. A tap explains it.
class RewardIcon : public engine::Component {
 public:
  static constexpr const char* kPrefab = "UI/SharedComponents/RewardIcon";

  // Replaces the contents of the grid with these rewards.
  static void Fill(toolkit::Grid& grid, const std::vector<RedeemerObject>& rewards);

  void Initialize(const DisplayableGood& good, std::int64_t count);
  void LetMeHandleFind(const engine::Value& data);  // leads the player to more of the item

  static void describe(auto& type) { Fields<&RewardIcon::Icon, &RewardIcon::Label>(type); }

 private:
  engine::Ref<Hux::UITextureRef> Icon;
  engine::Ref<toolkit::Label> Label;
};
