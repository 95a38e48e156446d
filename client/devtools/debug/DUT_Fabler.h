/*
 * Collects test cases that each carry a battle snapshot as JSON and decide for themselves when
 * they are due. A case is polled with the frame number and the elapsed time, and answers true once
 * its frame or delay is reached. One method fills the list with two examples that share a snapshot
 * but differ in their trigger, and another tries the conversions of a context ID.
 */
#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/combat/sim/SimulacrumDepot.h"
#include "client/kernel/SimContextServerId.h"
#include "client/kernel/WylLogger.h"

namespace WylApp {

// Fixed test cases for the snapshots of battles. Disabled: no client has this cog, and nothing uses the cases.
class DUT_Fabler : public WylCommon::Cog<DUT_Fabler>, public WylCombatSim::ISimContextEarlobe {
 public:
  using SimContextKnob = WylCombatSim::SimContextKnob;
  static constexpr bool DUT_ENABLED = false;

  struct IAmTestCase {
    virtual ~IAmTestCase() = default;
    // Returns true once the case is due. `dt` is in seconds.
    virtual bool TESTCASE_UpdateUntilTrigger(SimContextKnob& simKnob, int frameNumber, float dt) = 0;
  };

  // A case that is due from a given frame on, or after a delay.
  struct HardwiredSync : IAmTestCase {
    // The type of the first argument selects the trigger: an int such as 100 is a frame, a float
    // such as 10.0f a delay in seconds. A double such as 10.0 would be ambiguous and not compile.
    // Here the delay keeps its default of -1, so it is already over and only the frame counts.
    HardwiredSync(int frameTrigger, std::string snapshotJson, int snapshotKeyframe)
        : triggerOnFrame(frameTrigger),
          strSnapshotJson(std::move(snapshotJson)),
          idxSnapshpKeyframeNumber(snapshotKeyframe) {}
    // The frame keeps its default of -1, which means that the frame number is ignored.
    HardwiredSync(float triggerDelaySeconds, std::string snapshotJson, int snapshotKeyframe)
        : tmrTriggerDelay(triggerDelaySeconds),
          strSnapshotJson(std::move(snapshotJson)),
          idxSnapshpKeyframeNumber(snapshotKeyframe) {}
    // Each call uses up `dt`, so it should be called once per frame. A delay of 10 with a `dt` of
    // 0.5 is due at the 20th call. A case for frame 100 is not due at frame 99, but is from 100
    // on. Once due, it stays due as long as time and frames advance, so the caller must remember
    // that it has handled the case.
    bool TESTCASE_UpdateUntilTrigger(SimContextKnob&, int frameNumber, float dt) override {
      tmrTriggerDelay -= dt;
      return tmrTriggerDelay <= 0 && (triggerOnFrame == -1 || frameNumber >= triggerOnFrame);
    }

    int triggerOnFrame = -1;
    float tmrTriggerDelay = -1;
    const std::string strSnapshotJson;
    const int idxSnapshpKeyframeNumber = -1;
  };

  // Is due after a delay only and ignores the frame number.
  struct GlitchInTheMatrix : IAmTestCase {
    GlitchInTheMatrix(float submitDelay, std::string snapshotJson, int snapshotKeyframe)
        : tmrSubmitDelay(submitDelay),
          idxGlitchKeyframeNumber(snapshotKeyframe),
          strGlitchJson(std::move(snapshotJson)) {}
    // Subtracts first and then compares, so a delay of 0 is due at the first call.
    bool TESTCASE_UpdateUntilTrigger(SimContextKnob&, int, float dt) override { return (tmrSubmitDelay -= dt) <= 0; }

    float tmrSubmitDelay;
    int idxGlitchKeyframeNumber = -1;
    std::string strGlitchJson;
  };

  void AddTestcase(std::shared_ptr<IAmTestCase> testcase) { listTestcase.push_back(std::move(testcase)); }
  void AddTestCasesForKnob(SimContextKnob&) {
    // Repeats the "FN" value of the snapshot below, so both need to change together.
    constexpr int kKeyframe = 450;
    constexpr const char* kSnapshot =
        R"({"TimeManager":{"FN":450,"FT":15.0},"PlayerManager":{"LIST":[]},"EntitySimInfo":{"Example":1,"Fixme":true},)"
        R"("CoverManager":{"EntityMap":[],"OccupantMap":[]},"BattleLineManager":{"POSX":0},)"
        R"("CombatStateManager":{"CSPhs":1,"CSDur":290.0}})";
    // The same snapshot twice: once due from frame 100 on, once after 10 seconds.
    AddTestcase(std::make_shared<HardwiredSync>(100, kSnapshot, kKeyframe));
    AddTestcase(std::make_shared<HardwiredSync>(10.0f, kSnapshot, kKeyframe));
  }

  // Packs and unpacks the ID of a simulation context.
  static void TestServerContextIdGeneration() {
    using Wyl::CCDT::SimContextServerId;
    const SimContextServerId first;
    SimContextServerId second;
    const SimContextServerId thirdId = SimContextServerId::GenerateId();
    const std::string text = thirdId.ToString(), packed = thirdId.PackToString();
    // A packed ID can be read in two ways: into an existing object, as here, or by the
    // constructor, as in the next line.
    second.UnpackFromString(packed);
    const SimContextServerId fourth(packed);
  }

  void SimCtxt_Event(SimContextKnob&, WylCombatSim::enSimContextEvents) override {}

  // Shares ownership of the cases with whoever added them. Adding a case again creates a second
  // entry.
  std::vector<std::shared_ptr<IAmTestCase>> listTestcase;
  WylCombatSim::SimulacrumDepot* cogSimDepot = nullptr;
  WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<DUT_Fabler>();
};

}  // namespace WylApp
