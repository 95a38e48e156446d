/*
 * Gives a group made with a state a fresh id, while a default-constructed one has none.
 */
#include "client/rules/world/GroupData.h"

#include "client/rules/world/CommonUtils.h"

namespace WorldShared {

GroupData::GroupData(GroupState state, std::int64_t stateTS, std::int32_t maxParticipants)
    : groupId(CommonUtils::NewID()), state(state), stateTS(stateTS), maxParticipants(maxParticipants) {}

}  // namespace WorldShared
