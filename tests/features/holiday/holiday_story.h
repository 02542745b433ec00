// The whole game with a holiday running, and the steps that its stories share.
#pragma once

#include "features/holiday/preparation_controller.h"
#include "tests/support/story.h"

namespace holiday {

inline constexpr int FirstRound = 1465;  // from Monday 9 to Sunday 22 March 2026
inline constexpr const char* EventScreen = "event_preparation";

class HolidayStory : public test::StoryTest {
 protected:
  HolidayStory();
  void Offer(const std::string& holiday);  // {"levels": "any"}
  void StartToBanner();
  void OpenScreen();                 // by the banner, past the tutorial, until its button can be tapped
  void WaitForButton();              // which is off while the screen animates
  void WinOwnLevel();                // from the screen to the win screen
  void LeaveWinScreen();             // for the holiday's
  static void CountWins(int count);  // in the place of levels that are played
  // The plan of the first holidays: most of its stages have several levels.
  static void TakeFirstPlan() { Holiday()->Data().ContentSegment = 0; }

  // As if the server had sent it.
  static void ReplacePack(events::EventPackageType type, const std::map<std::string, std::string>& files);
  static void ReplaceBalance(const EventBalance& balance);

  static std::shared_ptr<PreparationEvent> Holiday(int round = FirstRound);
  static std::size_t MedalsCount();
  engine::Node& NodeOf(const std::string& name) const;  // an active one
  bool Stands(const std::string& item) const;           // in the scene, and fully seen
  std::vector<std::string> TakeValues(const std::string& event, const std::string& parameter);
};

}  // namespace holiday
