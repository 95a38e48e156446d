#include "client/ui/items/CostButton.h"

#include "client/rules/data/GameData.h"
#include "engine/core/Saturate.h"

CostButton::InitData::InitData(const DisplayableGoodObject& good, LabelStyle labelStyle)
    : displayableGood(good.good), labelStyle(labelStyle), number(engine::Saturate<std::int32_t>(good.quantity)) {}

CostButton::InitData::InitData(const RedeemerObject& line, LabelStyle labelStyle)
    : item(WorldRulesFacade::Instance().GetItemConfig(line.data)),
      redeemerObject(line),
      labelStyle(labelStyle),
      number(engine::Saturate<std::int32_t>(line.quantity)) {}
