#pragma once

#include <deque>
#include <string>
#include <vector>

#include "client/startup/IStartFrag.h"
#include "client/startup/ShaderVariantHelper.h"

namespace WylApp {

// Loads the collections of shader variants, and compiles them if that is switched on. Otherwise each shader is compiled
// when it is first used, which makes the startup faster.
class StartFrag_CompileShaderVariants : public IStartFrag {
 public:
  static inline bool flagBeNaughtyInBackground = false;  // whether to compile them behind the loading screen

  static const std::vector<std::string>& ShaderVariantAssets();  // paths of the collections

  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;

 private:
  static constexpr int STAGGER_DELAY_SkipNumFrames = 4;

  struct ConveyanceItem {
    std::string name;
    ShaderVariantHelper::Collection assetShaderCollection;
  };
  void ProcessNextLoadable();

  std::deque<ConveyanceItem> listConveyances;  // collections that are still to be compiled
  int cntSkipRemain = STAGGER_DELAY_SkipNumFrames;
};

}  // namespace WylApp
