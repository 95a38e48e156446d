/*
 * Checks the JSON exchanged with the world server in both directions: commands written as text,
 * responses and messages read back as objects, and requests checked for required fields. The
 * response tests need the classes to be registered by name, as Responses.cpp does.
 */
#include "client/rules/world/Request.h"

#include <gtest/gtest.h>

#include "client/rules/world/ArmyCommands.h"
#include "client/rules/world/FindCommands.h"
#include "client/rules/world/PlayerCommands.h"
#include "client/rules/world/RallyCommands.h"

namespace WorldShared {
namespace {

// The text is compared as a whole, so it fixes the order of the fields and shows that unset ones
// are written too, as -1, false or null.
TEST(WorldRequests, CommandsAreSentAsJsonWithTheirClassName) {
  const FindObjectCommand find{.uid = 7, .objectTypes = {ObjectType::Attackable}, .configId = "camp"};
  EXPECT_EQ(RequestUtils::SerializeCommandType(find), "FindObjectCommand");
  EXPECT_EQ(RequestUtils::SerializeCommandData(find),
            R"({"uid":7,"searchPos":{"q":-1,"r":-1},"objectTypes":[1],"faction":null,"isRally":false,)"
            R"("configId":"camp","minTier":-1,"maxTier":-1,"minQuality":-1,"armyPower":-1,"level":-1,)"
            R"("harvestableType":null})");

  const engine::Json written = engine::WriteRecord(SetUserBuffsCommand::BuffData());
  for (const char* key : {"id", "e", "c", "s", "p", "value", "valueType"}) EXPECT_TRUE(written.Has(key)) << key;
}

TEST(WorldRequests, ResponsesAreReadAsTheClassTheyName) {
  const auto read = [](const char* json) { return Response::Read(engine::ParseRecordText(json)); };
  const auto found = read(R"({"type": "WorldShared.FindObjectResponse", "requestId": "r", "pos": {"q": 3, "r": 4}})");
  ASSERT_TRUE(dynamic_cast<FindObjectResponse*>(found.get()));
  EXPECT_EQ(dynamic_cast<FindObjectResponse&>(*found).pos, (HexPos{3, 4}));
  EXPECT_EQ(found->requestId, "r");
  // The JSON does not mention fatal, so the default of true remains.
  EXPECT_TRUE(found->fatal);

  // A refusal carries an error and one entity but no msg, which is why msg is written as null.
  const MoveArmyResponse refused("TooFar", {std::make_shared<EntityData>()});
  engine::Json message = engine::WriteRecord(refused);
  EXPECT_TRUE(message["msg"].IsNull());
  // The written response does not name its class by itself, and Response::Read chooses the class
  // by this field.
  message.Set("type", "WorldShared.MoveArmyResponse");
  const auto back = std::dynamic_pointer_cast<MoveArmyResponse>(Response::Read(message));
  ASSERT_TRUE(back);
  EXPECT_EQ(back->err, "TooFar");
  EXPECT_FALSE(back->fatal);
  EXPECT_EQ(back->entities.size(), 1u);

  // None of these is the full name of a response class.
  for (const char* type : {"FindObjectResponse", "WorldShared.EntityData", "Hux.UI.Label", ""}) {
    EXPECT_EQ(Response::Read(engine::Json::Table({{"type", type}})), nullptr) << type;
  }
}

TEST(WorldRequests, AMessageKnowsItsType) {
  EXPECT_EQ(RallyCanceledMessage().msgType, "rallyCanceled");
  // A message is read directly as a known class, without a lookup by name. The object missing from
  // the JSON stays null.
  const auto read = engine::ReadRecordText<RallyStartedMessage>(R"({"leaderEntity": {"eid": "e"}})");
  EXPECT_EQ(read.leaderEntity->eid, "e");
  EXPECT_EQ(read.targetObject, nullptr);
}

TEST(WorldRequests, ARequestNeedsItsIdAndSender) {
  const char* noId = R"({"serviceId": "s", "type": "FindObjectCommand"})";
  EXPECT_EQ(RequestUtils::Deserialize(noId, false).type, "FindObjectCommand");
  EXPECT_THROW(RequestUtils::Deserialize(noId, true), BadRequestException);
  // Input that is not a record at all fails while it is read, before the required fields are
  // checked, hence the different exception.
  EXPECT_THROW(RequestUtils::Deserialize("null", false), engine::RecordError);
  try {
    // The sender is missing here. The exception still carries the id that was read, so the failure
    // can be matched to its request.
    RequestUtils::Deserialize(R"({"requestId": "r", "type": "FindObjectCommand"})", /*requestIdRequired=*/true);
    FAIL();
  } catch (const BadRequestException& error) {
    EXPECT_EQ(error.requestId, "r");
  }
}

}  // namespace
}  // namespace WorldShared
