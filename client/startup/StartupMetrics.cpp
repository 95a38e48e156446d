/*
 * Turns the sequencer's events into metrics and keeps a list of datapoints, one for each fragment
 * that finished. Cog_Prepare subscribes to the four events, and Cog_Finish removes the same four
 * handlers. The start event raises the birth count and resets the stopwatch that later datapoints
 * and the total duration are measured with. Fragment durations don't come with an event: the
 * sequencer passes them in by a direct call just before it announces the end.
 */
#include "client/startup/StartupMetrics.h"

#include "client/kernel/CogManager.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

std::string StartSeqDatapoint::ToString() const {
  return fmt::format(
      "Sequencer Datapoint:\n  strSeqFragName: {}\n  numBirths: {}\n  durUptimeMillis: {}\n  durSeqTimelinelMillis: {}"
      "\n  durFragExecMillis: {}\n  isLoggedInNow: {}",
      strSeqFragName, numBirths, durUptimeMillis, durSeqTimelinelMillis, durFragExecMillis,
      isLoggedInNow ? "True" : "False");
}

void StartupMetrics::Cog_Prepare(WylCommon::CogManager& mgrCogs) {
  // Must be set before the first event arrives, since every handler queues its metrics through
  // this pointer.
  cogMetricals = mgrCogs.CogMgr_GetCog<MetricalsCog>();
  auto* cogSequencer = mgrCogs.CogMgr_GetCog<StartupSequencer>();
  cogSequencer->ActionSeq_OnSequencerStarting += {this, &StartupMetrics::ACTIONSEQ_SequenceStarting};
  cogSequencer->ActionSeq_OnSequencerComplete += {this, &StartupMetrics::ACTIONSEQ_SequenceComplete};
  cogSequencer->ActionSeq_OnFragmentBegun += {this, &StartupMetrics::ACTIONSEQ_FragmentBegun};
  cogSequencer->ActionSeq_OnFragmentEnded += {this, &StartupMetrics::ACTIONSEQ_FragmentEnded};
}

void StartupMetrics::Cog_Finish(WylCommon::CogManager& mgrCogs) {
  auto* cogSequencer = mgrCogs.CogMgr_GetCog<StartupSequencer>();
  cogSequencer->ActionSeq_OnSequencerStarting -= {this, &StartupMetrics::ACTIONSEQ_SequenceStarting};
  cogSequencer->ActionSeq_OnSequencerComplete -= {this, &StartupMetrics::ACTIONSEQ_SequenceComplete};
  cogSequencer->ActionSeq_OnFragmentBegun -= {this, &StartupMetrics::ACTIONSEQ_FragmentBegun};
  cogSequencer->ActionSeq_OnFragmentEnded -= {this, &StartupMetrics::ACTIONSEQ_FragmentEnded};
}

void StartupMetrics::ACTIONSEQ_SequenceStarting(const SequencerStartEvent& event) {
  // A restart aborts its running fragments before it sends this event, so their aborts still fall
  // under the previous birth.
  ++cntBirths;
  sinceStartupBegan_ = {};
  Count("OnTheFly.Begun.OverallSequence");
  Queue(METTYPE_GenHist, "FragOccurs.OverallSequence", 1);
  Count(event.isRestart ? "SequenceStarted.SequenceWarmStart" : "SequenceStarted.SequenceColdStart");
}

void StartupMetrics::ACTIONSEQ_SequenceComplete(const SequencerDoneEvent&) {
  Count("OnTheFly.Ended.OverallSequence");
  Queue(METTYPE_GenTime, "Summary.CompletedSequence.TotalDuration", sinceStartupBegan_.Millis());
  // 1 if the first startup went through, 2 if it took one restart, and so on.
  Queue(METTYPE_GenHist, "Summary.CompletedSequence.AllStartRestart", cntBirths);
}

void StartupMetrics::ACTIONSEQ_FragmentBegun(const FragmentBegunEvent& event) {
  Count("OnTheFly.Begun." + event.fragmentName);
  Queue(METTYPE_GenHist, "FragOccurs." + event.fragmentName, 1);
}

void StartupMetrics::ACTIONSEQ_FragmentEnded(const FragmentEndedEvent& event) {
  // The parentheses are needed: + binds tighter than ?:, so without them an aborted fragment would
  // be counted without its name.
  Count((event.wasAborted ? "OnTheFly.Abort." : "OnTheFly.Ended.") + event.fragmentName);
}

void StartupMetrics::RecordSeqDatapoint_FragmentDuration(const std::string& fragmentName,
                                                         std::int64_t fragmentDuration) {
  // A fragment that took 200 ms and ended 1500 ms into the second startup gets durFragExecMillis
  // 200, durSeqTimelinelMillis 1500 and numBirths 2. Entries of earlier startups stay in the list,
  // and numBirths tells them apart.
  listStartSeqDatapoints.push_back({.strSeqFragName = fragmentName,
                                    .durFragExecMillis = fragmentDuration,
                                    .numBirths = cntBirths,
                                    .durUptimeMillis = sinceCreation_.Millis(),
                                    .isLoggedInNow = cogMetricals->IsConnectToApi(),
                                    .durSeqTimelinelMillis = sinceStartupBegan_.Millis()});
  Queue(METTYPE_GenTime, "Fragments.Duration." + fragmentName, fragmentDuration);
}

}  // namespace WylApp
