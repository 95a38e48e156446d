#pragma once

#include <algorithm>
#include <vector>

namespace WylCommon {

// A list of listeners ("earlobes"), called in the order in which they attached. One that attaches twice is called
// twice. A listener detaches before it ends; doing so during a shout is fine. One thread only.
template <class T>
class TShouter {
 public:
  void AttachEarlobe(T* ear) { listEarlobes.push_back(ear); }

  void DetachEarlobe(T* ear) {  // once; nothing when it is not attached
    const auto found = std::find(listEarlobes.begin(), listEarlobes.end(), ear);
    if (found == listEarlobes.end()) return;
    if (shouts_ > 0) {
      *found = nullptr;  // whoever walks the list keeps its place
    } else {
      listEarlobes.erase(found);
    }
  }

  // Calls everyone who was attached when it began and still is.
  template <class Call>
  void Shout(Call&& call) {
    const Walk walk(*this);
    const std::size_t count = listEarlobes.size();
    for (std::size_t i = 0; i < count; ++i) {
      if (T* ear = listEarlobes[i]) call(*ear);
    }
  }

 private:
  struct Walk {
    explicit Walk(TShouter& shouter) : shouter(shouter) { ++shouter.shouts_; }
    ~Walk() {
      if (--shouter.shouts_ == 0) std::erase(shouter.listEarlobes, nullptr);
    }
    TShouter& shouter;
  };

  std::vector<T*> listEarlobes;
  int shouts_ = 0;  // one in another
};

}  // namespace WylCommon
