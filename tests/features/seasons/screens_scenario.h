// A fixture that opens the screens of a seasonal event and completes its levels without playing them.
#pragma once

#include "core/saves/data_provider.h"
#include "core/services/project_context.h"
#include "features/seasons/host/app_state_listener.h"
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
    WaitUntil("the event is ready", IsEventReady);
  }
  void StartMap(const Player* player = nullptr) { StartWithEvents(R"({"order": ["map"]})", player); }
  void StartPostcards(const Player* player = nullptr, bool hasPreviews = false) {
    const std::string previews = hasPreviews ? "true" : "false";
    StartWithEvents(R"({"order": ["postcard"], "previews": )" + previews + "}", player);
  }
  void OpenEventScreen() {
    Tap("banner_season");
    GetTo("event_screen");
    Wait(0.5);
  }

  static seasons::LiveOpsController& Controller() { return *seasons::LiveOpsController::Instance(); }
  static bool IsEventReady() {
    return Controller().CurrentEvent() && Controller().CurrentEvent()->CanShowFullUi();
  }
  // Returns the number of the last level in a stage. Levels and stages are 1-based.
  static int GetLastLevelOfStage(int stage) {
    return Controller().CurrentEvent()->Implementation().GetLevelsSum(stage - 1);
  }
  static void SetLevelProgress(int level, float progress) {
    core::ProjectContext::Get<seasons::SudokuAppStateListener>().LiveOpsLevelProgressChanged.Invoke(
        {.EventId = Controller().CurrentEventId(), .LevelId = std::to_string(level), .Progress = progress});
  }
  static void CompleteLevels(int firstLevel, int lastLevel) {
    for (int level = firstLevel; level <= lastLevel; ++level)
      core::ProjectContext::Get<seasons::SudokuAppStateListener>().LiveOpsLevelComplete.Invoke(
          {.EventId = Controller().CurrentEventId(), .LevelId = std::to_string(level), .Progress = 1});
    core::ProjectContext::Get<core::IDataProvider>().ForceSave();  // the game also does this after a win
  }
  // Leaves the event screen, completes the levels `firstLevel` to `lastLevel`, and returns to the event as
  // the win screen does.
  void CompleteLevelsAndReturn(int firstLevel, int lastLevel) {
    Controller().HideAllLiveOpsUi();
    CompleteLevels(firstLevel, lastLevel);
    Controller().OpenLiveOpsScreenFromWinScreen();
  }
  void LeaveAndReturn() {
    Controller().HideAllLiveOpsUi();
    Controller().OpenLiveOpsScreenFromWinScreen();
  }

  // Returns the first component of this type in the windows of the event.
  template <class T>
  static T& FindOnScreen() {
    T* component = Controller().WindowsManager().node().GetInChildren<T>();
    if (!component) throw std::logic_error("not on the screen");
    return *component;
  }
};

}  // namespace test
