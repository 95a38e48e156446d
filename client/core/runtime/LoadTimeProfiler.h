#pragma once

#include <string>
#include <utility>

// Measures one load of the game at a time, such as the cold start, with named segments in it, and reports it to the
// backend when it ends. Any thread may begin and end segments; only the main thread begins and ends loads. Segments
// have no effect while no load is being measured. Misuse is only logged.
class LoadTimeProfiler {
 public:
  static void LoadBegin(const std::string& loadId);  // replaces the current load
  static void LoadEnd(const std::string& loadId);    // sends the report
  static void LoadAbort(const std::string& loadId);  // ends the load without a report, if it is the current one
  static bool IsTrackingLoad(const std::string& loadId);

  static void SegBegin(const std::string& segmentId);
  static void SegEnd(const std::string& segmentId);
  static void SegBegin(const std::string& segmentId, const std::string& subId);  // the segment "segmentId.subId"
  static void SegEnd(const std::string& segmentId, const std::string& subId);

  // Begins a segment, and ends it when destroyed.
  class Segment {
   public:
    explicit Segment(std::string id) : id_(std::move(id)) { SegBegin(id_); }
    Segment(const std::string& id, const std::string& subId) : Segment(id + "." + subId) {}
    ~Segment() { SegEnd(id_); }
    Segment(const Segment&) = delete;

   private:
    const std::string id_;
  };
};
