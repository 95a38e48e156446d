#pragma once

#include <functional>
#include <string>

#include "client/kernel/Cog.h"
#include "client/kernel/WylLogger.h"

namespace WylCommon {

// Fixed inputs for both sorters of dependencies. Each case writes a report of its input and of the sorted order to the
// cog's logger. Disabled: no client has this cog, and nothing runs the cases.
class DUT_TopoSortTests : public Cog<DUT_TopoSortTests> {
 public:
  enum class enTestcaseStates {
    TEST_Initializer,
    TEST_NormalSorter_GoodCases,
    TEST_NormalSorter_EvilCases,
    TEST_StableSorter_GoodCases,
    TEST_StableSorter_EvilCases,
    TEST_Finishup,
    TEST_Done,
  };
  using AssistTopoSort_EqualInts = std::equal_to<int>;
  using AssistTopoSort_String = std::equal_to<std::string>;
  using AssistTopoSort_CogId = std::equal_to<Wyl::CCDT::CogId>;
  using AssistTopoSort_SimMemId = std::equal_to<Wyl::CCDT::ComSimMemberId>;
  static constexpr bool ENABLE_DUT = false;

  void TestTopoSort_Good_Int(bool ascend);
  void TestTopoSort_Good_ModTags();
  void TestTopoSort_Evil_Int_Circular(bool ascend);
  void TestTopoSort_Evil_StringLiterals();
  void TestTopoSort_Evil_MissingDeps();
  void TestTopoSortStable_Good_Int(bool ascend);
  void TestTopoSortStable_Good_ModTags();
  void TestTopoSortStable_Evil_Int_Circular(bool ascend);
  void TestTopoSortStable_Evil_Literals();
  void TestTopoSortStable_Evil_MissingDeps();
  void TestTopoSortStable_Evil_DupeDependee();
  void TestTopoSortStable_Evil_LotsDeps();

  float tmrDelayTests = 30, tymNextNotice = 3;
  WylLogger& log = WylLogger::GetLogger<DUT_TopoSortTests>();
  enTestcaseStates statTestcase = enTestcaseStates::TEST_Initializer;
};

}  // namespace WylCommon
