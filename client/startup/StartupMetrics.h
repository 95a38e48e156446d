#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "client/kernel/Cog.h"
#include "client/session/MetricalsCog.h"
#include "client/startup/Stopwatch.h"

namespace WylApp {

struct FragmentBegunEvent;
struct FragmentEndedEvent;
struct SequencerDoneEvent;
struct SequencerStartEvent;

// How long one step of the startup took, and when it ended.
struct StartSeqDatapoint {
  std::string strSeqFragName;
  std::int64_t durFragExecMillis = 0;
  int numBirths = 0;  // number of startups in this run so far, including this one
  std::int64_t durUptimeMillis = 0;
  bool isLoggedInNow = false;
  std::int64_t durSeqTimelinelMillis = 0;  // since the startup began

  std::string ToString() const;
};

// Counts and times the startups of this run and their steps, and reports them to the backend.
class StartupMetrics : public WylCommon::Cog<StartupMetrics> {
 public:
  const std::vector<StartSeqDatapoint>& Datapoints() const { return listStartSeqDatapoints; }

  void RecordSeqDatapoint_FragmentDuration(const std::string& fragmentName, std::int64_t fragmentDuration);

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;

 private:
  void ACTIONSEQ_SequenceStarting(const SequencerStartEvent& event);
  void ACTIONSEQ_SequenceComplete(const SequencerDoneEvent& event);
  void ACTIONSEQ_FragmentBegun(const FragmentBegunEvent& event);
  void ACTIONSEQ_FragmentEnded(const FragmentEndedEvent& event);

  template <class T>
  void Queue(enMetricalType type, std::string key, T value) {
    cogMetricals->QueueMetrical({METCAT_StartSeq, type, std::move(key), value});
  }
  void Count(std::string key) { Queue(METTYPE_GenIncr, std::move(key), 1); }

  MetricalsCog* cogMetricals = nullptr;
  std::vector<StartSeqDatapoint> listStartSeqDatapoints;
  int cntBirths = 0;
  const Stopwatch sinceCreation_;
  Stopwatch sinceStartupBegan_;
};

}  // namespace WylApp
