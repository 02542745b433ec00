// A fixture that opens the screens of a seasonal event and completes its levels without playing them.
#pragma once

#include "core/services/project_context.h"
#include "features/seasons/game/app_state_listener.h"
#include "features/seasons/live_ops_controller.h"
#include "tests/support/scenario.h"
#include "ui/windows/windows_manager.h"

namespace test {

class SeasonScreensScenario : public Scenario {
 public:
  // `eventSettings` lists the seasonal events of the server, in the format of "seasons" in
  // assets/config/native.json.
  void StartWithEvents(const std::string& eventSettings, const Player* player = nullptr) {
    Start({.overlay = R"({"server": {"seasons": )" + eventSettings + "}}",
           .player = player,
           .features = {{"me", "awards", "seasons"}}});
    WaitUntil("the event is ready",
              [] { return Controller().CurrentEvent() && Controller().CurrentEvent()->CanShowFullUi(); });
  }
  void StartMap(const Player* player = nullptr) { StartWithEvents(R"({"order": ["map"]})", player); }
  void StartPostcards(const Player* player = nullptr, bool hasPreviews = false) {
    StartWithEvents(
        std::string(R"({"order": ["postcard"], "previews": )") + (hasPreviews ? "true}" : "false}"), player);
  }
  void OpenEventScreen() {
    Tap("banner_season");
    GetTo("event_screen");
    Wait(0.5);
  }

  static seasons::LiveOpsController& Controller() { return *seasons::LiveOpsController::Instance(); }
  // Returns the number of the last level in a stage. Levels and stages are 1-based.
  static int LastLevelOfStage(int stage) {
    return Controller().CurrentEvent()->Implementation().GetLevelsSum(stage - 1);
  }
  static void SetLevelProgress(int level, float progress) {
    core::ProjectContext::Get<seasons::SudokuAppStateListener>().LiveOpsLevelProgressChanged.Invoke(
        {Controller().CurrentEventId(), std::to_string(level), -1, progress});
  }
  static void CompleteLevels(int firstLevel, int lastLevel) {
    for (int level = firstLevel; level <= lastLevel; ++level)
      core::ProjectContext::Get<seasons::SudokuAppStateListener>().LiveOpsLevelComplete.Invoke(
          {Controller().CurrentEventId(), std::to_string(level), -1, 1});
    core::ProjectContext::Get<core::IDataProvider>().ForceSave();  // the game also does this after a win
  }
  // Leaves the event screen, completes the levels `firstLevel` to `lastLevel`, and returns to the event as
  // the win screen does.
  void CompleteLevelsAndReturn(int firstLevel, int lastLevel) {
    Controller().HideAllLiveOpsUi();
    CompleteLevels(firstLevel, lastLevel);
    Controller().OpenLiveOpsScreenFromWinScreen();
  }

  template <class T>
  static T& Find() {
    T* found = Controller().WindowsManager().node().GetInChildren<T>();
    return found ? *found : throw std::logic_error("not on the screen");
  }
};

}  // namespace test
