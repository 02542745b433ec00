// Days of play, one after another: when the person plays and what, the weather on the network, the mishaps,
// and the checks of each evening. The same options give the same days.
#pragma once

#include "tools/play-year/footprint.h"
#include "tools/play-year/person.h"

namespace year {

class Year {
 public:
  // The options name a folder and a time. In one process the game is never killed or quit, so that whatever
  // it forgets to free piles up.
  Year(const app::StartOptions& options, bool isOneProcess);

  // Or a day off. Throws a Failure.
  void PlayDay();
  void CheckGrowth() const;  // after the last day

  int Day() const { return static_cast<int>(_footprints.size()) + 1; }  // that is played next, or has failed
  const Footprint& LastFootprint() const { return _footprints.back(); }
  Handset& GetHandset() { return _handset; }
  std::string DescribeWhatWasMet() const;
  std::string DescribeLastMoments();

 private:
  void PassNight(double seconds);
  void ChooseWeather();
  void RefuseForAMoment();
  void FillDiskForAMoment();
  void SetClock();
  void PlayEvening();
  void Travel();
  std::vector<std::string> Banners();  // of events, in any order
  void PlayForHours();
  void VisitOne(std::string entrance, int games);
  std::string LeastVisited();
  void Interrupt();
  void PutAway();
  void CheckEvening();

  bool Chance(double share) { return _random.Value() < share; }

  base::Random _random;
  bool _isOneProcess;
  base::DateTime _firstMorning;
  Handset _handset;
  Person _person{_handset, _random, [this] { Interrupt(); }};
  std::vector<Footprint> _footprints;  // of each day
  int _daysOff = 0;                    // still to come
  std::string _favourite;              // the banner of the week
  bool _isChecking = false;            // no mishap ends what hangs
  int _stepsOfRefusal = 0;             // still to come
  std::int64_t _winsAtLastLook = 0;
};

}  // namespace year
