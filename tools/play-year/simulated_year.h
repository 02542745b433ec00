// Simulates many days of play, and checks the game every evening. Sometimes the game is killed, the network
// fails, or something else goes wrong. Runs with the same options are identical.
#pragma once

#include "tools/play-year/resource_usage.h"
#include "tools/play-year/test_player.h"

namespace year {

class SimulatedYear {
 public:
  // The options must contain a folder and a time. If `measuresOneProcess` is true, the game is never killed
  // or closed, so that memory leaks add up. Benchmarks use this, too.
  SimulatedYear(const app::StartOptions& options, bool measuresOneProcess);

  // Plays one day, or skips it if it is a day off. Throws a Failure if a check fails.
  void PlayDay();
  // Checks that memory and files didn't keep growing. Call this after the last day.
  void CheckGrowth() const;

  // The number of the next day. After a failure, the number of the day that has failed.
  int Day() const { return static_cast<int>(_usageByDay.size()) + 1; }
  const ResourceUsage& LastResourceUsage() const { return _usageByDay.back(); }
  TestDevice& GetDevice() { return _device; }
  std::string DescribeSummary() const;
  std::string DescribeLastMoments();

 private:
  int ChooseDaysOff();
  double ChooseSecondsUntilEvening();
  void PassNight(double seconds);
  void StartEvening();
  void ChooseNetwork();
  void FailServiceBriefly();
  void FillDiskDuringFirstDownloads();
  void ChangeClock();
  void PlayEvening();
  void RestartInOtherTimeZone();
  std::vector<std::string> FindEventBanners();  // the menu's banners for events, in random order
  void PlayOneEventForHours();
  void VisitScreenFromMenu(const std::string& entrance, int levels);
  void VisitAnyScreen(int levels);
  void VisitScreen(const std::string& entrance, int levels);
  std::string ChooseEntrance();
  void InterruptSometimes();
  void KillAndRestart();
  void RepairServiceAfterSomeSteps();
  void EndEvening();
  void ReturnToMenuAndCheckDay();

  bool CanRestartGame() const { return !_measuresOneProcess && !_device.IsDiskFull(); }
  bool Chance(double probability) { return _random.Value() < probability; }

  base::Random _random;
  bool _measuresOneProcess;
  base::DateTime _firstMorning;
  TestDevice _device;
  TestPlayer _player{_device, _random, [this] { InterruptSometimes(); }};
  std::vector<ResourceUsage> _usageByDay;  // one for each day
  int _remainingDaysOff = 0;
  std::string _favouriteBanner;  // the menu banner of the event that the player prefers this week
  // If true, no new interruptions start, because killing and restarting the game could hide that it hangs.
  bool _areInterruptionsPaused = false;
  int _stepsUntilServiceWorks = 0;  // remaining steps until the failing service works again
  std::int64_t _winsAtLastLook = 0;
};

}  // namespace year
