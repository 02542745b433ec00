// A fixture that plays the game with a Story Book event, which is available from the first start.
#pragma once

#include "core/services/project_context.h"
#include "features/awards/awards_manager.h"
#include "features/book/book_controller.h"
#include "features/book/screens/book_screen.h"
#include "features/events/public_api.h"
#include "servers/awards/award_ids.h"
#include "servers/events/event_kinds.h"
#include "tests/support/live_events.h"
#include "tests/support/scenario.h"
#include "ui/windows/windows_manager.h"

namespace book {

// This event lasts from Friday, 27 February, to Wednesday, 18 March 2026, 09:00 UTC.
inline constexpr int FirstBook = 978;
inline constexpr int LastLevel = 29;  // index; each of the five chapters has six levels
inline constexpr const char* BookScreen = "events_bookstory";
inline constexpr const char* MainButton = "stage/play";

class BookScenario : public test::Scenario {
 public:
  BookScenario() {
    setup.features = {{"me", "awards", "events", "book"}};
    SetListedBook(R"({"wins": 0})");
  }
  void SetListedBook(const std::string& book) {
    setup.overlay = R"({"server": {"events": {"croco": null, "race": null, "book": )" + book + "}}}";
  }
  void StartAndWaitForBanner() {
    Start();
    ToMenu();
    WaitFor("banner_book");
    Wait(1);
  }
  // Opens the book without its tutorial and then waits. The default time is long enough for the animation of
  // new progress.
  void OpenBook(double secondsAfterwards = 4) {
    Book()->Controller().CommonData().IsTutorialPopUpShown = true;
    Tap("banner_book", 0);
    WaitForScreen(BookScreen);
    Wait(secondsAfterwards);
  }

  static std::shared_ptr<BookStoryEvent> Book(int round = FirstBook) {
    return test::EventOfRound<BookStoryEvent>(events::EventCoreType::StoryBook, round);
  }
  // Marks all levels before `levelIndex` as won, and as already shown on the book screen.
  static void SkipToLevel(int levelIndex) {
    Book()->Data().LastAwardedLevelIndex = levelIndex - 1;
    Book()->SetCurrentLevel(levelIndex);
  }
  static void AddWin() {
    constexpr std::uint32_t SecondsPlayed = 60;
    Book()->EventLevelCompleted({}, SecondsPlayed, {});
  }
  static bool HasMedal() { return test::HasMedalOfRound(servers::MedalKind::Book, FirstBook); }
  static engine::Node& GetBookWindow() { return *Book()->Windows()->GetTop()->GetView(); }
};

}  // namespace book
