// Action points, and when something has happened on a map.
#include "client/modes-extra/ave/rules/AvEUtils.h"

// The empty braces value-initialize the result, so callers get 0 for any run, and the participant
// may be null.
std::int32_t AvEUtils::GetAvailableActions(const AvE::AvEData&, const AvE::AvEParticipantData*) { return {}; }
std::int32_t AvEUtils::GetFullAPTS(const AvE::AvEData&) { return {}; }
std::int32_t AvEUtils::GetTimeTillNextAction(const AvE::InstanceData&) { return {}; }
std::int32_t AvEUtils::GetTimeTillNextAction(const AvE::AvEData&) { return {}; }
std::int32_t AvEUtils::GetPreviewActionCount(const AvE::InstanceData&) { return {}; }
// Neither opens anything nor calls the action it is given.
void AvEUtils::ShowNoActionPointsModal(const AvE::InstanceData&, std::int32_t, const Hux::Action<>&) {}
// The overloads differ in their parameters alone: each gives 0, and the instance pointer is not
// read, so null is accepted.
std::int32_t AvEUtils::GetNextNodeEventTS(const AvE::InstanceData*, std::int32_t, std::int32_t) { return {}; }
std::int32_t AvEUtils::GetNextNodeEventTS(std::int32_t, const AvE::NodeData&, std::int32_t, std::int32_t) { return {}; }
std::int32_t AvEUtils::GetNextNodeEventTS(std::int32_t, std::int32_t, std::int32_t, std::int32_t) { return {}; }
bool AvEUtils::WasTowerClearedAtTS(const AvE::InstanceData&, std::int32_t) { return {}; }
