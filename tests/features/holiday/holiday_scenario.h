// A fixture for tests that play the game during a holiday event.
#pragma once

#include "features/holiday/preparation_controller.h"
#include "tests/support/scenario.h"

namespace holiday {

inline constexpr int FirstRound = 1465;  // from Monday, 9 March, to Sunday, 22 March 2026
inline constexpr const char* EventScreen = "event_preparation";

class HolidayScenario : public test::ScenarioTest {
 protected:
  static constexpr std::nullopt_t AllFeatures = std::nullopt;

  HolidayScenario();
  void SetListedHoliday(const std::string& holiday);  // for example {"levels": "any"}
  void StartAndWaitForHoliday();                      // then opens the menu
  void OpenScreen();               // from the banner; waits until the screen's animation ends
  void WaitUntilAnimationEnds();   // until the screen's main button is enabled
  void WinEventLevel();            // from the event screen to the win screen
  void ReturnToScreen();           // from the win screen to the event screen
  static void AddWins(int count);  // counts levels as won without playing them
  // Uses the level plan of the first holiday events, in which most stages have several levels.
  static void UseFirstLevelPlan() { Holiday()->Data().ContentSegment = 0; }

  // Replaces a pack, as if the server had sent a new one.
  static void ReplacePack(events::EventPackageType type, const std::map<std::string, std::string>& files);
  static void ReplaceBalance(const EventBalance& balance);
  static void ReplaceLevels(const std::vector<LevelBalance>& levels);  // the same ones for all players

  static std::shared_ptr<PreparationEvent> Holiday(int round = FirstRound);
  static std::size_t CountMedals();
  engine::Node& GetNode(const std::string& name) const;  // must be active
  bool IsItemShown(const std::string& item) const;       // whether the scene shows the item completely
  // Returns the values of `parameter` in the holiday's analytics events called `event`.
  std::vector<std::string> TakeValues(const std::string& event, const std::string& parameter);
};

}  // namespace holiday
